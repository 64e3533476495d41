import { useState } from 'react';
import { ROOM_GIFTS } from '../roomGifts.ts';

const GIFT_COUNTS = [1, 5, 10, 50];

export function GiftShelf({ onSendGift }: { onSendGift(giftId: number, count: number): void }) {
  const [count, setCount] = useState(1);
  const [searchInput, setSearch] = useState('');
  const searchText = searchInput.trim().toLowerCase();
  const gifts = ROOM_GIFTS.filter(({ id, name }) => `${name.toLowerCase()} ${id}`.includes(searchText));
  return (
    <section className="gifts">
      <div className="row">
        <h2>Gifts</h2>
        <input
          type="search"
          placeholder="Name or id"
          aria-label="Find a gift"
          value={searchInput}
          onChange={({ target }) => setSearch(target.value)}
        />
        <p className="hint">Press one again and again for a streak.</p>
        <div className="switch" role="group" aria-label="How many at once">
          {GIFT_COUNTS.map((choice) => (
            <button key={choice} aria-pressed={choice === count} onClick={() => setCount(choice)}>
              ×{choice}
            </button>
          ))}
        </div>
      </div>
      <div className="shelf">
        {gifts.map(({ id, name, coins, picture, streak }) => (
          <button
            key={id}
            className={streak ? 'gift' : 'gift is-large'}
            title={`${name} (${id})`}
            onClick={() => onSendGift(id, streak ? count : 1)}
          >
            <img src={`pictures/gift/${picture}.svg`} alt="" draggable={false} />
            <span className="name">{name}</span>
            <span className="price">{coins.toLocaleString('en')}</span>
          </button>
        ))}
      </div>
    </section>
  );
}

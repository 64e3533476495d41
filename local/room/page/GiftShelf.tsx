import { useState } from 'react';
import { ROOM_GIFTS } from '../roomGifts.ts';

const COUNTS = [1, 5, 10, 50];

export function GiftShelf({ onSend }: { onSend(gift: number, count: number): void }) {
  const [count, setCount] = useState(1);
  return (
    <section className="gifts">
      <div className="row">
        <h2>Gifts</h2>
        <p className="hint">Press one again and again for a streak.</p>
        <div className="switch" role="group" aria-label="How many at once">
          {COUNTS.map((choice) => (
            <button key={choice} aria-pressed={choice === count} onClick={() => setCount(choice)}>
              ×{choice}
            </button>
          ))}
        </div>
      </div>
      <div className="shelf">
        {ROOM_GIFTS.map(({ id, name, coins, picture, streak }) => (
          <button
            key={id}
            className={streak ? 'gift' : 'gift is-large'}
            title={name}
            onClick={() => onSend(id, streak ? count : 1)}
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

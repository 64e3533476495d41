import { useLayoutEffect, useRef } from 'react';
import type { PracticeTikTokRoomState } from '../roomEvents.ts';
import type { FeedLine } from './feed.ts';

/** Shows the stream as viewers see it on their phones. */
export function StreamPanel({ state, feed }: { state: PracticeTikTokRoomState; feed: FeedLine[] }) {
  const [streamer] = state.streamers;
  return (
    <aside className="stream">
      <header>
        <h1>Practice room</h1>
        <span className={state.live ? 'badge is-live' : 'badge'}>{state.live ? 'LIVE' : 'ENDED'}</span>
      </header>
      <p className={streamer ? 'link is-on' : 'link'}>
        {streamer ? (
          <>
            <b>@{streamer.handle}</b> is connected
            {streamer.way === 'server' && ' through the server'}
          </>
        ) : state.live ? (
          'Waiting for the launcher. Open a game, type any TikTok name and connect.'
        ) : (
          'The stream has ended. Go live again to go on.'
        )}
      </p>
      <dl className="totals">
        <Total name="Viewers" value={state.viewers} />
        <Total name="Likes" value={state.likes} />
        <Total name="Follows" value={state.followers} />
        <Total name="Coins" value={state.coins} />
      </dl>
      <Feed lines={feed} />
    </aside>
  );
}

const Total = ({ name, value }: { name: string; value: number }) => (
  <div>
    <dt>{name}</dt>
    <dd>
      {new Intl.NumberFormat('en', { notation: value < 100_000 ? 'standard' : 'compact' }).format(value)}
    </dd>
  </div>
);

function Feed({ lines }: { lines: FeedLine[] }) {
  const list = useRef<HTMLOListElement>(null);
  useLayoutEffect(() => {
    if (list.current) list.current.scrollTop = list.current.scrollHeight;
  }, [lines]);
  if (lines.length === 0) {
    return <p className="empty">Nothing has happened yet. Send a gift, or let the crowd in.</p>;
  }
  return (
    <ol className="feed" ref={list} aria-label="What happens in the room">
      {lines.map((line) => (
        <li key={line.key} className={`line is-${line.type}`}>
          <img src={`pictures/viewer/${line.viewer.handle}.svg`} alt="" />
          <span className="who">{line.viewer.nickname}</span>
          <LineText line={line} />
        </li>
      ))}
    </ol>
  );
}

function LineText({ line }: { line: FeedLine }) {
  switch (line.type) {
    case 'gift':
      return (
        <>
          <span className="said">sent {line.gift.name}</span>
          <img className="gift" src={`pictures/gift/${line.gift.picture}.svg`} alt="" />
          <b key={line.count} className={line.isOpen ? 'count is-open' : 'count'}>
            ×{line.count}
          </b>
        </>
      );
    case 'like':
      return <span className="said">and others liked {line.count} times</span>;
    case 'follow':
      return <span className="said">follows you now</span>;
    case 'chat':
      return (
        <span className="said" dir="auto">
          {line.text}
        </span>
      );
  }
}

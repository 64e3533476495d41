import { CONNECT_FAILURES, type ConnectFailure, type RoomCommand, type RoomState } from '../roomEvents.ts';

const FAILURE_NAMES: Record<ConnectFailure, string> = {
  'invalid-user': 'fail: no such user',
  offline: 'fail: not live',
  'rate-limit': 'fail: too many tries',
  blocked: 'fail: blocked by TikTok',
  network: 'fail: no network',
  sign: 'fail: signing refused',
  unknown: 'fail: something else',
};

export function TroublePanel({ state, act }: { state: RoomState; act(command: RoomCommand): void }) {
  const { live, failure, streamers } = state;
  return (
    <section className="trouble row">
      <h2>Trouble</h2>
      <button disabled={streamers.length === 0} onClick={() => act({ do: 'drop' })}>
        Drop the connection
      </button>
      <button className={live ? 'danger' : 'strong'} onClick={() => act({ do: live ? 'end' : 'start' })}>
        {live ? 'End the stream' : 'Go live again'}
      </button>
      <label>
        New connects
        <select
          className={failure ? 'is-failing' : ''}
          value={failure ?? ''}
          onChange={({ target }) => {
            const chosen = CONNECT_FAILURES.find((kind) => kind === target.value) ?? null;
            act({ do: 'fail', failure: chosen });
          }}
        >
          <option value="">work</option>
          {CONNECT_FAILURES.map((kind) => (
            <option key={kind} value={kind}>
              {FAILURE_NAMES[kind]}
            </option>
          ))}
        </select>
      </label>
    </section>
  );
}

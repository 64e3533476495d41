import {
  CONNECT_FAILURES,
  type ConnectFailure,
  RELAY_PROBLEMS,
  type RelayProblem,
  type RoomCommand,
  type RoomState,
} from '../roomEvents.ts';

const FAILURE_NAMES: Record<ConnectFailure, string> = {
  'unknown-name': 'fail: no such name',
  offline: 'fail: not live',
  'rate-limit': 'fail: too many tries',
  blocked: 'fail: blocked by TikTok',
  network: 'fail: no network',
  sign: 'fail: signing refused',
  unknown: 'fail: something else',
};

const RELAY_NAMES: Record<RelayProblem, string> = {
  connecting: 'is connecting',
  deferred: 'has to wait',
  reconnecting: 'has lost the room',
  error: 'fails',
};

export function TroublePanel({ state, act }: { state: RoomState; act(command: RoomCommand): void }) {
  const { live, failure, relay, failingBoots, streamers } = state;
  return (
    <section className="trouble row">
      <h2>Trouble</h2>
      <button disabled={streamers.length === 0} onClick={() => act({ do: 'drop' })}>
        Drop connection
      </button>
      <button className={live ? 'danger' : 'strong'} onClick={() => act({ do: live ? 'end' : 'start' })}>
        {live ? 'End the stream' : 'Go live again'}
      </button>
      <label>
        Connects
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
      <label>
        Relay
        <select
          className={relay ? 'is-failing' : ''}
          value={relay ?? ''}
          onChange={({ target }) => {
            const says = RELAY_PROBLEMS.find((word) => word === target.value) ?? null;
            act({ do: 'relay', says });
          }}
        >
          <option value="">works</option>
          {RELAY_PROBLEMS.map((word) => (
            <option key={word} value={word}>
              {RELAY_NAMES[word]}
            </option>
          ))}
        </select>
      </label>
      <label>
        Games
        <select
          className={failingBoots > 0 ? 'is-failing' : ''}
          value={failingBoots}
          onChange={({ target }) => act({ do: 'fail-boots', times: Number(target.value) })}
        >
          <option value={0}>start</option>
          <option value={1}>fail to start once</option>
          <option value={2}>fail to start twice</option>
        </select>
      </label>
    </section>
  );
}

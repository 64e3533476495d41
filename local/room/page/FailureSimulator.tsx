/*
 * Renders the controls that make connections, the relay or game starts fail, and those that drop
 * the connection or end the stream. The component keeps no state: the lists show what `state`
 * says, and each choice goes out through `runCommand`. A choice therefore only stays visible once
 * the parent passes a state that contains it.
 */
import {
  CONNECT_FAILURES,
  type ConnectFailure,
  RELAY_PROBLEMS,
  type RelayProblem,
  type RoomCommand,
  type PracticeTikTokRoomState,
} from '../roomEvents.ts';

/**
 * The text completes the label 'Connects' in the list. Because of the `Record` type, a new kind of
 * failure without a text here doesn't compile.
 */
const CONNECT_FAILURE_TEXTS: Record<ConnectFailure, string> = {
  'unknown-name': 'fail: no such name',
  offline: 'fail: not live',
  'rate-limit': 'fail: too many tries',
  blocked: 'fail: blocked by TikTok',
  network: 'fail: no network',
  sign: 'fail: signing refused',
  unknown: 'fail: something else',
};

/**
 * Continues the label 'Relay', as in 'Relay has to wait'.
 */
const RELAY_PROBLEM_TEXTS: Record<RelayProblem, string> = {
  connecting: 'is connecting',
  deferred: 'has to wait',
  reconnecting: 'has lost the room',
  error: 'fails',
};

/** Buttons and lists with which a developer makes connections and game starts fail. */
export function FailureSimulator({
  state,
  runCommand,
}: {
  state: PracticeTikTokRoomState;
  runCommand(command: RoomCommand): void;
}) {
  // The connect failure and the relay problem may be null, which selects the option with the empty
  // value. `failingBoots` is a number instead, and 0 means that games start. The value of an
  // option arrives as a string, so `Number` turns '2' back into 2 before it is sent.
  const {
    live,
    failure: connectFailure,
    relay: relayProblem,
    failingBoots: failingGameStarts,
    streamers,
  } = state;
  // A connection can only be dropped while there is a streamer, so the first button is disabled if
  // the list is empty. The second one sends 'end' or 'start', depending on `live`.
  return (
    <section className="trouble row">
      <h2>Trouble</h2>
      <button disabled={streamers.length === 0} onClick={() => runCommand({ do: 'drop' })}>
        Drop connection
      </button>
      <button
        className={live ? 'danger' : 'strong'}
        onClick={() => runCommand({ do: live ? 'end' : 'start' })}
      >
        {live ? 'End the stream' : 'Go live again'}
      </button>
      <label>
        Connects
        <select
          className={connectFailure ? 'is-failing' : ''}
          value={connectFailure ?? ''}
          onChange={({ target }) => {
            // Looking the string up in the list gives it the type `ConnectFailure` without a cast.
            // The empty value of 'work' matches no kind and becomes null, which clears the
            // failure.
            const chosenFailure = CONNECT_FAILURES.find((kind) => kind === target.value) ?? null;
            runCommand({ do: 'fail', failure: chosenFailure });
          }}
        >
          <option value="">work</option>
          {CONNECT_FAILURES.map((kind) => (
            <option key={kind} value={kind}>
              {CONNECT_FAILURE_TEXTS[kind]}
            </option>
          ))}
        </select>
      </label>
      <label>
        Relay
        <select
          className={relayProblem ? 'is-failing' : ''}
          value={relayProblem ?? ''}
          onChange={({ target }) => {
            // Same lookup as above: 'works' has an empty value, so it results in null.
            const chosenProblem = RELAY_PROBLEMS.find((problem) => problem === target.value) ?? null;
            runCommand({ do: 'relay', says: chosenProblem });
          }}
        >
          <option value="">works</option>
          {RELAY_PROBLEMS.map((problem) => (
            <option key={problem} value={problem}>
              {RELAY_PROBLEM_TEXTS[problem]}
            </option>
          ))}
        </select>
      </label>
      <label>
        Games
        <select
          className={failingGameStarts > 0 ? 'is-failing' : ''}
          value={failingGameStarts}
          onChange={({ target }) => runCommand({ do: 'fail-boots', times: Number(target.value) })}
        >
          <option value={0}>start</option>
          <option value={1}>fail to start once</option>
          <option value={2}>fail to start twice</option>
        </select>
      </label>
    </section>
  );
}

import { systemClock, type Clock } from '../../src/main/clock.ts';
import { CHAT_LINES } from './chatLines.ts';
import { createSimulatedViewers } from './simulatedViewers.ts';
import { createGiftSender } from './giftSender.ts';
import { createSeededRandom } from './random.ts';
import type {
  ConnectFailure,
  RoomCommand,
  RoomEvent,
  PracticeTikTokRoomState,
  StreamerConnection,
} from './roomEvents.ts';
import { findRoomGift } from './roomGifts.ts';
import { ONE_TIME_VIEWERS, findViewer, VIEWERS, type Viewer } from './viewers.ts';

type GameStartErrorMessage = string;

/** The practice room: a simulated TikTok LIVE room for development and tests. */
export interface PracticeTikTokRoom {
  /** The id of the room. As with TikTok, each stream has a new room id. */
  readonly roomId: string;
  /** Runs a command, for instance sends a gift. */
  runCommand(command: RoomCommand): void;
  getState(): PracticeTikTokRoomState;
  /** Adds a listener for all events. Returns a function that removes it. */
  onEvent(listener: (event: RoomEvent) => void): () => void;
  /** Adds a listener that is called after each change of `state`. */
  onChange(listener: () => void): () => void;
  /** Call this for each attempt to connect. Returns the failure to simulate, or null to let it succeed. */
  simulateConnectAttempt(): ConnectFailure | null;
  /** Call this for each start of a game. Returns the error message to simulate, or null to let it start. */
  simulateGameStart(): GameStartErrorMessage | null;
  /**
   * Call this when a launcher or the realtime server has connected. Call the returned function when that
   * connection closes.
   */
  addStreamerConnection(streamer: StreamerConnection): () => void;
  close(): void;
}

/** The commands of the "Big moment" button: many gifts, likes, follows and chat messages within seconds. */
const BIG_MOMENT_COMMANDS: [afterMs: number, command: RoomCommand][] = [
  [0, { do: 'chat', text: 'OH MY 😱' }],
  [100, { do: 'gift', gift: 11046 }],
  [500, { do: 'like', count: 15 }],
  [900, { do: 'gift', gift: 5655, count: 50 }],
  [1300, { do: 'follow' }],
  [1700, { do: 'gift', gift: 5585, count: 3 }],
  [2100, { do: 'like', count: 15 }],
  [2600, { do: 'follow' }],
  [3000, { do: 'chat', text: '🔥🔥🔥🔥🔥' }],
  [3600, { do: 'gift', gift: 6369 }],
  [4200, { do: 'like', count: 15 }],
  [4700, { do: 'gift', gift: 5269, count: 25 }],
  [5200, { do: 'chat', text: 'THE LION 🦁🦁' }],
  [5800, { do: 'follow' }],
];

export function startPracticeTikTokRoom(options: { clock?: Clock; seed?: number } = {}): PracticeTikTokRoom {
  const { clock = systemClock, seed = 7 } = options;
  const random = createSeededRandom(seed);
  const eventListeners = new Set<(event: RoomEvent) => void>();
  const changeListeners = new Set<() => void>();
  /** Functions that cancel the commands which are still to come. */
  const scheduledCommandCancellers = new Set<() => void>();
  const state: PracticeTikTokRoomState = {
    live: true,
    mood: 'quiet',
    viewers: 214,
    likes: 0,
    followers: 0,
    coins: 0,
    failure: null,
    relay: null,
    failingBoots: 0,
    streamers: [],
  };
  const followers = new Set<Viewer>();
  let remainingConnectFailures = 0;
  let gameStartError = '';

  /**
   * The last id. Ids contain the time, so that they never repeat, even after a restart: the launcher ignores
   * gifts whose id it has seen before.
   */
  let lastId = BigInt(clock.now()) * 1_000_000n;
  const createId = () => String((lastId += 1n));
  const createRoomId = () => String(7_300_000_000_000_000_000n + BigInt(clock.now()));
  let roomId = createRoomId();

  const notifyChange = () => {
    for (const listener of changeListeners) listener();
  };
  const emit = (event: RoomEvent) => {
    for (const listener of eventListeners) listener(event);
    notifyChange();
  };

  const giftSender = createGiftSender({
    clock,
    createId,
    emitGiftEvent(event) {
      if (!event.gift.streak) state.coins += event.gift.coins;
      else if (event.closing) state.coins += event.gift.coins * event.count;
      emit(event);
    },
  });
  const simulatedViewers = createSimulatedViewers({
    clock,
    random,
    getViewerCount: () => state.viewers,
    runCommand: (command) => runCommand(command),
  });

  const chooseViewer = (handle: string | undefined): Viewer =>
    handle === undefined ? random.pick(VIEWERS) : getViewer(handle);

  /** Chooses a viewer who doesn't follow yet: the launcher ignores repeated follows. */
  const chooseFollower = (): Viewer => {
    const candidates = [...VIEWERS, ...ONE_TIME_VIEWERS].filter((person) => !followers.has(person));
    return random.pick(candidates.length > 0 ? candidates : ONE_TIME_VIEWERS);
  };

  function runCommand(command: RoomCommand): void {
    if (!state.live && !['start', 'fail', 'relay', 'mood', 'fail-boots'].includes(command.do)) return;
    switch (command.do) {
      case 'gift': {
        const gift = findRoomGift(command.gift);
        if (gift)
          giftSender.sendGifts(chooseViewer(command.from), gift, limitCount(command.count ?? 1, 10_000));
        return;
      }
      case 'like': {
        const count = limitCount(command.count ?? random.integer(3, 15), 10_000);
        state.likes += count;
        return emit({
          type: 'like',
          msgId: createId(),
          viewer: chooseViewer(command.from),
          count,
          total: state.likes,
        });
      }
      case 'follow': {
        const follower = command.from === undefined ? chooseFollower() : getViewer(command.from);
        followers.add(follower);
        state.followers += 1;
        return emit({ type: 'follow', msgId: createId(), viewer: follower, followers: state.followers });
      }
      case 'chat': {
        const writer = chooseViewer(command.from);
        const text = String(command.text ?? '').trim() || random.pick(CHAT_LINES[writer.language] ?? ['👋']);
        return emit({ type: 'chat', msgId: createId(), viewer: writer, text });
      }
      case 'viewers':
        state.viewers = limitCount(command.count, 10_000_000);
        return emit({ type: 'viewers', msgId: createId(), count: state.viewers });
      case 'mood':
        state.mood = command.mood;
        if (state.live) simulatedViewers.setActivity(command.mood);
        return notifyChange();
      case 'big-moment':
        for (const [afterMs, delayedCommand] of BIG_MOMENT_COMMANDS) {
          const stop = clock.after(afterMs, () => {
            scheduledCommandCancellers.delete(stop);
            runCommand(delayedCommand);
          });
          scheduledCommandCancellers.add(stop);
        }
        return;
      case 'end':
        state.live = false;
        cancelScheduledActivity();
        return emit({ type: 'end' });
      case 'start':
        if (!state.live) roomId = createRoomId();
        state.live = true;
        state.likes = state.followers = state.coins = 0;
        followers.clear();
        simulatedViewers.setActivity(state.mood);
        return notifyChange();
      case 'drop':
        return emit({ type: 'drop' });
      case 'fail':
        state.failure = command.failure;
        remainingConnectFailures = command.times ?? Number.POSITIVE_INFINITY;
        return notifyChange();
      case 'relay':
        state.relay = command.says;
        return notifyChange();
      case 'fail-boots':
        state.failingBoots = command.times;
        gameStartError = command.detail ?? 'The first level is missing: castle.glb answered 404';
        return notifyChange();
    }
  }

  function cancelScheduledActivity(): void {
    simulatedViewers.stop();
    giftSender.stop();
    for (const stop of scheduledCommandCancellers) stop();
    scheduledCommandCancellers.clear();
  }

  return {
    get roomId() {
      return roomId;
    },
    runCommand,
    getState: () => ({ ...state, streamers: [...state.streamers] }),
    onEvent: (listener) => addListener(eventListeners, listener),
    onChange: (listener) => addListener(changeListeners, listener),
    simulateConnectAttempt() {
      const { failure } = state;
      if (failure) {
        remainingConnectFailures -= 1;
        if (remainingConnectFailures <= 0) state.failure = null;
        notifyChange();
        return failure;
      }
      return state.live ? null : 'offline';
    },
    simulateGameStart() {
      if (state.failingBoots <= 0) return null;
      state.failingBoots -= 1;
      notifyChange();
      return gameStartError;
    },
    addStreamerConnection(streamer) {
      state.streamers.push(streamer);
      notifyChange();
      return () => {
        const index = state.streamers.indexOf(streamer);
        if (index === -1) return;
        state.streamers.splice(index, 1);
        notifyChange();
      };
    },
    close: cancelScheduledActivity,
  };
}

function getViewer(handle: string): Viewer {
  const viewer = findViewer(handle);
  if (!viewer) throw new Error(`The practice room has no viewer "${handle}": see local/room/viewers.ts.`);
  return viewer;
}

function addListener<T>(listeners: Set<T>, listener: T): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

const limitCount = (count: number, max: number) => Math.min(max, Math.max(1, Math.floor(count) || 1));

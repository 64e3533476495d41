import { systemClock, type Clock } from '../../src/main/clock.ts';
import { CHAT_LINES } from './chatLines.ts';
import { createCrowd } from './crowd.ts';
import { createGiftStreaks } from './giftStreaks.ts';
import { seededRandom } from './random.ts';
import type { ConnectFailure, RoomCommand, RoomEvent, RoomState } from './roomEvents.ts';
import { findRoomGift } from './roomGifts.ts';
import { ONE_TIME_VIEWERS, findViewer, VIEWERS, type Viewer } from './viewers.ts';

/** The practice room: a simulated TikTok LIVE room for development and tests. */
export interface Room {
  /** The id of the current stream. As with TikTok, each stream has another one. */
  readonly id: string;
  /** Runs a command, for instance sends a gift. */
  act(command: RoomCommand): void;
  state(): RoomState;
  /** Adds a listener for all events. Returns a function that removes it. */
  onEvent(listener: (event: RoomEvent) => void): () => void;
  /** Adds a listener that is called after each change of `state`. */
  onChange(listener: () => void): () => void;
  /** Call this for each attempt to connect. Returns the error with which it must fail, or null. */
  takeConnectFailure(): ConnectFailure | null;
  /** Call this for each start of a game. Returns the error with which it must fail, or null. */
  takeBootFailure(): string | null;
  /**
   * Call this when a launcher or the realtime server has connected. Call the returned function when that
   * connection closes.
   */
  enter(streamer: RoomState['streamers'][number]): () => void;
  close(): void;
}

/** The commands of the "Big moment" button: many gifts, likes, follows and chat messages within seconds. */
const BIG_MOMENT: [afterMs: number, command: RoomCommand][] = [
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

export function createRoom(options: { clock?: Clock; seed?: number } = {}): Room {
  const { clock = systemClock, seed = 7 } = options;
  const random = seededRandom(seed);
  const listeners = new Set<(event: RoomEvent) => void>();
  const changeListeners = new Set<() => void>();
  /** Functions that cancel the commands which are still to come. */
  const scheduledCommands = new Set<() => void>();
  const state: RoomState = {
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
  let remainingFailures = 0;
  let bootFailureText = '';

  /**
   * The last id. Ids contain the time, so that they never repeat, even after a restart: the launcher ignores
   * gifts whose id it has seen before.
   */
  let lastId = BigInt(clock.now()) * 1_000_000n;
  const nextId = () => String((lastId += 1n));
  const newRoomId = () => String(7_300_000_000_000_000_000n + BigInt(clock.now()));
  let id = newRoomId();

  const notifyChange = () => {
    for (const listener of changeListeners) listener();
  };
  const emit = (event: RoomEvent) => {
    for (const listener of listeners) listener(event);
    notifyChange();
  };

  const streaks = createGiftStreaks({
    clock,
    nextId,
    emit(event) {
      if (!event.gift.streak) state.coins += event.gift.coins;
      else if (event.closing) state.coins += event.gift.coins * event.count;
      emit(event);
    },
  });
  const crowd = createCrowd({ clock, random, viewers: () => state.viewers, act: (command) => act(command) });

  const chooseViewer = (handle: string | undefined): Viewer =>
    (handle !== undefined && findViewer(handle)) || random.pick(VIEWERS);

  /** Chooses a viewer who doesn't follow yet: the launcher ignores repeated follows. */
  const chooseFollower = (): Viewer => {
    const candidates = [...VIEWERS, ...ONE_TIME_VIEWERS].filter((person) => !followers.has(person));
    return random.pick(candidates.length > 0 ? candidates : ONE_TIME_VIEWERS);
  };

  function act(command: RoomCommand): void {
    if (!state.live && !['start', 'fail', 'relay', 'mood', 'fail-boots'].includes(command.do)) return;
    switch (command.do) {
      case 'gift': {
        const gift = findRoomGift(command.gift);
        if (gift) streaks.send(chooseViewer(command.from), gift, clamp(command.count ?? 1, 10_000));
        return;
      }
      case 'like': {
        const count = clamp(command.count ?? random.integer(3, 15), 10_000);
        state.likes += count;
        return emit({
          type: 'like',
          msgId: nextId(),
          viewer: chooseViewer(command.from),
          count,
          total: state.likes,
        });
      }
      case 'follow': {
        const follower = (command.from && findViewer(command.from)) || chooseFollower();
        followers.add(follower);
        state.followers += 1;
        return emit({ type: 'follow', msgId: nextId(), viewer: follower, followers: state.followers });
      }
      case 'chat': {
        const writer = chooseViewer(command.from);
        const text = String(command.text ?? '').trim() || random.pick(CHAT_LINES[writer.language] ?? ['👋']);
        return emit({ type: 'chat', msgId: nextId(), viewer: writer, text });
      }
      case 'viewers':
        state.viewers = clamp(command.count, 10_000_000);
        return emit({ type: 'viewers', msgId: nextId(), count: state.viewers });
      case 'mood':
        state.mood = command.mood;
        if (state.live) crowd.setMood(command.mood);
        return notifyChange();
      case 'big-moment':
        for (const [afterMs, delayedCommand] of BIG_MOMENT) {
          const stop = clock.after(afterMs, () => {
            scheduledCommands.delete(stop);
            act(delayedCommand);
          });
          scheduledCommands.add(stop);
        }
        return;
      case 'end':
        state.live = false;
        stopAll();
        return emit({ type: 'end' });
      case 'start':
        if (!state.live) id = newRoomId();
        state.live = true;
        state.likes = state.followers = state.coins = 0;
        followers.clear();
        crowd.setMood(state.mood);
        return notifyChange();
      case 'drop':
        return emit({ type: 'drop' });
      case 'fail':
        state.failure = command.failure;
        remainingFailures = command.times ?? Number.POSITIVE_INFINITY;
        return notifyChange();
      case 'relay':
        state.relay = command.says;
        return notifyChange();
      case 'fail-boots':
        state.failingBoots = command.times;
        bootFailureText = command.detail ?? 'The first level is missing: castle.glb answered 404';
        return notifyChange();
    }
  }

  function stopAll(): void {
    crowd.stop();
    streaks.stop();
    for (const stop of scheduledCommands) stop();
    scheduledCommands.clear();
  }

  return {
    get id() {
      return id;
    },
    act,
    state: () => ({ ...state, streamers: [...state.streamers] }),
    onEvent: (listener) => subscribe(listeners, listener),
    onChange: (listener) => subscribe(changeListeners, listener),
    takeConnectFailure() {
      const { failure } = state;
      if (failure) {
        remainingFailures -= 1;
        if (remainingFailures <= 0) state.failure = null;
        notifyChange();
        return failure;
      }
      return state.live ? null : 'offline';
    },
    takeBootFailure() {
      if (state.failingBoots <= 0) return null;
      state.failingBoots -= 1;
      notifyChange();
      return bootFailureText;
    },
    enter(streamer) {
      state.streamers.push(streamer);
      notifyChange();
      return () => {
        const index = state.streamers.indexOf(streamer);
        if (index === -1) return;
        state.streamers.splice(index, 1);
        notifyChange();
      };
    },
    close: stopAll,
  };
}

function subscribe<T>(set: Set<T>, entry: T): () => void {
  set.add(entry);
  return () => void set.delete(entry);
}

const clamp = (count: number, max: number) => Math.min(max, Math.max(1, Math.floor(count) || 1));

import { systemClock, type Clock } from '../../src/main/clock.ts';
import { CHAT_LINES } from './chatLines.ts';
import { createCrowd } from './crowd.ts';
import { createGiftStreaks } from './giftStreaks.ts';
import { seededRandom } from './random.ts';
import type { ConnectFailure, RoomCommand, RoomEvent, RoomState } from './roomEvents.ts';
import { roomGift } from './roomGifts.ts';
import { PASSERS_BY, viewerOf, VIEWERS, type Viewer } from './viewers.ts';

/** A practice stream: what TikTok LIVE would send, without TikTok. */
export interface Room {
  /** Another one for each stream, as with TikTok. */
  readonly id: string;
  act(command: RoomCommand): void;
  state(): RoomState;
  /** Every event, in order. */
  onEvent(listener: (event: RoomEvent) => void): () => void;
  /** Called after anything in `state` changed. */
  onChange(listener: () => void): () => void;
  /** Somebody wants in: the reason to refuse, or null. */
  refusal(): ConnectFailure | null;
  /** A game starts: why it can't, or null. */
  bootTrouble(): string | null;
  /** Tells the room of an open connection; the answer tells that it has closed. */
  enter(streamer: RoomState['streamers'][number]): () => void;
  close(): void;
}

/** Mixed gifts of a big moment: the finale of a good stream. */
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
  const watchers = new Set<() => void>();
  const scheduled = new Set<() => void>();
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
  const followed = new Set<Viewer>();
  let failuresLeft = 0;
  let bootWords = '';

  /** Ids never repeat, also not after a restart: the launcher drops a gift whose id it has seen. */
  let lastId = BigInt(clock.now()) * 1_000_000n;
  const nextId = () => String((lastId += 1n));
  const newRoomId = () => String(7_300_000_000_000_000_000n + BigInt(clock.now()));
  let id = newRoomId();

  const changed = () => {
    for (const watcher of watchers) watcher();
  };
  const emit = (event: RoomEvent) => {
    for (const listener of listeners) listener(event);
    changed();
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

  const viewer = (handle: string | undefined): Viewer =>
    (handle !== undefined && viewerOf(handle)) || random.pick(VIEWERS);

  /** Nobody follows twice, which the launcher would rightly ignore. */
  const newFollower = (): Viewer => {
    const others = [...VIEWERS, ...PASSERS_BY].filter((person) => !followed.has(person));
    return random.pick(others.length > 0 ? others : PASSERS_BY);
  };

  function act(command: RoomCommand): void {
    if (!state.live && !['start', 'fail', 'relay', 'mood', 'fail-boots'].includes(command.do)) return;
    switch (command.do) {
      case 'gift': {
        const gift = roomGift(command.gift);
        if (gift) streaks.send(viewer(command.from), gift, clamp(command.count ?? 1, 10_000));
        return;
      }
      case 'like': {
        const count = clamp(command.count ?? random.whole(3, 15), 10_000);
        state.likes += count;
        return emit({
          type: 'like',
          msgId: nextId(),
          viewer: viewer(command.from),
          count,
          total: state.likes,
        });
      }
      case 'follow': {
        const follower = (command.from && viewerOf(command.from)) || newFollower();
        followed.add(follower);
        state.followers += 1;
        return emit({ type: 'follow', msgId: nextId(), viewer: follower, followers: state.followers });
      }
      case 'chat': {
        const writer = viewer(command.from);
        const text = String(command.text ?? '').trim() || random.pick(CHAT_LINES[writer.language] ?? ['👋']);
        return emit({ type: 'chat', msgId: nextId(), viewer: writer, text });
      }
      case 'viewers':
        state.viewers = clamp(command.count, 10_000_000);
        return emit({ type: 'viewers', msgId: nextId(), count: state.viewers });
      case 'mood':
        state.mood = command.mood;
        if (state.live) crowd.setMood(command.mood);
        return changed();
      case 'big-moment':
        for (const [afterMs, step] of BIG_MOMENT) {
          const stop = clock.after(afterMs, () => {
            scheduled.delete(stop);
            act(step);
          });
          scheduled.add(stop);
        }
        return;
      case 'end':
        state.live = false;
        rest();
        return emit({ type: 'end' });
      case 'start':
        if (!state.live) id = newRoomId();
        state.live = true;
        state.likes = state.followers = state.coins = 0;
        followed.clear();
        crowd.setMood(state.mood);
        return changed();
      case 'drop':
        return emit({ type: 'drop' });
      case 'fail':
        state.failure = command.failure;
        failuresLeft = command.times ?? Number.POSITIVE_INFINITY;
        return changed();
      case 'relay':
        state.relay = command.says;
        return changed();
      case 'fail-boots':
        state.failingBoots = command.times;
        bootWords = command.detail ?? 'The first level is missing: castle.glb answered 404';
        return changed();
    }
  }

  function rest(): void {
    crowd.stop();
    streaks.stop();
    for (const stop of scheduled) stop();
    scheduled.clear();
  }

  return {
    get id() {
      return id;
    },
    act,
    state: () => ({ ...state, streamers: [...state.streamers] }),
    onEvent: (listener) => subscribe(listeners, listener),
    onChange: (listener) => subscribe(watchers, listener),
    refusal() {
      const { failure } = state;
      if (failure) {
        failuresLeft -= 1;
        if (failuresLeft <= 0) state.failure = null;
        changed();
        return failure;
      }
      return state.live ? null : 'offline';
    },
    bootTrouble() {
      if (state.failingBoots <= 0) return null;
      state.failingBoots -= 1;
      changed();
      return bootWords;
    },
    enter(streamer) {
      state.streamers.push(streamer);
      changed();
      return () => {
        const index = state.streamers.indexOf(streamer);
        if (index === -1) return;
        state.streamers.splice(index, 1);
        changed();
      };
    },
    close: rest,
  };
}

function subscribe<T>(set: Set<T>, entry: T): () => void {
  set.add(entry);
  return () => void set.delete(entry);
}

const clamp = (count: number, most: number) => Math.min(most, Math.max(1, Math.floor(count) || 1));

import type { RoomGift } from './roomGifts.ts';
import type { Viewer } from './viewers.ts';

/**
 * A gift in the practice room, or one step of a streak. A streak is one gift that a viewer sends repeatedly:
 * its events carry the count so far, for instance 1, 2, 3 and a closing 3.
 */
export interface RoomGiftEvent {
  type: 'gift';
  gift: RoomGift;
  viewer: Viewer;
  /** How many gifts. In a streak, all its gifts so far. */
  count: number;
  /** The same in all events of a streak. */
  groupId: StreakId;
  /** This event closes the streak. It repeats the last count and adds no gifts. */
  closing: boolean;
  msgId: string;
}

type StreakId = string;
type StreamEnded = { type: 'end' };
/** All connections to the room are lost. The stream continues. */
type ConnectionsLost = { type: 'drop' };

export type RoomEvent =
  | RoomGiftEvent
  | { type: 'like'; msgId: string; viewer: Viewer; count: number; total: number }
  | { type: 'follow'; msgId: string; viewer: Viewer; followers: number }
  | { type: 'chat'; msgId: string; viewer: Viewer; text: string }
  | { type: 'viewers'; msgId: string; count: number }
  | StreamEnded
  | ConnectionsLost;

/**
 * The errors with which connecting to the room can fail. With "unknown-name", the realtime server's
 * connection fails, too.
 */
export const CONNECT_FAILURES = [
  'unknown-name',
  'offline',
  'rate-limit',
  'blocked',
  'network',
  'sign',
  'unknown',
] as const;
export type ConnectFailure = (typeof CONNECT_FAILURES)[number];

/** The states that the realtime server can report for its connection to the room, instead of "connected". */
export const RELAY_PROBLEMS = ['connecting', 'deferred', 'reconnecting', 'error'] as const;
export type RelayProblem = (typeof RELAY_PROBLEMS)[number];

export const VIEWER_ACTIVITIES = ['quiet', 'calm', 'busy'] as const;
/** How much the simulated viewers do by themselves. */
export type ViewerActivity = (typeof VIEWER_ACTIVITIES)[number];

/**
 * A command for the room: from a button on its page, from a test or from the simulated viewers. `from` is the
 * TikTok name of a viewer in `viewers.ts`. Without it, the room chooses a random viewer.
 */
export type RoomCommand =
  | { do: 'gift'; gift: number; from?: string; count?: number }
  | { do: 'like'; from?: string; count?: number }
  | { do: 'follow'; from?: string }
  | { do: 'chat'; from?: string; text?: string }
  | { do: 'viewers'; count: number }
  | { do: 'mood'; mood: ViewerActivity }
  | { do: 'big-moment' }
  | { do: 'end' }
  | { do: 'start' }
  | { do: 'drop' }
  /** The next attempts to connect fail with this error. Null lets them work again. */
  | { do: 'fail'; failure: ConnectFailure | null; times?: number }
  /** From now on, the simulated realtime server reports this problem. Null ends the problem. */
  | { do: 'relay'; says: RelayProblem | null }
  /** The next starts of a game fail with this error message. */
  | { do: 'fail-boots'; times: number; detail?: string };

/** An open connection to the room: that of the launcher itself, or the relay of the realtime server. */
export interface StreamerConnection {
  handle: string;
  way: ConnectedProgram;
}
type ConnectedProgram = 'launcher' | 'server';
type GameStartsToFail = number;
type IsStreamLive = boolean;

export interface PracticeTikTokRoomState {
  live: IsStreamLive;
  viewers: number;
  likes: number;
  followers: number;
  coins: number;
  mood: ViewerActivity;
  /** The error with which attempts to connect fail. Null if they succeed. */
  failure: ConnectFailure | null;
  /**
   * The state that the realtime server reports for its connection to the room. Null if the connection works.
   */
  relay: RelayProblem | null;
  /** How many of the next starts of a game fail. */
  failingBoots: GameStartsToFail;
  streamers: StreamerConnection[];
}

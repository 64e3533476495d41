import type { RoomGift } from './roomGifts.ts';
import type { Viewer } from './viewers.ts';

export interface GiftSent {
  type: 'gift';
  msgId: string;
  /** All copies of one streak share it. */
  groupId: string;
  gift: RoomGift;
  viewer: Viewer;
  /** Of a streak: how many so far. */
  count: number;
  /** The last copy of a streak: nothing new, only its end. */
  closing: boolean;
}

export type RoomEvent =
  | GiftSent
  | { type: 'like'; msgId: string; viewer: Viewer; count: number; total: number }
  | { type: 'follow'; msgId: string; viewer: Viewer; followers: number }
  | { type: 'chat'; msgId: string; viewer: Viewer; text: string }
  | { type: 'viewers'; msgId: string; count: number }
  /** The streamer ended the stream. */
  | { type: 'end' }
  /** Every open connection breaks off; the stream goes on. */
  | { type: 'drop' };

/** Why a connect can fail. Nobody of the unknown name is found by the realtime server either. */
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

/** What the realtime server says of its own way into the room, in place of "connected". */
export const RELAY_WORDS = ['connecting', 'deferred', 'reconnecting', 'error'] as const;
export type RelayWord = (typeof RELAY_WORDS)[number];

export const MOODS = ['quiet', 'calm', 'busy'] as const;
/** How much the crowd does by itself. */
export type Mood = (typeof MOODS)[number];

/** Whatever can be done to the room: by a button, by a script or by the crowd. `from` is a viewer's handle. */
export type RoomCommand =
  | { do: 'gift'; gift: number; from?: string; count?: number }
  | { do: 'like'; from?: string; count?: number }
  | { do: 'follow'; from?: string }
  | { do: 'chat'; from?: string; text?: string }
  | { do: 'viewers'; count: number }
  | { do: 'mood'; mood: Mood }
  | { do: 'big-moment' }
  | { do: 'end' }
  | { do: 'start' }
  | { do: 'drop' }
  /** The next connects fail like this; null lets them work again. */
  | { do: 'fail'; failure: ConnectFailure | null; times?: number }
  /** The realtime server is in trouble; null ends it. */
  | { do: 'relay'; says: RelayWord | null }
  /** The next boots of a game fail, with these words. */
  | { do: 'fail-boots'; times: number; detail?: string };

export interface RoomState {
  live: boolean;
  mood: Mood;
  viewers: number;
  likes: number;
  followers: number;
  coins: number;
  failure: ConnectFailure | null;
  relay: RelayWord | null;
  /** How many boots of a game still fail. */
  failingBoots: number;
  /** Who is connected to the room, and over which way. */
  streamers: { handle: string; way: 'launcher' | 'server' }[];
}

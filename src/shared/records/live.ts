export interface ConnectionStatus {
  status: 'connecting' | 'connected' | 'reconnecting' | 'disconnected' | 'error';
  username?: string;
  /** With "connected", from the local connection */
  roomId?: unknown;
  /** The launcher's own connection, or the realtime server's relay */
  transport?: 'local' | 'server';
  /** Of a reconnect, 1 to 8 */
  attempt?: number;
  error?: string;
  /** "stream ended", or a word from the relay */
  reason?: string;
  /** Why the session moved to the relay */
  localError?: string;
}

export interface GiftEvent {
  /** TikTok's id, or the one of the same gift that the game listens for */
  giftId: number;
  /** The gift's name in lower case */
  name: string;
  /** The gift's name as sent */
  rawName: string;
  /** At least 1; in a streak, the gifts so far */
  count: number;
  /** The viewer's unique id (handle) */
  sender: string;
  nickname: string;
  /** An address, or "" */
  profilePicture: string;
  /** 1 for a streakable gift (sent repeatedly with a growing count and closed by a copy with repeatEnd), else 0 */
  giftType: number;
  /** Of one gift */
  coins: number;
  /** The streak is closed */
  repeatEnd: boolean;
  /** May be "" */
  msgId: string;
  /** Names the streak; may be "" */
  groupId: string;
  /** An address, or "" */
  image: string;
  /** The id it arrived with, once it has been matched to the game */
  rawGiftId?: number;
  /** Every id under which TikTok sends this gift */
  giftFamily?: number[];
  /** From Studio; never on the road of the stream */
  test?: boolean;
  /** For overlays, of a streak that goes on: how much of the count they were told before, and since when, in ms */
  told?: { count: number; sinceMs: number };
  /** For overlays: when they were first told, ms. It says how far two gifts lie apart: their clock may be another one */
  at?: number;
}

export interface LikeEvent {
  /** Likes in this burst; at least 1 */
  count: number;
  /** The room's total; 0 when unknown */
  totalLikeCount: number;
  sender: string;
}

export interface FollowEvent {
  sender: string;
  nickname: string;
  profilePicture: string;
}

export interface ChatEvent {
  /** The viewer's handle */
  uniqueId: string;
  nickname: string;
  /** The game gets its first 200 characters */
  comment: string;
  profilePicture: string;
  msgId: string;
}

export interface ViewersEvent {
  viewers: number;
}

export interface LivePresence {
  live: boolean;
  username: string;
  /** When the stream was first seen live */
  startedAt: number;
  /** 0 while live, else the time it ended */
  endedAt: number;
}

export interface LivePresenceNow {
  live: boolean;
  /** "" without a live session */
  username: string;
  /** 0 without a live session */
  startedAt: number;
}

export interface HandleClaim {
  code: 'handle-verified' | 'handle-taken';
  username: string;
}

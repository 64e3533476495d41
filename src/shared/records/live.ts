export interface ConnectionStatus {
  /** "connecting", "connected", "reconnecting", "disconnected" or "error" */
  status: 'connecting' | 'connected' | 'reconnecting' | 'disconnected' | 'error';
  /** The user name of the session */
  username?: string;
  /** The room id that a local connect returned */
  roomId?: unknown;
  /** "local" or "server" */
  transport?: 'local' | 'server';
  /** Reconnect attempt number, 1 to 8 */
  attempt?: number;
  /** The failure's message */
  error?: string;
  /** "stream ended", or a reason word from the relay */
  reason?: string;
  /** The local failure's message at the switch to the relay */
  localError?: string;
}

export interface GiftEvent {
  /** The TikTok gift id; after remapping, the id under which the game receives it */
  giftId: number;
  /** The gift's name in lower case */
  name: string;
  /** The gift's name as sent */
  rawName: string;
  /** The repeat count: for a streak, the number of gifts so far in the streak; at least 1 */
  count: number;
  /** The viewer's unique id (handle) */
  sender: string;
  /** The viewer's display name */
  nickname: string;
  /** The viewer's picture URL, or "" */
  profilePicture: string;
  /** 1 for a streakable gift (sent repeatedly with a growing count and closed by a copy with repeatEnd), else 0 */
  giftType: number;
  /** The value of one gift in coins */
  coins: number;
  /** The streak is closed */
  repeatEnd: boolean;
  /** The message id, or "" */
  msgId: string;
  /** The streak's group id, or "" */
  groupId: string;
  /** The gift picture's URL, or "" */
  image: string;
  /** After remapping: the id the gift arrived with */
  rawGiftId?: number;
  /** After remapping: every id under which this gift is sent */
  giftFamily?: number[];
  /** True for a Studio test gift; such gifts never reach this routing */
  test?: boolean;
}

export interface LikeEvent {
  /** Likes in this burst; at least 1 */
  count: number;
  /** The room's like total, 0 when unknown */
  totalLikeCount: number;
  /** The viewer's handle */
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
  /** The game receives its first 200 characters */
  comment: string;
  profilePicture: string;
  msgId: string;
}

export interface ViewersEvent {
  /** At least 0 */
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

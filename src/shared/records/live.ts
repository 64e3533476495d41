/** The state of the connection to the streamer's TikTok LIVE room. */
export interface ConnectionStatus {
  status: 'connecting' | 'connected' | 'reconnecting' | 'disconnected' | 'error';
  username?: string;
  /** TikTok's id of the room. Only with "connected", and not through the relay. */
  roomId?: unknown;
  /**
   * "local" if the launcher is connected to TikTok itself, "server" if it uses the realtime server's relay.
   */
  transport?: 'local' | 'server';
  /** With "reconnecting": the number of the attempt, 1 to 8. */
  attempt?: number;
  error?: string;
  /** Why the connection was closed: "stream ended", or a reason from the relay. */
  reason?: string;
  /** Why the launcher could not connect to TikTok itself. Set when it connects through the relay instead. */
  localError?: string;
}

/** An id under which TikTok sends a gift. It may send the same gift under several ids. */
type TikTokGiftId = number;

/** What overlays already know of a streak: its last count, and how long ago it began, in ms. */
interface StreakSentToOverlays {
  count: number;
  sinceMs: number;
}

/**
 * A gift from a viewer, or one step of a streak. A streak is one gift that the viewer sends repeatedly: its
 * events carry the count so far, for instance 1, 2, 3 and a closing 3.
 */
export interface GiftEvent {
  /**
   * The gift's id. TikTok may send one gift under several ids. If the game has an action for one of them,
   * this is that id.
   */
  giftId: number;
  /** The gift's name in lower case. */
  name: string;
  /** How many gifts. In a streak, all its gifts so far. At least 1. */
  count: number;
  /** The price of one gift, in coins. */
  coins: number;
  /** The viewer's unique TikTok name, without "@". */
  sender: string;
  nickname: string;
  /** A URL, or "". */
  profilePicture: string;
  /** The URL of the gift's picture, or "". */
  image: string;
  /** This event closes the streak. It adds no gifts of its own if it repeats the last count. */
  repeatEnd: boolean;
  /** 1 if the gift can be sent as a streak. The streak's last event has `repeatEnd`. */
  giftType: number;
  /**
   * The gift id that TikTok has sent. Only set if `giftId` is another id of the same gift: the one that the
   * running game uses.
   */
  rawGiftId?: TikTokGiftId;
  /** All ids under which TikTok sends this gift. */
  giftFamily?: TikTokGiftId[];
  /** TikTok's id of the message. May be empty. */
  msgId: string;
  /** The gift's name as TikTok sends it. */
  rawName: string;
  /** The id of the streak: the same in all its events. May be empty. */
  groupId: string;
  /** A test from Studio. The launcher doesn't count it or report it to the account. */
  test?: boolean;
  /**
   * Only for overlays. Missing in a streak's first event. With it, a page that was opened during the streak
   * knows how many gifts are new.
   */
  told?: StreakSentToOverlays;
  /**
   * Only for overlays: when the launcher sent the event, in ms. Use it only to compare two gifts, because the
   * overlay may run on a computer with another clock.
   */
  at?: number;
}

export interface LikeEvent {
  /** TikTok reports several likes at once. At least 1. */
  count: number;
  /** All likes of this stream so far. 0 if unknown. */
  totalLikeCount: number;
  sender: string;
}

export interface FollowEvent {
  sender: string;
  nickname: string;
  profilePicture: string;
}

export interface ChatEvent {
  /** The viewer's unique TikTok name, without "@". */
  uniqueId: string;
  nickname: string;
  /** The text. The game gets only its first 200 characters. */
  comment: string;
  profilePicture: string;
  msgId: string;
}

export interface ViewersEvent {
  viewers: number;
}

/** Sent when the streamer goes live, and when the stream ends. */
export interface LivePresence {
  live: boolean;
  username: string;
  /** When the launcher first connected to the stream, in ms since 1970. */
  startedAt: number;
  /** When the stream ended, in ms since 1970. 0 while it goes on. */
  endedAt: number;
}

/** Whether the streamer is live now. */
export interface CurrentLivePresence {
  live: boolean;
  /** Empty if not live. */
  username: string;
  /** In ms since 1970. 0 if not live. */
  startedAt: number;
}

/** Tells whether the TikTok name now belongs to this account, or another account has verified it before. */
export interface HandleClaim {
  code: 'handle-verified' | 'handle-taken';
  username: string;
}

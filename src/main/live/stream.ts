import type { LiveSource } from './admissionGate.ts';

/**
 * The one stream that the launcher serves: there from the first connect until the stream ends, the streamer leaves
 * or nobody tries to reach it any more. Whoever follows it (the page's presence, the heartbeat, the account's gifts)
 * watches `launcher.stream`; only the live session sets it. Another `username` is another stream, and between two
 * streams of the same streamer it is null for a moment.
 */
export interface Stream {
  /** No other stream has it. It stays through a restart where the own connection comes back into the same room. */
  id: string;
  /** As typed, without "@". */
  username: string;
  /** "connecting" is also a stream whose lost connection is being sought again. */
  at: 'connecting' | 'connected';
  /** The launcher's own connection, or the realtime server's relay. */
  transport: LiveSource;
  /**
   * When it was first reached, by the launcher's own connection or by the relay, in ms; null before. Lost connections
   * and changes between the two leave it as it is.
   */
  startedAt: number | null;
  /**
   * Asks TikTok which gifts viewers can send here: a list, or a record that holds one. Null unless the launcher's own
   * connection is up.
   */
  fetchAvailableGifts: (() => Promise<unknown>) | null;
}

/** A hint from the coach, the service that helps the streamer while live. */
export interface EncoreCue {
  /** The id of the hint. At most 64 characters. */
  id: string;
  /** What the hint is about. It selects the text. At most 32 characters. */
  kind: string;
  /** Numbers for the placeholders in the text. Their names have at most 20 characters. */
  vars: Record<string, number>;
  /** How long the hint is shown, in ms: 5,000 to 60,000. Default 25,000. */
  ttlMs: number;
}

/** Whether the streamer has followed the hint or dismissed it. */
export interface CoachCueResponse {
  /** The id of the hint. At most 64 characters. */
  id: string;
  accepted: boolean;
}

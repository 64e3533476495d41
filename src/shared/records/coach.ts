/** The id of a coach's hint. At most 64 characters. */
type CoachHintId = string;
/** What a hint is about, such as "idle". It selects the text. At most 32 characters. */
type CoachHintTopic = string;
/** The name of a placeholder in a hint's text. At most 20 characters. */
type PlaceholderName = string;

/** A hint from the coach, the service that helps the streamer while live. */
export interface EncoreCue {
  id: CoachHintId;
  kind: CoachHintTopic;
  /** The numbers for the placeholders in the text. */
  vars: Record<PlaceholderName, number>;
  /** How long the hint is shown, in ms: 5,000 to 60,000. Default 25,000. */
  ttlMs: number;
}

/** Whether the streamer has followed the hint or dismissed it. */
export interface CoachHintResponse {
  id: CoachHintId;
  accepted: boolean;
}

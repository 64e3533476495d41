/** TikTok may open a new room in the middle of an evening: a stream that follows another so soon belongs to it. */
export const SAME_EVENING_MS = 600_000;

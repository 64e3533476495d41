/** Of prizes without a colour of their own, in turn; spaced so that neighbours stay apart on a compressed stream. */
export const PRIZE_COLORS = [
  '#e8453c',
  '#f5a524',
  '#2fbf71',
  '#1cb0f6',
  '#8b5cf6',
  '#ec4899',
  '#14b8a6',
  '#f97316',
] as const;

/** Heads and tails. */
export const COIN_COLORS = ['#ffc23d', '#e8453c'] as const;

/** Each is the name of a picture in `art/slots`. */
export const SLOT_SYMBOLS = ['cherry', 'bell', 'seven', 'gem', 'star', 'crown', 'clover', 'heart'] as const;

/** So long after the pointer has moved, nothing slips away from under it. */
export const AIMING_MS = 1_000;

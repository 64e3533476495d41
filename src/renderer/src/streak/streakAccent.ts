/** The color of the streak: its flames and the days that count. */
export const STREAK_ACCENT = '#ff8a3d';

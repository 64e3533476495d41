/** Of everything that burns: flames, and days that count. */
export const STREAK_ACCENT = '#ff8a3d';

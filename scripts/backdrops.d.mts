/** Returns the games whose covers have changed since their backdrops were made. */
export function findOutdatedBackdrops(): string[];

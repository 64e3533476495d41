/** The covers that were drawn again since their backdrops were made. */
export function staleBackdrops(): string[];

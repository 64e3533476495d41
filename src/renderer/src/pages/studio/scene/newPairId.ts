/** Two halves of a board know each other by it. */
export const newPairId = (): string =>
  Date.now().toString(36) + Math.floor(Math.random() * 1296).toString(36);

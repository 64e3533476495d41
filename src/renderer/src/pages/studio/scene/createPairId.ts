/** A new id for the two halves of a board that is split by teams. Both store it, and so find each other. */
export const createPairId = (): string =>
  Date.now().toString(36) + Math.floor(Math.random() * 1296).toString(36);

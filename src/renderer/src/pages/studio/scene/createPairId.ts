/**
 * Creates the id that connects the two halves of an action board. Both halves store it as the setting `pair`.
 */
export const createPairId = (): string =>
  Date.now().toString(36) + Math.floor(Math.random() * 1296).toString(36);

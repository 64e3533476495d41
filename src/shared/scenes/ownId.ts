/**
 * An element's name among those of all scenes: games bring counters along under the same ids. What comes from the library
 * has an id of its own, and keeps it when "Custom" becomes a game's scene.
 */
export const ownId = (gameId: string | undefined, id: string): string =>
  gameId === undefined || id.startsWith('lib_') ? id : `${gameId}/${id}`;

/**
 * An element's id that is unique among all scenes: "<game id>/<id>", because several games have counters with
 * the same ids. Elements from the library (`lib_…`) already have unique ids, and keep them when the "Custom"
 * scene becomes a game's.
 */
export const uniqueElementId = (gameId: string | undefined, id: string): string =>
  gameId === undefined || id.startsWith('lib_') ? id : `${gameId}/${id}`;

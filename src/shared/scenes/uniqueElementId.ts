/**
 * Returns an id for an element that no other scene uses: "<game id>/<element id>". The element's own id isn't
 * enough, because several games have elements with the same ids. Elements from the asset library (`lib_…`)
 * are an exception: their ids are already unique, and must stay the same when the streamer uses the "Custom"
 * scene for a game.
 */
export const uniqueElementId = (gameId: string | undefined, elementId: string): string =>
  gameId === undefined || elementId.startsWith('lib_') ? elementId : `${gameId}/${elementId}`;

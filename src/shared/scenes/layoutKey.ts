import type { SceneKey } from '../records/studio.ts';

/**
 * Returns the key under which a scene is saved: "pixie-climb" for the capture window, "pixie-climb#link" for
 * web sources. The capture window has no suffix, because its scenes existed before all others.
 */
export const layoutKey = ({ gameId, mode }: SceneKey): string =>
  mode === 'window' ? gameId : `${gameId}#${mode}`;

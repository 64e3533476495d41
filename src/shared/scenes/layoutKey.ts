import type { LayoutKey } from '../records/studio.ts';

/** What a saved scene goes by. The capture window's scenes were there before the others. */
export const layoutKey = ({ gameId, mode }: LayoutKey): string =>
  mode === 'window' ? gameId : `${gameId}#${mode}`;

import type { GameActionsRecord } from '../../../src/shared/records/actions.ts';
import type { GameBindings } from '../../../src/shared/records/bindings.ts';

/** What the launcher writes into a game's address. */
export interface LaunchQuery {
  bindings: GameBindings;
  actions: GameActionsRecord;
  prefs: Record<string, unknown>;
  lang: string;
  /** The realtime server, which here is the practice world. */
  server: string;
  /** The published game that Playground opens; "" for none. */
  docId: string;
}

function unpack<T>(text: string | null, empty: T): T {
  if (!text) return empty;
  try {
    const bytes = Uint8Array.from(atob(text), (letter) => letter.charCodeAt(0));
    return JSON.parse(new TextDecoder().decode(bytes)) as T;
  } catch {
    return empty;
  }
}

export function readLaunchQuery(search: string): LaunchQuery {
  const query = new URLSearchParams(search);
  return {
    bindings: unpack(query.get('bindings'), {}),
    actions: unpack(query.get('actiondefs'), { customs: [], overrides: {} }),
    prefs: unpack(query.get('gameprefs'), {}),
    lang: query.get('lang') ?? 'en',
    server: query.get('server') ?? '',
    docId: query.get('pg') ?? '',
  };
}

import type { GameActionsRecord } from '../../../src/shared/records/actions.ts';
import type { GameBindings } from '../../../src/shared/records/bindings.ts';

/** The parameters that the launcher adds to the URL of a game. */
export interface LaunchQuery {
  bindings: GameBindings;
  actions: GameActionsRecord;
  prefs: Record<string, unknown>;
  lang: string;
  /** The URL of the realtime server. For practice games, it is simulated by the local services. */
  server: string;
  /** The id of the published game that Playground opens. "" for none. */
  docId: string;
}

/** Decodes a parameter, which contains JSON in base64. */
function decodeJson<T>(encoded: string | null, fallback: T): T {
  if (!encoded) return fallback;
  try {
    const bytes = Uint8Array.from(atob(encoded), (character) => character.charCodeAt(0));
    return JSON.parse(new TextDecoder().decode(bytes)) as T;
  } catch {
    return fallback;
  }
}

export function readLaunchQuery(search: string): LaunchQuery {
  const query = new URLSearchParams(search);
  return {
    bindings: decodeJson(query.get('bindings'), {}),
    actions: decodeJson(query.get('actiondefs'), { customs: [], overrides: {} }),
    prefs: decodeJson(query.get('gameprefs'), {}),
    lang: query.get('lang') ?? 'en',
    server: query.get('server') ?? '',
    docId: query.get('pg') ?? '',
  };
}

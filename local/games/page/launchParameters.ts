import type { GameActionsRecord } from '../../../src/shared/records/actions.ts';
import type { GameBindings } from '../../../src/shared/records/bindings.ts';

/** The parameters that the launcher adds to the URL of a game. */
export interface LaunchParameters {
  bindings: GameBindings;
  actions: GameActionsRecord;
  prefs: Record<string, unknown>;
  language: string;
  /** The URL of the realtime server. For practice games, it is simulated by the local services. */
  serverUrl: string;
  /** The id of the published game that Playground opens. "" for none. */
  publishedGameId: string;
}

/** Decodes a parameter, which contains JSON in base64. */
function decodeBase64Json<T>(encoded: string | null, fallback: T): T {
  if (!encoded) return fallback;
  try {
    const bytes = Uint8Array.from(atob(encoded), (character) => character.charCodeAt(0));
    return JSON.parse(new TextDecoder().decode(bytes)) as T;
  } catch {
    return fallback;
  }
}

export function parseLaunchParameters(search: string): LaunchParameters {
  const query = new URLSearchParams(search);
  return {
    bindings: decodeBase64Json(query.get('bindings'), {}),
    actions: decodeBase64Json(query.get('actiondefs'), { customs: [], overrides: {} }),
    prefs: decodeBase64Json(query.get('gameprefs'), {}),
    language: query.get('lang') ?? 'en',
    serverUrl: query.get('server') ?? '',
    publishedGameId: query.get('pg') ?? '',
  };
}

import type { Routes } from '../http/route.ts';
import type { Store } from '../store.ts';

/** The document that every launcher asks for: banner, notices, single games' availability, remote settings. */
export interface LauncherStatus {
  banner: Record<string, unknown> | null;
  notices: Record<string, unknown>[];
  games: Record<string, { status: 'active' | 'maintenance' | 'hidden'; message?: string | null }>;
  config: Record<string, unknown>;
}

const QUIET: LauncherStatus = { banner: null, notices: [], games: {}, config: {} };

export function createLauncherStatus(store: Store) {
  const documents = store.map<LauncherStatus>('launcher-status');
  const current = () => documents.get('now') ?? QUIET;
  return {
    change(part: Partial<LauncherStatus>) {
      documents.set('now', { ...current(), ...part });
      store.save();
    },
    routes: { 'GET /api/launcher/status': () => ({ json: current() }) } satisfies Routes,
  };
}

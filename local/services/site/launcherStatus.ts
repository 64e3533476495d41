import { fieldsOf } from '../../../src/shared/fields.ts';
import type { Ground, Subject } from '../ground.ts';

/** The document that every launcher asks for: banner, notices, single games' availability, remote settings. */
export interface LauncherStatus {
  banner: Record<string, unknown> | null;
  notices: Record<string, unknown>[];
  games: Record<string, { status: 'active' | 'maintenance' | 'hidden'; message?: string | null }>;
  config: Record<string, unknown>;
}

const QUIET: LauncherStatus = { banner: null, notices: [], games: {}, config: {} };

export function launcherStatus({ store, flags }: Ground) {
  const documents = store.map<LauncherStatus>('launcher-status');
  const current = () => documents.get('now') ?? QUIET;

  function setLauncherStatus(part: Partial<LauncherStatus>): void {
    documents.set('now', { ...current(), ...part });
    store.save();
  }

  return {
    site: {
      'GET /api/launcher/status': () => {
        const { config, ...rest } = current();
        return { json: { ...rest, config: { ...config, flags: { ...flags, ...fieldsOf(config.flags) } } } };
      },
    },
    control: {
      setLauncherStatus,
      /** Shows or hides one thing in all launchers, and leaves the others as they are. */
      setFlag(name: string, value: unknown): void {
        const { config } = current();
        setLauncherStatus({ config: { ...config, flags: { ...fieldsOf(config.flags), [name]: value } } });
      },
    },
  } satisfies Subject;
}

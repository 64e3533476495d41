/*
 * Holds one status for all launchers and serves it merged with the feature flags that the services
 * started with. The status sits in the store under the single key `now`; until something is set,
 * the empty status stands in. Test controls change it through `setLauncherStatus`, which also
 * saves, and the next request sees the result.
 */
import { asRecord } from '../../../src/shared/fields.ts';
import type { LocalServicesContext, ServiceFeature } from '../serviceContext.ts';

/**
 * What every launcher fetches regularly: a banner, notices, games that are unavailable, and remote settings.
 */
export interface LauncherStatus {
  banner: Record<string, unknown> | null;
  notices: Record<string, unknown>[];
  games: Record<string, { status: 'active' | 'maintenance' | 'hidden'; message?: string | null }>;
  config: Record<string, unknown>;
}

const EMPTY_STATUS: LauncherStatus = { banner: null, notices: [], games: {}, config: {} };

export function createLauncherStatusService({ store, launcherFlags: flags }: LocalServicesContext) {
  const savedStatus = store.getMap<LauncherStatus>('launcher-status');
  const getStatus = () => savedStatus.get('now') ?? EMPTY_STATUS;

  function setLauncherStatus(changes: Partial<LauncherStatus>): void {
    // The merge is shallow: a given `config` replaces the old one whole, so `setFlag` has to copy
    // the other settings and flags itself.
    savedStatus.set('now', { ...getStatus(), ...changes });
    store.save();
  }

  return {
    siteRoutes: {
      'GET /api/launcher/status': () => {
        const { config, ...otherFields } = getStatus();
        // Saved flags are spread last, so they win over those from `launcherFlags`.
        return {
          json: { ...otherFields, config: { ...config, flags: { ...flags, ...asRecord(config.flags) } } },
        };
      },
    },
    testControls: {
      setLauncherStatus,
      /** Sets one feature flag for all launchers. The other flags stay. */
      setFlag(name: string, value: unknown): void {
        const { config } = getStatus();
        setLauncherStatus({ config: { ...config, flags: { ...asRecord(config.flags), [name]: value } } });
      },
    },
  } satisfies ServiceFeature;
}

import type { Session } from './account/session.ts';
import type { EventLog } from './log/eventLog.ts';
import type { Settings } from './settings.ts';
import type { Stores } from './stores/stores.ts';
import type { Surfaces } from './windows/surfaces.ts';

/** What every concern of the launcher role may reach. Built once at start and handed down. */
export interface Launcher {
  settings: Settings;
  surfaces: Surfaces;
  session: Session;
  log: EventLog;
  stores: Stores;
  /** Folders: per-user files, and the application's own resources. */
  userDataDir: string;
  resourcesDir: string;
  isPackaged: boolean;
}

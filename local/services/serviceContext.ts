import { startPracticeTikTokRoom, type PracticeTikTokRoom } from '../room/practiceTikTokRoom.ts';
import { createAccountRegistry, type AccountRegistry } from './accounts/accounts.ts';
import { createFaultInjector, type FaultInjector } from './http/faultInjector.ts';
import { createRequestLog, type RequestLog } from './http/requestLog.ts';
import type { Routes } from './http/route.ts';
import { createPublishedGames, type PublishedGames } from './playground/publishedGames.ts';
import { createWeeklyGoals, type WeeklyGoals } from './progress/weeklyGoals.ts';
import type { NamespaceDeps } from './realtime/namespace.ts';
import { createWallets, type Wallets } from './rewards/wallets.ts';
import type { BuildGamePackage } from './site/gamePackages.ts';
import { createRequireAccount, type RequireAccount } from './site/requireAccount.ts';
import { createVerifiedNameOwners, type VerifiedNameOwners } from './streams/verifiedNames.ts';
import { createStreamHistory, type StreamHistory } from './streams/streamHistory.ts';
import { openJsonFileStore, type JsonFileStore } from './store.ts';

/** Where the build puts the pages and modules that the services need. */
export interface BuiltFiles {
  roomPage: URL;
  /** The module that replaces the launcher's TikTok client. It connects to the simulated room. */
  liveClientModule: URL;
  hostedLinkPage: URL;
  /** The widgets' pages, for the hosted link. */
  widgetPages: URL;
}

export interface ServiceContextOptions {
  /** The folder where accounts, settings and files are saved. They survive a restart. */
  dataDir: string;
  /** A folder with your own game packages: `<game>.enc` or `<game>.zip`. They replace the example games. */
  packagesDir?: string;
  /** The seed of the simulated audience. The same seed produces the same viewers. */
  seed?: number;
  /** Returns the current time in ms. Tests replace it. */
  now?: () => number;
}

/** What all features share. A feature reads shared data from here and keeps no copy of it. */
export interface LocalServicesContext extends ServiceContextOptions {
  builtFiles: BuiltFiles;
  buildGamePackage: BuildGamePackage | undefined;
  now: () => number;
  store: JsonFileStore;
  faultInjector: FaultInjector;
  requestLog: RequestLog;
  room: PracticeTikTokRoom;
  accounts: AccountRegistry;
  /** Wraps a route handler that needs a signed-in account. */
  requireAccount: RequireAccount;
  /** The TikTok names that accounts have verified. */
  verifiedNames: VerifiedNameOwners;
  /** Everybody's streams with their viewers and gifts. */
  streams: StreamHistory;
  /** How many days a week each streamer wants to be live, and the result of each week. */
  goals: WeeklyGoals;
  /** What accounts own: tokens, items and ranks. */
  wallets: Wallets;
  publishedGames: PublishedGames;
  /** The feature flags that launchers receive. */
  launcherFlags: Record<string, boolean>;
}

/**
 * One feature of the services, such as the shop. To add one, write a function that returns it, and export the
 * function from `features.ts`.
 */
export interface ServiceFeature {
  /** Routes of the web service. */
  siteRoutes?: Routes;
  /** Routes of the accounts service. */
  accountsRoutes?: Routes;
  /** Routes of the simulated TikTok LIVE room. */
  roomRoutes?: Routes;
  /** Routes of the realtime server. */
  realtimeRoutes?: Routes;
  /** Opens socket.io namespaces of the realtime server. */
  openNamespaces?: (realtime: NamespaceDeps & { roomUrl: string }) => void;
  /** Functions for tests and developers. `services.testControls` contains those of all features. */
  testControls?: object;
  /** Feature flags that are on for launchers, unless `setFlag` changes them. */
  launcherFlags?: Record<string, boolean>;
  /** Stops timers and threads. */
  close?: () => void;
}

export function createServiceContext(
  options: ServiceContextOptions,
  builtFiles: BuiltFiles,
  buildGamePackage: BuildGamePackage | undefined,
): LocalServicesContext {
  const { dataDir, seed, now = Date.now } = options;
  const store = openJsonFileStore(dataDir);
  const accounts = createAccountRegistry(store);
  const streams = createStreamHistory(store, now);
  return {
    ...options,
    builtFiles,
    buildGamePackage,
    now,
    store,
    faultInjector: createFaultInjector(),
    requestLog: createRequestLog(),
    room: startPracticeTikTokRoom({ ...(seed !== undefined && { seed }) }),
    accounts,
    requireAccount: createRequireAccount(accounts),
    verifiedNames: createVerifiedNameOwners(store),
    streams,
    goals: createWeeklyGoals(store, streams, now),
    wallets: createWallets(store, streams),
    publishedGames: createPublishedGames(store, now),
    launcherFlags: {},
  };
}

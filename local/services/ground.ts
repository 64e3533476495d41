import { createRoom, type Room } from '../room/room.ts';
import { createAccounts, type Accounts } from './accounts/accounts.ts';
import { createFaults, type Faults } from './http/faults.ts';
import { createJournal, type Journal } from './http/journal.ts';
import type { Routes } from './http/route.ts';
import { createPublishedGames, type PublishedGames } from './playground/publishedGames.ts';
import { createGoals, type Goals } from './progress/goals.ts';
import type { NamespaceDeps } from './realtime/namespace.ts';
import { createPurses, type Purses } from './rewards/purses.ts';
import type { BuildGamePackage } from './site/gamePackages.ts';
import { requireAccount, type SignedIn } from './site/signedIn.ts';
import { createHandles, type Handles } from './streams/handles.ts';
import { createStreams, type Streams } from './streams/streams.ts';
import { openStore, type Store } from './store.ts';

/** Where the build puts what this world shows and lends. */
export interface BuiltParts {
  roomPage: URL;
  /** The module that the launcher loads as its event client. */
  liveClient: URL;
  linkPage: URL;
  /** The widget pages. */
  overlays: URL;
}

export interface GroundOptions {
  /** Accounts, settings and files lie here and survive a restart. */
  dataDir: string;
  /** Game packages of one's own: `<game>.enc` or `<game>.zip`. */
  packagesDir?: string;
  /** The same seed gives the same crowd. */
  seed?: number;
  /** What time it is here. */
  now?: () => number;
}

/** What the subjects share. Of each fact there is one record, which the others read. */
export interface Ground extends GroundOptions {
  built: BuiltParts;
  buildGamePackage: BuildGamePackage | undefined;
  now: () => number;
  store: Store;
  faults: Faults;
  journal: Journal;
  room: Room;
  accounts: Accounts;
  /** Puts the account before an answer. */
  signedIn: SignedIn;
  /** Who has proved a TikTok name. */
  handles: Handles;
  /** Who streamed when, and what it earned. */
  streams: Streams;
  /** How many days a week everybody wants to be live, and how their weeks went. */
  goals: Goals;
  /** What accounts have: tokens, rank, what they own and wear. */
  purses: Purses;
  publishedGames: PublishedGames;
  /** What the subjects have switched on for launchers. */
  flags: Record<string, boolean>;
}

/** One thing that this world can do. Its file has a line in `subjects.ts`. */
export interface Subject {
  /** Addresses at the web service. */
  site?: Routes;
  /** At the accounts service. */
  accounts?: Routes;
  /** At the practice room. */
  room?: Routes;
  /** At the realtime server. */
  realtime?: Routes;
  /** Opens namespaces of the realtime server. */
  connect?: (realtime: NamespaceDeps & { roomUrl: string }) => void;
  /** What tests, and developers, can do with it: all of these together are `world.control`. */
  control?: object;
  /** What launchers shall show because of it, until somebody switches it off with `setFlag`. */
  flags?: Record<string, boolean>;
  /** Ends what goes on by itself. */
  close?: () => void;
}

export function openGround(
  options: GroundOptions,
  built: BuiltParts,
  buildGamePackage: BuildGamePackage | undefined,
): Ground {
  const { dataDir, seed, now = Date.now } = options;
  const store = openStore(dataDir);
  const accounts = createAccounts(store);
  const streams = createStreams(store, now);
  return {
    ...options,
    built,
    buildGamePackage,
    now,
    store,
    faults: createFaults(),
    journal: createJournal(),
    room: createRoom({ ...(seed !== undefined && { seed }) }),
    accounts,
    signedIn: requireAccount(accounts),
    handles: createHandles(store),
    streams,
    goals: createGoals(store, streams, now),
    purses: createPurses(store, streams),
    publishedGames: createPublishedGames(store, now),
    flags: {},
  };
}

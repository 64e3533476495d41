import { randomBytes } from 'node:crypto';
import { fileURLToPath } from 'node:url';
import { createRoom } from '../room/room.ts';
import { PICTURE_ROUTES } from '../room/roomPictures.ts';
import { createAccounts } from './accounts/accounts.ts';
import { authRoutes } from './accounts/authRoutes.ts';
import { storageRoutes } from './accounts/storageRoutes.ts';
import { streamFunctions } from './accounts/streamFunctions.ts';
import { tableRoutes } from './accounts/tableRoutes.ts';
import { builtPageRoutes } from './http/builtPage.ts';
import { openCertificate } from './http/certificate.ts';
import { createFaults } from './http/faults.ts';
import { openFrontDoor } from './http/frontDoor.ts';
import { createJournal } from './http/journal.ts';
import { communityRoutes } from './realtime/communityGames.ts';
import { createHandleVerify } from './realtime/handleVerify.ts';
import { openRealtime, REALTIME_ROUTES } from './realtime/realtime.ts';
import { createPurses } from './rewards/purses.ts';
import { walletRoutes } from './rewards/wallet.ts';
import { createGamePackages, type BuildGamePackage } from './site/gamePackages.ts';
import { gameRoutes } from './site/games.ts';
import { giftRoutes } from './site/gifts.ts';
import { createLauncherStatus } from './site/launcherStatus.ts';
import { liveRoutes } from './site/live.ts';
import { NEWS_PICTURES } from './site/newsPictures.ts';
import { overlayLinkRoutes } from './site/overlayLink.ts';
import { PAGE_ROUTES } from './site/pages.ts';
import { requireAccount } from './site/signedIn.ts';
import { createStreams } from './site/streams.ts';
import { openStore } from './store.ts';
import { controlRoutes, createWorldControl, type WorldControl } from './worldControl.ts';

export interface LocalWorldOptions {
  /** Accounts, settings and files lie here and survive a restart. */
  dataDir: string;
  /** When absent, the one of the last start with the same data, if that is free. */
  port?: number;
  /** Game packages of one's own: `<game>.enc` or `<game>.zip`. */
  packagesDir?: string;
  /** The same seed gives the same crowd. */
  seed?: number;
}

export interface LocalWorld {
  /** The variables that point a launcher at this world. */
  environment: Record<string, string>;
  /** The page on which the practice room is driven by hand. */
  roomUrl: string;
  controlUrl: string;
  control: WorldControl;
  close(): Promise<void>;
}

/** Where the build puts what this world shows and lends. */
export interface BuiltParts {
  roomPage: URL;
  /** The module that the launcher loads as its event client. */
  liveClient: URL;
  linkPage: URL;
  /** The widget pages. */
  overlays: URL;
}

/** The web service, the realtime server, the accounts service and a TikTok LIVE room, on one loopback port. */
export async function openLocalWorld(
  { dataDir, port, packagesDir, seed }: LocalWorldOptions,
  built: BuiltParts,
  buildGamePackage: BuildGamePackage | undefined,
): Promise<LocalWorld> {
  const store = openStore(dataDir);
  const accounts = createAccounts(store);
  const room = createRoom({ ...(seed !== undefined && { seed }) });
  const faults = createFaults();
  const journal = createJournal();
  const launcherStatus = createLauncherStatus(store);
  const streams = createStreams(store);
  const signedIn = requireAccount(accounts);
  const now = Date.now;
  const handleVerify = createHandleVerify({ store, room, signedIn, now });
  const control = createWorldControl({ faults, journal, accounts, launcherStatus, room });
  const games = gameRoutes({
    signedIn,
    packages: createGamePackages(packagesDir, buildGamePackage),
    streams,
    secret: randomBytes(32).toString('hex'),
    now,
  });

  const addresses = store.map<number>('addresses');
  const certificate = openCertificate(dataDir);
  const door = await openFrontDoor({
    port: port ?? addresses.get('port') ?? 0,
    isPortFirm: port !== undefined,
    certificate,
    faults,
    journal,
    // One file a subject; what the launcher asks beyond these joins its service's table here.
    services: {
      '/site': {
        ...REALTIME_ROUTES,
        ...launcherStatus.routes,
        ...games.site,
        ...giftRoutes({ store, signedIn, streams, now }),
        ...liveRoutes({ signedIn, streams, ownerOf: handleVerify.ownerOf, now }),
        ...walletRoutes({ signedIn, purses: createPurses(store) }),
        ...PAGE_ROUTES,
        ...overlayLinkRoutes(fileURLToPath(built.linkPage), fileURLToPath(built.overlays)),
        ...NEWS_PICTURES,
      },
      '/accounts': {
        ...authRoutes(accounts),
        ...tableRoutes(store, accounts, streamFunctions(streams)),
        ...storageRoutes(store, accounts, dataDir),
      },
      '/room': {
        ...PICTURE_ROUTES,
        ...builtPageRoutes('/', fileURLToPath(built.roomPage)),
        'GET /boot': () => {
          const trouble = room.bootTrouble();
          return trouble === null ? {} : { status: 503, json: trouble };
        },
      },
      '': {
        ...REALTIME_ROUTES,
        ...handleVerify.routes,
        ...communityRoutes({ signedIn, now }),
        ...games.files,
        ...controlRoutes(control),
      },
    },
  });
  if (port === undefined && addresses.get('port') !== door.port) {
    addresses.set('port', door.port);
    store.save();
  }
  const origin = `http://127.0.0.1:${door.port}`;
  const secureOrigin = `https://127.0.0.1:${door.port}`;
  const realtime = openRealtime({
    server: door.server,
    // As with the real ones, launchers take gifts' pictures over HTTPS only.
    roomUrl: `${secureOrigin}/room`,
    room,
    accounts,
    store,
    faults,
    journal,
  });

  return {
    environment: {
      ZANDERLOOP_SITE_URL: `${origin}/site`,
      ZANDERLOOP_REALTIME_URL: origin,
      ZANDERLOOP_ACCOUNTS_URL: `${origin}/accounts`,
      ZANDERLOOP_ACCOUNTS_KEY: accounts.publicKey,
      // Launchers look for updates over HTTPS only, whatever they use for the rest.
      ZANDERLOOP_INSTALLERS_URL: `${secureOrigin}/accounts`,
      ZANDERLOOP_LIVE_CLIENT: built.liveClient.href,
      ZANDERLOOP_ROOM_URL: `${origin}/room`,
      ZANDERLOOP_GIFT_IMAGE_HOSTS: '127.0.0.1',
      NODE_EXTRA_CA_CERTS: certificate.file,
    },
    roomUrl: `${origin}/room/`,
    controlUrl: `${origin}/control`,
    control,
    async close() {
      room.close();
      // The sockets' end waits for the last connection, which the door cuts.
      await Promise.all([realtime.close(), door.close()]);
      store.close();
    },
  };
}

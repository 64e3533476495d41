import { openCertificate } from './http/certificate.ts';
import { openFrontDoor } from './http/frontDoor.ts';
import type { Routes } from './http/route.ts';
import { openGround, type BuiltParts, type GroundOptions, type Subject } from './ground.ts';
import { openRealtime } from './realtime/realtime.ts';
import type { BuildGamePackage } from './site/gamePackages.ts';
import * as SUBJECTS from './subjects.ts';
import { controlRoutes, type WorldControl } from './worldControl.ts';

export interface LocalWorldOptions extends GroundOptions {
  /** When absent, the one of the last start with the same data, if that is free. */
  port?: number;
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

const HEALTH: Routes = { 'GET /health': () => ({ json: { ok: true } }) };

/** What several subjects bring; of one name there is one only. */
function join<Part extends object>(parts: readonly (Part | undefined)[]): Part {
  const all = {} as Part;
  for (const part of parts) {
    const twice = Object.keys(part ?? {}).find((name) => name in all);
    if (twice !== undefined) throw new Error(`Two subjects bring "${twice}"`);
    Object.assign(all, part);
  }
  return all;
}

/** The web service, the realtime server, the accounts service and a TikTok LIVE room, on one loopback port. */
export async function openLocalWorld(
  { port, ...options }: LocalWorldOptions,
  built: BuiltParts,
  buildGamePackage: BuildGamePackage | undefined,
): Promise<LocalWorld> {
  const ground = openGround(options, built, buildGamePackage);
  const { store, accounts, faults, journal } = ground;
  const subjects: Subject[] = Object.values(SUBJECTS).map((open) => open(ground));
  Object.assign(ground.flags, join(subjects.map(({ flags }) => flags)));
  const control = join(subjects.map((subject) => subject.control)) as WorldControl;

  const addresses = store.map<number>('addresses');
  const certificate = openCertificate(options.dataDir);
  const door = await openFrontDoor({
    port: port ?? addresses.get('port') ?? 0,
    isPortFirm: port !== undefined,
    certificate,
    faults,
    journal,
    services: {
      '/site': join([HEALTH, ...subjects.map(({ site }) => site)]),
      '/accounts': join(subjects.map((subject) => subject.accounts)),
      '/room': join(subjects.map((subject) => subject.room)),
      '': join([HEALTH, controlRoutes(control), ...subjects.map(({ realtime }) => realtime)]),
    },
  });
  if (port === undefined && addresses.get('port') !== door.port) {
    addresses.set('port', door.port);
    store.save();
  }
  const origin = `http://127.0.0.1:${door.port}`;
  const secureOrigin = `https://127.0.0.1:${door.port}`;
  // As with the real ones, launchers take gifts' pictures over HTTPS only.
  const realtime = openRealtime(door.server, ground, `${secureOrigin}/room`, subjects);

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
      for (const subject of subjects) subject.close?.();
      // The sockets' end waits for the last connection, which the door cuts.
      await Promise.all([realtime.close(), door.close()]);
      store.close();
    },
  };
}

import { loadCertificate } from './http/certificate.ts';
import { startHttpServer } from './http/httpServer.ts';
import type { Routes } from './http/route.ts';
import {
  createServiceContext,
  type BuiltFiles,
  type ServiceContextOptions,
  type ServiceFeature,
} from './serviceContext.ts';
import { startRealtimeServer } from './realtime/realtimeServer.ts';
import type { BuildGamePackage } from './site/gamePackages.ts';
import * as FEATURES from './features.ts';
import { createTestControlRoutes, type TestControls } from './testControls.ts';

export interface LocalServicesOptions extends ServiceContextOptions {
  /** By default the port of the last start with the same data folder, if it is free. */
  port?: number;
}

export interface LocalServices {
  /** The environment variables that connect a launcher to these services. */
  launcherEnvironment: Record<string, string>;
  /** The page where a developer plays the audience: it sends gifts, likes and chat. */
  practiceRoomUrl: string;
  testControlsUrl: string;
  testControls: TestControls;
  close(): Promise<void>;
}

const HEALTH_ROUTES: Routes = { 'GET /health': () => ({ json: { ok: true } }) };

/** Merges objects, such as the routes of several features. Throws if two of them have the same key. */
function mergeWithoutDuplicates<Part extends object>(parts: readonly (Part | undefined)[]): Part {
  const merged = {} as Part;
  for (const part of parts) {
    const duplicateName = Object.keys(part ?? {}).find((name) => name in merged);
    if (duplicateName !== undefined) throw new Error(`Two features define "${duplicateName}"`);
    Object.assign(merged, part);
  }
  return merged;
}

/**
 * Starts the web service, the realtime server, the accounts service and a simulated TikTok LIVE room, all on
 * one port of this computer.
 */
export async function createLocalServices(
  { port, ...options }: LocalServicesOptions,
  builtFiles: BuiltFiles,
  buildGamePackage: BuildGamePackage | undefined,
): Promise<LocalServices> {
  const context = createServiceContext(options, builtFiles, buildGamePackage);
  const { store, accounts, faultInjector, requestLog } = context;
  const features: ServiceFeature[] = Object.values(FEATURES).map((createFeature) => createFeature(context));
  Object.assign(
    context.launcherFlags,
    mergeWithoutDuplicates(features.map(({ launcherFlags }) => launcherFlags)),
  );
  const testControls = mergeWithoutDuplicates(
    features.map((feature) => feature.testControls),
  ) as TestControls;

  const savedPorts = store.getMap<number>('addresses');
  const certificate = loadCertificate(options.dataDir);
  const httpServer = await startHttpServer({
    port: port ?? savedPorts.get('port') ?? 0,
    isPortRequired: port !== undefined,
    certificate,
    faultInjector,
    requestLog,
    services: {
      '/site': mergeWithoutDuplicates([HEALTH_ROUTES, ...features.map(({ siteRoutes }) => siteRoutes)]),
      '/accounts': mergeWithoutDuplicates(features.map((feature) => feature.accountsRoutes)),
      '/room': mergeWithoutDuplicates(features.map((feature) => feature.roomRoutes)),
      '': mergeWithoutDuplicates([
        HEALTH_ROUTES,
        createTestControlRoutes(testControls),
        ...features.map(({ realtimeRoutes }) => realtimeRoutes),
      ]),
    },
  });
  if (port === undefined && savedPorts.get('port') !== httpServer.port) {
    savedPorts.set('port', httpServer.port);
    store.save();
  }
  const origin = `http://127.0.0.1:${httpServer.port}`;
  const secureOrigin = `https://127.0.0.1:${httpServer.port}`;
  // The launcher loads gift pictures only over HTTPS, so their address is `secureOrigin`.
  const realtime = startRealtimeServer(httpServer.server, context, `${secureOrigin}/room`, features);

  return {
    launcherEnvironment: {
      ZANDERLOOP_SITE_URL: `${origin}/site`,
      ZANDERLOOP_REALTIME_URL: origin,
      ZANDERLOOP_ACCOUNTS_URL: `${origin}/accounts`,
      ZANDERLOOP_ACCOUNTS_KEY: accounts.publicKey,
      // The launcher looks for updates only over HTTPS.
      ZANDERLOOP_INSTALLERS_URL: `${secureOrigin}/accounts`,
      ZANDERLOOP_LIVE_CLIENT: builtFiles.liveClientModule.href,
      ZANDERLOOP_ROOM_URL: `${origin}/room`,
      ZANDERLOOP_GIFT_IMAGE_HOSTS: '127.0.0.1',
      NODE_EXTRA_CA_CERTS: certificate.certificateFile,
    },
    practiceRoomUrl: `${origin}/room/`,
    testControlsUrl: `${origin}/control`,
    testControls,
    async close() {
      for (const feature of features) feature.close?.();
      // Close both at the same time: `realtime.close()` waits until all connections have ended, and
      // `httpServer.close()` ends them.
      await Promise.all([realtime.close(), httpServer.close()]);
      store.close();
    },
  };
}

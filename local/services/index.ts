import { realpathSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { parseArgs } from 'node:util';
import { buildGamePackage } from '../games/gamePackage.ts';
import { createLocalServices, type LocalServices, type LocalServicesOptions } from './localServices.ts';

export { createTestControlsClient, type TestControls } from './testControls.ts';
export type { LocalServices, LocalServicesOptions } from './localServices.ts';

/**
 * The built packages by game. Every launcher requests the versions of all games, and a version is calculated
 * from the built package. So each package is built only once, for all local services of this process.
 */
const packages = new Map<string, Promise<Uint8Array>>();

function getGamePackage(gameId: string): Promise<Uint8Array> {
  const cachedPackage = packages.get(gameId);
  if (cachedPackage) return cachedPackage;
  // The Playground has its own page. All other example games share one.
  const page = new URL(`../${gameId === 'playground' ? gameId : 'games'}/page/`, import.meta.url);
  const newPackage = buildGamePackage(gameId, page);
  packages.set(gameId, newPackage);
  // Forget a failed build, so that the next download tries again.
  newPackage.catch(() => packages.delete(gameId));
  return newPackage;
}

/** Starts the simulated services that the launcher connects to. */
export async function startLocalServices(options: LocalServicesOptions): Promise<LocalServices> {
  return createLocalServices(
    options,
    {
      roomPage: new URL('../room/page/', import.meta.url),
      liveClientModule: new URL('../room/index.js', import.meta.url),
      hostedLinkPage: new URL('page/', import.meta.url),
      widgetPages: new URL('../../renderer/overlays/', import.meta.url),
    },
    getGamePackage,
  );
}

/**
 * Runs the services as a process of their own: `node out/local/services/index.js --data DIR`. It prints the
 * addresses as one JSON line, and runs until it is ended.
 */
async function main(): Promise<void> {
  const { values } = parseArgs({
    options: { data: { type: 'string' }, port: { type: 'string' }, packages: { type: 'string' } },
  });
  if (!values.data) throw new Error('Tell where to keep the data: --data DIR');
  const {
    launcherEnvironment: environment,
    practiceRoomUrl: roomUrl,
    testControlsUrl: controlUrl,
    close,
  } = await startLocalServices({
    dataDir: values.data,
    ...(values.port !== undefined && { port: Number(values.port) }),
    ...(values.packages !== undefined && { packagesDir: values.packages }),
  });
  console.log(JSON.stringify({ environment, roomUrl, controlUrl }));
  const exit = () => void close().finally(() => process.exit(0));
  for (const signal of ['SIGINT', 'SIGTERM'] as const) process.once(signal, exit);
  // The parent process has ended.
  process.once('disconnect', exit);
}

const startedScript = process.argv[1];
if (startedScript && realpathSync(startedScript) === fileURLToPath(import.meta.url)) await main();

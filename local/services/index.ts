import { realpathSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { parseArgs } from 'node:util';
import { buildGamePackage } from '../games/package.ts';
import { openLocalWorld, type LocalWorld, type LocalWorldOptions } from './localWorld.ts';

export { remoteWorldControl, type WorldControl } from './worldControl.ts';
export type { LocalWorld, LocalWorldOptions } from './localWorld.ts';

/** Every launcher asks for the versions of all games: the worlds of one process make each package once. */
const packages = new Map<string, Promise<Uint8Array>>();

function packageOf(gameId: string): Promise<Uint8Array> {
  const known = packages.get(gameId);
  if (known) return known;
  // The Playground has a page of its own; all others share one.
  const page = new URL(`../${gameId === 'playground' ? gameId : 'games'}/page/`, import.meta.url);
  const making = buildGamePackage(gameId, page);
  packages.set(gameId, making);
  // The next download tries again.
  making.catch(() => packages.delete(gameId));
  return making;
}

/** Starts everything outside the launcher, on this machine. */
export async function startLocalWorld(options: LocalWorldOptions): Promise<LocalWorld> {
  return openLocalWorld(
    options,
    {
      roomPage: new URL('../room/page/', import.meta.url),
      liveClient: new URL('../room/index.js', import.meta.url),
      linkPage: new URL('page/', import.meta.url),
      overlays: new URL('../../renderer/overlays/', import.meta.url),
    },
    packageOf,
  );
}

/** By itself: `node out/local/services/index.js --data DIR` prints one JSON line and lives until it is ended. */
async function run(): Promise<void> {
  const { values } = parseArgs({
    options: { data: { type: 'string' }, port: { type: 'string' }, packages: { type: 'string' } },
  });
  if (!values.data) throw new Error('Tell where to keep the data: --data DIR');
  const { environment, roomUrl, controlUrl, close } = await startLocalWorld({
    dataDir: values.data,
    ...(values.port !== undefined && { port: Number(values.port) }),
    ...(values.packages !== undefined && { packagesDir: values.packages }),
  });
  console.log(JSON.stringify({ environment, roomUrl, controlUrl }));
  const end = () => void close().finally(() => process.exit(0));
  for (const signal of ['SIGINT', 'SIGTERM'] as const) process.once(signal, end);
  // Whoever started the world with a line to itself has gone.
  process.once('disconnect', end);
}

const started = process.argv[1];
if (started && realpathSync(started) === fileURLToPath(import.meta.url)) await run();

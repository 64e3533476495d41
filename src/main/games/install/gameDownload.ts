import { mkdir, open, readdir, rm } from 'node:fs/promises';
import { basename, dirname, join } from 'node:path';
import { Readable } from 'node:stream';
import type { DownloadProgress } from '../../../shared/records/games.ts';
import type { Clock } from '../../clock.ts';
import { replaceFile } from './replaceFile.ts';
import { openGamePackage } from '../process/gamePackage.ts';
import { packageFileName, type GamesFolder } from './gamesFolder.ts';
import { fetchSignedGameUrl, networkMessage } from './signedGameUrl.ts';

const MAX_REDIRECTS = 5;
const REDIRECTS = new Set([301, 302, 307, 308]);
/** A server that sends nothing for so long has forgotten us. */
const SILENCE_MS = 60_000;
/** Without a known length, every 100 KiB count as one percent. */
const BYTES_PER_GUESSED_PERCENT = 102_400;

export interface DownloadPlaces {
  folder: GamesFolder;
  siteUrl: string;
  fetch: typeof fetch;
  clock: Clock;
}

export interface DownloadOrder {
  gameId: string;
  /** The version that the page expects; without one, the day of the download takes its place. */
  targetVersion: string | null;
  accessToken: string | null;
}

/** An address without its query, which holds the signature. */
function publicPart(address: string): string {
  try {
    const { origin, pathname } = new URL(address);
    return origin + pathname;
  } catch {
    return 'the game file';
  }
}

async function openDownload(address: string, fetch: DownloadPlaces['fetch'], signal: AbortSignal) {
  let current = address;
  for (let redirects = 0; ; redirects++) {
    const answer = await fetch(current, {
      redirect: 'manual',
      // The length of a body packed for the way would not be that of the file.
      headers: { 'Accept-Encoding': 'identity' },
      signal,
    });
    if (answer.status === 200) return answer;
    await answer.body?.cancel();
    const location = answer.headers.get('location');
    if (!REDIRECTS.has(answer.status) || !location || redirects === MAX_REDIRECTS) {
      throw new Error(`HTTP ${answer.status} fetching ${publicPart(current)}`);
    }
    current = new URL(location, current).href;
  }
}

/** Streams the address into the file. Rejects when less arrives than was promised. */
async function saveTo(
  file: string,
  address: string,
  { fetch, clock }: DownloadPlaces,
  onPercent: (percent: number) => void,
) {
  const target = await open(file, 'w');
  const abort = new AbortController();
  const giveUp = () => abort.abort(new Error('The download stopped: nothing has arrived for a minute.'));
  let stopWaiting = clock.after(SILENCE_MS, giveUp);
  try {
    const answer = await openDownload(address, fetch, abort.signal);
    const length = Number(answer.headers.get('content-length')) || 0;
    let received = 0;
    const body: AsyncIterable<Uint8Array> = answer.body
      ? Readable.fromWeb(answer.body as never)
      : Readable.from([]);
    for await (const chunk of body) {
      stopWaiting();
      stopWaiting = clock.after(SILENCE_MS, giveUp);
      await target.appendFile(chunk);
      received += chunk.length;
      const percent = length > 0 ? (received / length) * 95 : received / BYTES_PER_GUESSED_PERCENT;
      onPercent(Math.min(95, Math.round(percent)));
    }
    if (length > 0 && received !== length) throw new Error('The download broke off before its end.');
    // A power cut must not leave half a game under the right name.
    await target.sync();
  } finally {
    stopWaiting();
    await target.close();
  }
}

async function checkPackage(file: string) {
  const game = await openGamePackage(file).catch(() => null);
  const isPlayable = game?.sizeOf('index.html') !== undefined;
  game?.close();
  if (!isPlayable) throw new Error('What arrived is no game package. Please try again.');
}

/**
 * Installs or updates one game. The package that is there stays playable until the new one lies complete
 * beside it. Answers the failure's text, or null.
 */
export async function downloadGame(
  { gameId, targetVersion, accessToken }: DownloadOrder,
  places: DownloadPlaces,
  tell: (progress: DownloadProgress) => void,
): Promise<string | null> {
  const fail = (error: string) => {
    tell({ gameId, status: 'error', percent: 0, error });
    return error;
  };
  const { folder, clock } = places;
  const file = folder.packageFile(gameId);
  if (!file) return fail('Unknown game ID');
  if (!accessToken) return fail('Not signed in — sign in to download games');
  tell({ gameId, status: 'downloading', percent: 0 });
  const signed = await fetchSignedGameUrl(packageFileName(gameId), accessToken, places);
  if (signed.url === null) return fail(signed.reason ?? 'Could not get signed download URL');

  const fresh = `${file}.tmp`;
  try {
    await mkdir(dirname(file), { recursive: true });
    await saveTo(fresh, signed.url, places, (percent) => tell({ gameId, status: 'downloading', percent }));
    tell({ gameId, status: 'extracting', percent: 97 });
    await checkPackage(fresh);
    await replaceFile(fresh, file);
    const now = new Date(clock.now()).toISOString();
    await folder.recordVersion(gameId, { version: targetVersion ?? now.slice(0, 10), updatedAt: now });
    await removeOthers(file);
  } catch (error) {
    await remove(fresh);
    return fail(networkMessage(error));
  }
  tell({ gameId, status: 'complete', percent: 100 });
  return null;
}

/** A game's folder holds its package and nothing else. */
async function removeOthers(file: string) {
  const folder = dirname(file);
  const others = (await readdir(folder).catch(() => [])).filter((name) => name !== basename(file));
  await Promise.all(others.map((name) => remove(join(folder, name))));
}

/** What is still open on Windows stays until the game's next download. */
const remove = (path: string) => rm(path, { recursive: true, force: true }).catch(() => {});

import { createHash } from 'node:crypto';
import { mkdir, open, rm } from 'node:fs/promises';
import { dirname } from 'node:path';
import type { DownloadProgress } from '../../../shared/records/games.ts';
import type { Clock } from '../../clock.ts';
import { openPlayablePackage } from '../process/gamePackage.ts';
import { describeFailure, DownloadError, type FailedDownload } from './downloadError.ts';
import { fetchGameRelease } from './gameRelease.ts';
import { packageFileName, type GamesFolder } from './gamesFolder.ts';
import { replaceFile } from './replaceFile.ts';
import { fetchSignedGameUrl, type SignedUrl, type StoreService } from './signedGameUrl.ts';
import { publicPart, readStoreAddress } from './storeAddress.ts';

const MAX_REDIRECTS = 5;
const REDIRECTS = new Set([301, 302, 307, 308]);
const ANSWER_MS = 15_000;
/** A server that sends nothing more for so long has forgotten us. */
const SILENCE_MS = 60_000;
/** Without a known length, every 100 KiB count as one percent. */
const BYTES_PER_GUESSED_PERCENT = 102_400;

export interface DownloadPlaces extends StoreService {
  folder: GamesFolder;
  clock: Clock;
}

export interface DownloadOrder {
  gameId: string;
  /** The version that the page expects; without one, the one that is published. */
  targetVersion: string | null;
  accessToken: string | null;
}

async function openDownload(address: string, fetch: DownloadPlaces['fetch'], signal: AbortSignal) {
  let current = readStoreAddress(address);
  for (let redirects = 0; ; redirects++) {
    const answer = await fetch(current.href, {
      redirect: 'manual',
      // The length of a body packed for the way would not be that of the file.
      headers: { 'Accept-Encoding': 'identity' },
      signal,
    });
    if (answer.status === 200) return answer;
    await answer.body?.cancel();
    const location = answer.headers.get('location');
    if (!REDIRECTS.has(answer.status) || !location || redirects === MAX_REDIRECTS) {
      const { status } = answer;
      throw new DownloadError({ code: 'refused', status }, `HTTP ${status} fetching ${publicPart(current)}`);
    }
    current = readStoreAddress(location, current.href);
  }
}

interface Saving {
  file: string;
  address: string;
  /** What the file must add up to; null when nobody has said. */
  sha512: string | null;
  /** The store has answered. */
  onBegin(): void;
  onPercent(percent: number): void;
}

/** Streams the address into the file. Rejects when less, or something else, arrives than was promised. */
async function saveTo(saving: Saving, { fetch, clock }: DownloadPlaces) {
  const { file, address, sha512, onBegin, onPercent } = saving;
  const target = await open(file, 'w');
  const abort = new AbortController();
  const giveUp = () => abort.abort(new Error('Nothing arrives from the store.'));
  let stopWaiting = clock.after(ANSWER_MS, giveUp);
  const waitForMore = () => {
    stopWaiting();
    stopWaiting = clock.after(SILENCE_MS, giveUp);
  };
  const hash = sha512 === null ? null : createHash('sha512');
  try {
    const answer = await openDownload(address, fetch, abort.signal);
    waitForMore();
    onBegin();
    const length = Number(answer.headers.get('content-length')) || 0;
    let received = 0;
    let told = 0;
    for await (const chunk of (answer.body ?? []) as AsyncIterable<Uint8Array>) {
      waitForMore();
      const written = target.appendFile(chunk);
      hash?.update(chunk);
      await written;
      received += chunk.length;
      const share = length > 0 ? (received / length) * 95 : received / BYTES_PER_GUESSED_PERCENT;
      const percent = Math.min(95, Math.round(share));
      // A large game comes in thousands of pieces, and each message costs the page a moment.
      if (percent !== told) onPercent(percent);
      told = percent;
    }
    if (length > 0 && received !== length) throw new Error('The download broke off before its end.');
    if (hash && hash.digest('base64') !== sha512) {
      throw new DownloadError({ code: 'damaged' }, 'What arrived is not the game that was published.');
    }
    // A power cut must not leave half a game under the right name.
    await target.sync();
  } finally {
    stopWaiting();
    await target.close();
  }
}

async function checkPackage(file: string) {
  try {
    (await openPlayablePackage(file)).close();
  } catch {
    throw new DownloadError({ code: 'damaged' }, 'What arrived is no game package.');
  }
}

/** Why the service had no address to give. */
function refusedBy({ reason, status }: Extract<SignedUrl, { url: null }>): DownloadError {
  const message = reason ?? 'Could not get signed download URL';
  if (status === undefined) return new DownloadError({ code: 'unreachable' }, message);
  return new DownloadError(status === 401 ? { code: 'signed-out' } : { code: 'refused', status }, message);
}

/**
 * Installs or updates one game. The package that is there stays playable until the new one lies complete
 * beside it. Answers what went wrong, or null.
 */
export async function downloadGame(
  order: DownloadOrder,
  places: DownloadPlaces,
  tell: (progress: DownloadProgress) => void,
  isAgain = false,
): Promise<FailedDownload | null> {
  const { gameId, targetVersion, accessToken } = order;
  let hasBegun = false;
  const fail = (error: unknown) => {
    const failed = describeFailure(error, hasBegun);
    // One answer in some hundred is lost. The next one comes.
    if (failed.failure.code === 'unreachable' && !isAgain) return downloadGame(order, places, tell, true);
    tell({ gameId, status: 'error', percent: 0, ...failed });
    return failed;
  };
  const { folder, clock } = places;
  const file = folder.packageFile(gameId);
  if (!file) return fail(new DownloadError({ code: 'unknown-game' }, 'Unknown game ID'));
  if (!accessToken) {
    return fail(new DownloadError({ code: 'signed-out' }, 'Not signed in — sign in to download games'));
  }
  tell({ gameId, status: 'downloading', percent: 0 });
  const [signed, release] = await Promise.all([
    fetchSignedGameUrl(packageFileName(gameId), accessToken, places),
    fetchGameRelease(gameId, accessToken, places),
  ]);
  if (signed.url === null) return fail(refusedBy(signed));
  const version = targetVersion ?? release?.version ?? null;

  const fresh = `${file}.${process.pid}.tmp`;
  try {
    await mkdir(dirname(file), { recursive: true });
    const saving: Saving = {
      file: fresh,
      address: signed.url,
      // The page may have asked for a version before the next one was published: nothing is known of it.
      sha512: (release?.version === version && release?.sha512) || null,
      onBegin: () => (hasBegun = true),
      onPercent: (percent) => tell({ gameId, status: 'downloading', percent }),
    };
    await saveTo(saving, places);
    tell({ gameId, status: 'extracting', percent: 97 });
    await checkPackage(fresh);
    await replaceFile(fresh, file);
    const now = new Date(clock.now()).toISOString();
    await folder.recordVersion(gameId, { version: version ?? now.slice(0, 10), updatedAt: now });
  } catch (error) {
    // What is still open on Windows stays until the next download.
    await rm(fresh, { recursive: true, force: true }).catch(() => {});
    return fail(error);
  }
  tell({ gameId, status: 'complete', percent: 100 });
  return null;
}

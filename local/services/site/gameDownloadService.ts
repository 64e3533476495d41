/*
 * Offers the games and hands out their files. A download takes two steps: a signed-in launcher
 * asks for an address, which is signed for one file and a limited time, and the file route then
 * checks that signature instead of an account. Both steps look files up through the same
 * `packages`, and both sign with a key that is created with the service, so addresses stop working
 * after a restart. The trending list is separate and adds the recorded streams to fixed numbers.
 */
import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto';
import { GAMES, GAMES_BY_ID } from '../../../src/shared/games/games.ts';
import type { LocalServicesContext, ServiceFeature } from '../serviceContext.ts';
import type { ApiRequest, Reply } from '../http/route.ts';
import { createGamePackages } from './gamePackages.ts';

const URL_LIFETIME_MS = 5 * 60_000;
/**
 * A sliding window of seven days back from now, not a calendar week.
 */
const WEEK_MS = 7 * 86_400_000;

/** This week's streams of simulated streamers. */
const OTHER_STREAMS: [gameId: string, streams: number, streamers: number][] = [
  ['kite-loop', 412, 117],
  ['ollies-stack', 388, 104],
  ['quiet-corridors', 301, 88],
  ['pixie-climb', 264, 61],
  ['brick-fiesta', 197, 54],
  ['trivia-comet', 143, 49],
  ['spiral-plunge-versus', 120, 33],
  ['wobble-wagon', 96, 31],
  ['bubble-tub', 74, 22],
  ['crayon-bounce', 58, 19],
];

/** Returns the list of games, the addresses of their downloads, and the most played games. */
export function createGameDownloadService({
  requireAccount,
  streams,
  now,
  packagesDir,
  buildGamePackage,
}: LocalServicesContext) {
  const packages = createGamePackages(packagesDir, buildGamePackage);
  /** The key that signs download addresses. */
  const downloadSecret = randomBytes(32).toString('hex');
  // Covers the name and the expiry, so changing either one invalidates the address. The line break
  // keeps the two apart: without it, `a1` with `2` would sign the same text as `a` with `12`.
  const createSignature = (file: string, expires: string) =>
    createHmac('sha256', downloadSecret).update(`${file}\n${expires}`).digest('hex');

  const download = async (request: ApiRequest): Promise<Reply> => {
    const file = request.params.file ?? '';
    const expires = request.query.get('expires') ?? '';
    const givenSignature = Buffer.from(request.query.get('signature') ?? '');
    const expectedSignature = Buffer.from(createSignature(file, expires));
    // The lengths are compared first because `timingSafeEqual` throws if they differ. A missing
    // signature is empty and fails there too. The expiry is text from the address, and counts only
    // once the signature has matched.
    if (
      givenSignature.length !== expectedSignature.length ||
      !timingSafeEqual(givenSignature, expectedSignature) ||
      Number(expires) < now()
    ) {
      return { status: 403, json: { error: 'This address has expired' } };
    }
    const gamePackage = await packages.read(file);
    if (!gamePackage) return { status: 404, json: { error: 'No such file' } };
    // A file from the packages folder is passed on by its path, a built one as bytes.
    return gamePackage.path ? { file: gamePackage.path } : { bytes: gamePackage.bytes ?? new Uint8Array() };
  };

  return {
    siteRoutes: {
      'GET /api/games/list': requireAccount(() => ({
        json: {
          games: GAMES.filter(({ retired }) => !retired).map(({ id, title, releaseDate, quiet }) => ({
            id,
            title,
            ...(releaseDate && { releasedAt: releaseDate }),
            ...(quiet && { quiet }),
          })),
        },
      })),

      'GET /api/games/download-url': requireAccount(async (request) => {
        const file = request.query.get('file') ?? '';
        // Makes a missing file fail here, not during the download. For a game that has to be
        // built, this already calls the builder, and the download calls it again.
        if (!(await packages.read(file)))
          return { status: 404, json: { error: `There is no ${file || 'file'}` } };
        const expires = String(now() + URL_LIFETIME_MS);
        const downloadUrl = new URL(`http://${request.headers.host}/files/${encodeURIComponent(file)}`);
        downloadUrl.searchParams.set('expires', expires);
        downloadUrl.searchParams.set('signature', createSignature(file, expires));
        return { json: { url: downloadUrl.href } };
      }),

      'GET /api/games/trending': () => {
        const countsByGame = new Map(
          OTHER_STREAMS.map(([id, count, streamers]) => [id, { streams: count, streamers }]),
        );
        // Adds recorded streams to the fixed ones: 3 streams by 1 streamer raise `kite-loop` from
        // 412 and 117 to 415 and 118. A game that isn't in the fixed list starts at zero.
        for (const [gameId, ownCounts] of streams.countGamesSince(now() - WEEK_MS)) {
          const otherCounts = countsByGame.get(gameId) ?? { streams: 0, streamers: 0 };
          countsByGame.set(gameId, {
            streams: otherCounts.streams + ownCounts.streams,
            streamers: otherCounts.streamers + ownCounts.streamers,
          });
        }
        // Unknown games are removed before ranks are given, so the ranks run from 1 without gaps.
        return {
          json: {
            games: [...countsByGame]
              .filter(([id]) => GAMES_BY_ID.has(id))
              .toSorted(([, a], [, b]) => b.streams - a.streams)
              .map(([id, counts], index) => ({ id, rank: index + 1, ...counts })),
          },
        };
      },

      /**
       * Does nothing: the launcher's reports are already in the request log, where tests read them with
       * `listRequests`.
       */
      'POST /api/games/web-events': requireAccount(() => ({ json: { ok: true } })),
    },
    realtimeRoutes: { 'GET /files/:file': download },
  } satisfies ServiceFeature;
}

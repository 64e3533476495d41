/*
 * Lists the games that aren't retired, signs addresses for their packages, serves those packages
 * and ranks games by streams. The address route and the file route depend on each other: they must
 * build the signature from the same file name and the same expiry text, with the secret that this
 * call of `gameStore` created. Nothing is saved here, so a new start makes earlier addresses
 * invalid.
 */
import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto';
import { GAMES, GAMES_BY_ID } from '../../../src/shared/games/games.ts';
import type { Ground, Subject } from '../ground.ts';
import type { Call, Reply } from '../http/route.ts';
import { createGamePackages } from './gamePackages.ts';

/**
 * 300,000 ms, added to the current time when an address is made.
 */
const SIGNED_FOR_MS = 5 * 60_000;
const WEEK_MS = 7 * 86_400_000;

/** The rest of the streamers, who play in this world as well: streams and streamers of the week. */
const ELSEWHERE: [gameId: string, streams: number, streamers: number][] = [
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

/** The store's games, their packages and which of them are played most. */
export function gameStore({ signedIn, streams, now, packagesDir, buildGamePackage }: Ground) {
  const packages = createGamePackages(packagesDir, buildGamePackage);
  /** Signs the addresses of downloads. */
  const secret = randomBytes(32).toString('hex');
  // Returns 64 hex characters whatever the input, which is the length that `download` expects of a
  // given signature.
  const signature = (file: string, expires: string) =>
    createHmac('sha256', secret).update(`${file}\n${expires}`).digest('hex');

  const download = async (call: Call): Promise<Reply> => {
    const file = call.params.file ?? '';
    const expires = call.query.get('expires') ?? '';
    const given = Buffer.from(call.query.get('signature') ?? '');
    const wanted = Buffer.from(signature(file, expires));
    // The order matters: `timingSafeEqual` accepts only buffers of equal length, so the length
    // check has to guard it. An address still works in the exact millisecond of its expiry.
    if (given.length !== wanted.length || !timingSafeEqual(given, wanted) || Number(expires) < now()) {
      return { status: 403, json: { error: 'This address has expired' } };
    }
    // The package is looked up again, because it may have gone since the address was signed.
    const found = await packages.read(file);
    if (!found) return { status: 404, json: { error: 'No such file' } };
    return found.path ? { file: found.path } : { bytes: found.bytes ?? new Uint8Array() };
  };

  return {
    site: {
      'GET /api/games/list': signedIn(() => ({
        json: {
          games: GAMES.filter(({ retired }) => !retired).map(({ id, title, releaseDate, quiet }) => ({
            id,
            title,
            ...(releaseDate && { releasedAt: releaseDate }),
            ...(quiet && { quiet }),
          })),
        },
      })),

      'GET /api/games/download-url': signedIn(async (call) => {
        const file = call.query.get('file') ?? '';
        if (!(await packages.read(file)))
          return { status: 404, json: { error: `There is no ${file || 'file'}` } };
        // Turned into text once, so that the signed value and the one in the address are
        // identical.
        const expires = String(now() + SIGNED_FOR_MS);
        // Uses the host that the launcher called, so the address works under whatever name or port
        // reached this service. The file name is encoded to stay a single path segment.
        const address = new URL(`http://${call.headers.host}/files/${encodeURIComponent(file)}`);
        address.searchParams.set('expires', expires);
        address.searchParams.set('signature', signature(file, expires));
        return { json: { url: address.href } };
      }),

      'GET /api/games/trending': () => {
        // Starts from the fixed numbers, so the ranking has entries even before anyone has
        // streamed.
        const played = new Map(
          ELSEWHERE.map(([id, count, streamers]) => [id, { streams: count, streamers }]),
        );
        for (const [gameId, own] of streams.playedSince(now() - WEEK_MS)) {
          // With no fixed entry, a game counts only its own streams: 2 streams by 1 streamer stay
          // 2 and 1.
          const others = played.get(gameId) ?? { streams: 0, streamers: 0 };
          played.set(gameId, {
            streams: others.streams + own.streams,
            streamers: others.streamers + own.streamers,
          });
        }
        // Sorted by streams alone; the number of streamers doesn't break ties. Games with equal
        // streams keep the order of the map but still get different ranks.
        return {
          json: {
            games: [...played]
              .filter(([id]) => GAMES_BY_ID.has(id))
              .toSorted(([, a], [, b]) => b.streams - a.streams)
              .map(([id, counts], index) => ({ id, rank: index + 1, ...counts })),
          },
        };
      },

      /** Read from the journal by whoever wants to know. */
      'POST /api/games/web-events': signedIn(() => ({ json: { ok: true } })),
    },
    realtime: { 'GET /files/:file': download },
  } satisfies Subject;
}

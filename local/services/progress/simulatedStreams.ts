import { createSeededRandom } from '../../room/random.ts';

/** Simulated streamers. They appear in the league and among the rooms. */
export const SIMULATED_STREAMERS: readonly string[] = [
  'mira_plays',
  'benny.live',
  'sofia.streams',
  'leo_lol',
  'aylin.k',
  'tomasz_tv',
  'lucia.vega',
  'jonas_spielt',
  'yuki.games',
  'nadia.live',
  'pedro.joga',
  'emma_ontour',
  'kofi.plays',
  'hugo.enlive',
  'petra_zockt',
  'marco.gioca',
  'ines.luz',
  'dmitri_live',
  'selin.oynuyor',
  'noah.afterdark',
  'ruby_rounds',
  'bas.speelt',
  'clara.joue',
  'oskar_on',
];

const MINUTE_MS = 60_000;
/** Their streams begin between these hours. */
const FIRST_HOUR = 10;
const LAST_HOUR = 21;

export interface SimulatedStream {
  handle: string;
  /** When the stream begins, in ms. */
  startedAt: number;
  minutes: number;
}

/**
 * Returns the simulated streams of a day. The same day and tier always return the same streams. In higher
 * tiers the streamers are live longer.
 */
export function simulateStreams(dayStart: number, leagueTier: number): SimulatedStream[] {
  return SIMULATED_STREAMERS.flatMap((handle, index) => {
    // How often this streamer goes live: the same on all days.
    const liveFrequency = createSeededRandom(index * 97 + leagueTier).next();
    const random = createSeededRandom(Math.floor(dayStart / MINUTE_MS) + index * 7_919 + leagueTier);
    if (random.next() > 0.15 + liveFrequency * 0.6 + leagueTier * 0.08) return [];
    const hour = random.integer(FIRST_HOUR, LAST_HOUR);
    const minutes = Math.round((25 + random.next() * 110) * (0.6 + liveFrequency * 0.5) + leagueTier * 12);
    return [{ handle, startedAt: dayStart + hour * 60 * MINUTE_MS, minutes }];
  });
}

import { seededRandom } from '../../room/random.ts';

/** Streamers who play in this world as well, and go live whatever happens here. */
export const RIVALS: readonly string[] = [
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
/** Their day on which they go live, in hours. */
const FIRST_HOUR = 10;
const LAST_HOUR = 21;

export interface RivalDay {
  handle: string;
  /** When their stream of that day begins, in ms, and how long it lasts. */
  startedAt: number;
  minutes: number;
}

/** Who streams when on one day of a league's week: the same each time one asks. In a higher league they stream more. */
export function rivalDays(dayStart: number, tier: number): RivalDay[] {
  return RIVALS.flatMap((handle, index) => {
    // Each streamer has a pace of their own, whatever the day.
    const eagerness = seededRandom(index * 97 + tier).next();
    const chance = seededRandom(Math.floor(dayStart / MINUTE_MS) + index * 7_919 + tier);
    if (chance.next() > 0.15 + eagerness * 0.6 + tier * 0.08) return [];
    const hour = chance.whole(FIRST_HOUR, LAST_HOUR);
    const minutes = Math.round((25 + chance.next() * 110) * (0.6 + eagerness * 0.5) + tier * 12);
    return [{ handle, startedAt: dayStart + hour * 60 * MINUTE_MS, minutes }];
  });
}

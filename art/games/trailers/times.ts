/**
 * When things happen in each trailer, in seconds. Pictures and sounds use the same times. The music has two
 * beats a second.
 */
export const vaultGrab = {
  /** The moments at which Silky throws a bundle of money. Each lands in the bag `flight` seconds later. */
  throws: [0.25, 0.75, 1.25, 1.75],
  flight: 0.3,
  crew: { bubble: 2.05, out: 2.5, scoops: [3, 3.5], gone: 4.65 },
  safe: { bubble: 4.55, lands: 5.25, leaves: 6.5 },
  bagSprings: 6.6,
  standsUp: 6.75,
};

export const giantKicker = {
  /** `stomps`: the giant's boots land. `passes`: the car drives between them. */
  stomps: [1.8, 2.95, 4.25, 7.25],
  passes: [1, 2.6, 3.5],
  /** The first kick misses the car. */
  miss: 0.62,
  boost: { bubble: 1.6, from: 2, to: 3.75 },
  kick: { bubble: 4.3, hits: 5 },
  taps: [6, 6.25],
  lands: [6.75, 7.15, 7.4],
};

export const quickSpark = {
  jump: 0.58,
  splash: 1,
  lantern: { bubble: 1.5, from: 2.2, to: 4.1 },
  /** When Zip flies over each of the five barrels. */
  levels: [2.59, 2.88, 3.15, 3.44, 3.83],
  lands: 4.45,
  rocket: { bubble: 4.3, burns: 4.5, starts: 5.35, bursts: [6, 6.2, 6.35] },
  falls: 6.9,
  lit: 7.45,
};

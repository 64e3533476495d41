/*
 * How a reel comes to its stop, worked out before it starts. Positions are symbols on the drum, times are ms from the
 * reel's own start. A reel lands on its symbol because its speed is chosen so, never by a correction at the end.
 */

export const SETTLE_MS = 340;
/** Symbols that the settling reel runs past its stop, and that it swings back before it starts */
const OVERSHOOT = 0.3;
const KICK = 0.22;
/** Speeds, symbols a ms: at full turn, and as a plain stop is reached */
const CRUISE = 0.0155;
const ARRIVAL = 0.0042;
/** Of the last reel: as its crawl begins, as it hangs over the winner, and as the winner drops */
const CRAWL = 0.0034;
const HANG = 0.0009;
const DROP = 0.00008;
/** The last stretch, which the winner falls, symbols */
const DROP_LENGTH = 0.42;

interface Segment {
  from: number;
  to: number;
  /** The position when it ends */
  end: number;
  at(ms: number): number;
}

export interface Stop {
  /** When the reel stops; it settles for `SETTLE_MS` more */
  ms: number;
  /** The symbol on the payline then */
  on: number;
  segments: readonly Segment[];
  /** Of a reel that keeps everybody waiting: when it begins to slow down, and to crawl */
  hotAt?: number;
  crawlAt?: number;
  /** From when the whirr of the reels fades */
  fadeAt: number;
}

export interface StopOptions {
  /** The symbol on the payline now */
  from: number;
  ms: number;
  /** How long the reel crawls before it stops; 0 for a plain stop */
  wait: number;
  /** Of the slowest steps: a short spin has short ones */
  pace: number;
  /** The viewer asked for less motion */
  isCalm: boolean;
}

/** Even acceleration from one speed to another. */
const ramp = (start: number, from: number, to: number, speed: number, endSpeed: number): Segment => {
  const length = Math.max(0, to - from);
  const acceleration = (endSpeed - speed) / Math.max(1, length);
  return {
    from,
    to: Math.max(from, to),
    end: start + ((speed + endSpeed) / 2) * length,
    at: (ms) => start + speed * (ms - from) + (acceleration * (ms - from) ** 2) / 2,
  };
};

/** Ramps one after another: each is its end and the speed then. */
const ramps = (start: number, from: number, steps: readonly (readonly [to: number, speed: number])[]) => {
  const segments: Segment[] = [];
  let speed = 0;
  for (const [to, endSpeed] of steps) {
    const last = segments.at(-1);
    segments.push(ramp(last?.end ?? start, last?.to ?? from, to, speed, endSpeed));
    speed = endSpeed;
  }
  return segments;
};

const settling = (on: number, from: number): Segment => ({
  from,
  to: from + SETTLE_MS,
  end: on,
  at(ms) {
    const share = (ms - from) / SETTLE_MS;
    return on + OVERSHOOT * Math.exp(-4.6 * share) * Math.sin(2.1 * Math.PI * share);
  },
});

export const planStop = ({ from, ms, wait, pace, isCalm }: StopOptions): Stop => {
  const kickMs = isCalm ? 0 : Math.min(150, 0.11 * ms);
  const startMs = Math.min(260, 0.17 * ms);
  const kick: Segment = {
    from: 0,
    to: kickMs,
    end: from,
    at: (t) => from - KICK * Math.sin((Math.PI * t) / kickMs),
  };
  const before = kickMs > 0 ? [kick] : [];
  const turning = kickMs + startMs;

  if (wait === 0) {
    const slowMs = Math.min(560, 0.36 * ms);
    const unit = startMs / 2 + Math.max(0, ms - turning - slowMs) + slowMs / 2;
    const arrival = (ARRIVAL * slowMs) / 2;
    const symbols = Math.max(5, Math.round(CRUISE * unit + arrival));
    const speed = (symbols - arrival) / unit;
    const on = from + symbols;
    const way = ramps(from, kickMs, [
      [turning, speed],
      [ms - slowMs, speed],
      [ms, ARRIVAL],
    ]);
    return { ms, on, segments: [...before, ...way, settling(on, ms)], fadeAt: ms };
  }

  // Backwards from the stop: the winner drops, hangs just above the payline, and crawls there.
  const dropMs = 200 * pace;
  const hangMs = 300 * pace;
  const slowMs = Math.min(460, 0.2 * ms) * pace;
  const hangSpeed = HANG / pace;
  const dropAt = ms - dropMs;
  const hangAt = dropAt - hangMs;
  const crawlMs = Math.min(wait, Math.max(120, hangAt - slowMs - turning - 40));
  const crawlAt = hangAt - crawlMs;
  const hotAt = crawlAt - slowMs;
  const unit = startMs / 2 + Math.max(0, hotAt - turning) + slowMs / 2;
  const rest =
    (CRAWL * slowMs) / 2 +
    ((CRAWL + hangSpeed) / 2) * crawlMs +
    ((hangSpeed + DROP) / 2) * hangMs +
    DROP_LENGTH;
  const symbols = Math.max(6, Math.round(CRUISE * unit + rest));
  const speed = (symbols - rest) / unit;
  const on = from + symbols;
  const way = ramps(from, kickMs, [
    [turning, speed],
    [hotAt, speed],
    [crawlAt, CRAWL],
    [hangAt, hangSpeed],
    [dropAt, DROP],
    [ms, (2 * DROP_LENGTH) / dropMs - DROP],
  ]);
  return {
    ms,
    on,
    segments: [...before, ...way, settling(on, ms)],
    hotAt,
    crawlAt,
    fadeAt: hotAt + 0.6 * slowMs,
  };
};

export const positionAt = ({ segments, on }: Stop, ms: number): number => {
  const segment = segments.find(({ to }) => to > ms);
  return segment ? segment.at(Math.max(segment.from, ms)) : on;
};

/** Of the whole machine, drawn for one pull: when each reel stops, in ms from the launch */
export interface Timing {
  stops: readonly [number, number, number];
  /** How long the last reel crawls */
  wait: number;
  pace: number;
}

/** By rarity step: the rarer the prize, the longer everybody holds their breath */
const WAITS = [520, 660, 820, 980] as const;
const JACKPOT_WAIT = 1350;

export const timingOf = (
  spinMs: number,
  prize: { step: number; isJackpot: boolean },
  chance: () => number,
  isCalm: boolean,
): Timing => {
  const pace = Math.min(1.6, Math.max(0.5, spinMs / 2600));
  const base = prize.isJackpot ? JACKPOT_WAIT : (WAITS[prize.step] ?? WAITS[3]);
  const wait = isCalm ? 0 : Math.round(pace * base);
  const ms = isCalm ? Math.round(0.6 * spinMs) : spinMs;
  return { stops: [ms * (0.48 + 0.04 * chance()), ms * (0.71 + 0.03 * chance()), ms + wait], wait, pace };
};

/*
 * Holds the animals of the tank and moves them. A gift enters through `take`, which looks up the
 * viewer's animal and lets it grow or wiggle, or makes room and lets a new one join. `swim` then
 * advances the shared clock and moves each animal according to its state: it falls, cruises
 * between targets, or heads out through the glass. The list holds everybody still visible, while
 * the map by key holds only those that are not leaving.
 */
import type { Gain } from './ledger.ts';
import { type Species, speciesOf } from './species.ts';
import { type Area, INNER, WIDTH, clamp, swimArea } from './tank.ts';

/** The one animal of a viewer. Times are those of the loop's clock, in s, but `born`. */
export interface Creature {
  /**
   * Unique among those that stay. One that is leaving can share its key with its successor.
   */
  key: string;
  name: string;
  species: Species;
  tier: number;
  test: boolean;
  x: number;
  /**
   * Grows downwards, so a positive `vy` sinks.
   */
  y: number;
  vx: number;
  vy: number;
  /** 1 looks to the right. A turn goes from one facing to the other; its progress ends at 1, as that of all moves */
  dir: number;
  flipP: number;
  flipFrom: number;
  flipTo: number;
  /** What tells two of a kind apart: speed, rhythm, and the depth that it likes */
  spd: number;
  ph: number;
  home: number;
  /**
   * A drop becomes a swimmer. Either of them can start to leave, and `swim` never turns that back.
   */
  state: 'drop' | 'swim' | 'leave';
  alpha: number;
  /** The older goes first; counts up */
  born: number;
  leaveT: number;
  /** Test visitors only */
  leaveAt: number;
  /**
   * Progress of the growth from 0 to 1; at 1 none is running. `growFrom` is the old width as a
   * share of the new one.
   */
  evoP: number;
  growFrom: number;
  wigP: number;
  splashed: boolean;
  tx: number;
  ty: number;
  /**
   * The clock time after which a new target is chosen, even if the old one was not reached.
   */
  retarget: number;
}

export interface SchoolOptions {
  /** Real viewers in the tank at once */
  max: number;
  hasNames: boolean;
  surfaceAt: (x: number) => number;
  /** One falls into the water */
  splash: (x: number, width: number) => void;
  /** Less motion */
  isCalm?: boolean;
  chance?: () => number;
}

const VISIT_SECONDS = 12;
const LEAVE_SECONDS = 5;
const MIDDLE = WIDTH / 2;

/** Everybody in the tank: how they come, grow, swim and go. */
export const school = ({
  max,
  hasNames,
  surfaceAt,
  splash,
  isCalm = false,
  chance = Math.random,
}: SchoolOptions) => {
  // Also the drawing order, so the list is sorted again at each step.
  let creatures: Creature[] = [];
  const byKey = new Map<string, Creature>();
  let now = 0;
  let births = 0;
  const between = (low: number, high: number): number => low + (high - low) * chance();
  // Depends on the species, so it has to be asked again after an animal grows.
  const areaOf = ({ species }: Creature): Area => swimArea(species, hasNames);

  /** Somewhere with room, at a depth that it likes */
  const pickTarget = (c: Creature, far = false): void => {
    const { left, right, top, bottom } = areaOf(c);
    const span = right - left;
    // The shortest sideways trip: in a span of 600 it is 198, or 300 with `far`. From 667 upwards
    // the normal one stays at 220.
    const least = far ? 0.5 * span : Math.min(0.33 * span, 220);
    let best = -1;
    for (let i = 0; i < 3; i++) {
      let x = between(left, right);
      // Gives up after six more draws, because from the middle of the tank a far enough place may
      // not exist.
      for (let again = 0; again < 6 && Math.abs(x - c.x) < least; again++) x = between(left, right);
      const [from, to] = c.species.band;
      // Stays near the animal's own depth within the band of its species. A band from 0.2 to 0.6
      // and a home of 0.5 give a depth between 0.332 and 0.468.
      const depth = from + (to - from) * clamp(c.home + (chance() - 0.5) * 0.34, 0, 1);
      const y = clamp(top + (bottom - top) * depth, top, bottom);
      let room = Infinity;
      for (const other of creatures) {
        if (other === c || other.state === 'leave') continue;
        // Squared distances are enough for comparing. Height counts 1.5 times, and with no
        // neighbors the room stays infinite, so the first place wins.
        room = Math.min(room, (other.x - x) ** 2 + (1.5 * (other.y - y)) ** 2);
      }
      if (room <= best) continue;
      best = room;
      c.tx = x;
      c.ty = y;
    }
    // The expected travel time, so the target is not dropped halfway: 300 at a speed of 50 takes
    // about 7 s, plus a pause of 1 to 4 s. The lower limit of 10 keeps very slow animals from
    // waiting too long.
    const trip = Math.abs(c.tx - c.x) / Math.max(10, c.species.speed * c.spd * 0.85);
    c.retarget = now + trip + between(1, 4);
  };

  // Neither looks for an animal with the same key nor makes room; `take` does both before it calls
  // this.
  const join = ({ key, name, tier, test }: Omit<Gain, 'coins'>): Creature => {
    const species = speciesOf(tier);
    const dir = chance() < 0.5 ? -1 : 1;
    const creature: Creature = {
      key,
      name,
      species,
      tier,
      test,
      x: between(INNER.left + 70, INNER.right - 70),
      y: 30 - 0.4 * species.h - between(0, 20),
      vx: chance() < 0.5 ? -10 : 10,
      vy: between(90, 150),
      dir,
      flipP: 1,
      flipFrom: dir,
      flipTo: dir,
      spd: between(0.85, 1.15),
      ph: between(0, 6.28),
      home: chance(),
      state: 'drop',
      alpha: 1,
      born: ++births,
      leaveT: 0,
      leaveAt: test ? now + VISIT_SECONDS : 0,
      evoP: 1,
      growFrom: 1,
      wigP: 1,
      splashed: false,
      tx: 0,
      ty: 0,
      retarget: 0,
    };
    // An animal with `octo` always faces the same way, so the random direction is replaced.
    if (species.octo) creature.dir = creature.flipFrom = creature.flipTo = 1;
    pickTarget(creature);
    byKey.set(key, creature);
    creatures.push(creature);
    return creature;
  };

  /** Out through the nearer glass; its viewer gets a new one with the next gift. */
  const leave = (c: Creature): void => {
    c.state = 'leave';
    if (byKey.get(c.key) === c) byKey.delete(c.key);
    // The target lies farther out than the border in `isGone`, so the animal is removed before it
    // could arrive and slow down.
    c.tx = c.x > MIDDLE ? INNER.right + 60 + c.species.w : INNER.left - 60 - c.species.w;
    c.ty = c.y - 10;
    c.leaveT = now;
  };

  /** The smallest makes room, the oldest of its kind. */
  const evict = (): void => {
    // Test visitors are not counted and can't be chosen.
    const real = creatures.filter(({ state, test }) => state !== 'leave' && !test);
    // Runs before the newcomer joins, so a full tank loses one first. `max` must be at least 1,
    // because `reduce` fails on an empty list.
    if (real.length < max) return;
    // Of tiers 3, 0, 0 and 7, the older of the two zeros goes.
    leave(real.reduce((a, b) => (b.tier < a.tier || (b.tier === a.tier && b.born < a.born) ? b : a)));
    // In a rush those on their way out would soon be a hundred times those who stay.
    const leaving = creatures.filter(({ state }) => state === 'leave');
    // Beyond `max` leaving animals, the one that has been leaving longest disappears without
    // finishing its fade.
    if (leaving.length <= max) return;
    const first = leaving.reduce((a, b) => (b.leaveT < a.leaveT ? b : a));
    creatures = creatures.filter((c) => c !== first);
  };

  const grow = (c: Creature, tier: number): void => {
    const species = speciesOf(tier);
    // The ratio is worked out before the new species is assigned: from a width of 80 to 100 it is
    // 0.8, so the picture can start at the old size.
    Object.assign(c, { tier, species, growFrom: c.species.w / species.w, evoP: 0 });
    if (species.octo) Object.assign(c, { dir: 1, flipFrom: 1, flipTo: 1, flipP: 1 });
    // The larger body has a smaller area to swim in, so the position and the target may no longer
    // fit.
    const { left, right, top, bottom } = areaOf(c);
    c.x = clamp(c.x, left, right);
    // One that still falls goes on falling.
    if (c.state === 'swim') c.y = clamp(c.y, top, bottom);
    pickTarget(c);
  };

  const fall = (c: Creature, dt: number): void => {
    const { bottom } = areaOf(c);
    // In the air the speed grows by 1500 a second until the animal meets the surface at its own x.
    if (!c.splashed && c.y < surfaceAt(c.x)) c.vy += 1500 * dt;
    else if (!c.splashed) {
      // Set before anything else, so each fall reports a single splash.
      c.splashed = true;
      c.vy = Math.min(420, c.vy);
      splash(c.x, c.species.w);
    } else {
      // Water slows the fall and lifts a little. The exponential makes the drag independent of the
      // frame rate: at 60 steps a second, 420 becomes about 395 after one step.
      c.vy = c.vy * Math.exp(-3.6 * dt) - 40 * dt;
      if (c.vy < 50) {
        c.state = 'swim';
        c.vx = c.dir * c.species.speed * 0.6;
      }
    }
    c.y += c.vy * dt;
    // A fast or deep fall can reach the bottom before it has slowed down; it ends there.
    if (c.y <= bottom) return;
    c.y = bottom;
    c.vy = 0;
    c.state = 'swim';
  };

  const cruise = (c: Creature, dt: number): void => {
    const isLeaving = c.state === 'leave';
    // One that is leaving keeps its target outside the glass.
    if (!isLeaving && (now > c.retarget || Math.abs(c.tx - c.x) + Math.abs(c.ty - c.y) < 24)) pickTarget(c);
    const top = c.species.speed * c.spd * (isCalm ? 0.6 : 1) * (isLeaving ? 2.4 : 1);
    const [dx, dy] = [c.tx - c.x, c.ty - c.y];
    // Avoids a division by zero when the animal is exactly on its target.
    const distance = Math.hypot(dx, dy) || 1;
    // Already divided by the distance, so multiplying by `dx` and `dy` gives the wanted velocity.
    // A swimmer slows down in the last 60: at 30 it has half its speed, and it never goes below
    // 0.45.
    const speed = (top * (isLeaving ? 1 : clamp(distance / 60, 0.45, 1))) / distance;
    // The share of the difference in speed that this step makes up. It is at most 1, so a long
    // step can't overshoot.
    const gain = Math.min(1, (isLeaving ? 3.2 : c.species.octo ? 0.8 : 1.3) * dt);
    c.vx += (dx * speed - c.vx) * gain;
    c.vy += (dy * speed * 0.7 - c.vy) * gain;
  };

  const keepApart = (c: Creature, dt: number): void => {
    for (const other of creatures) {
      if (other === c || other.state !== 'swim') continue;
      const ex = c.x - other.x;
      const ey = 1.6 * (c.y - other.y);
      // Widths of 100 and 60 give a reach of 67.2.
      const reach = 0.42 * (c.species.w + other.species.w);
      const squared = ex * ex + ey * ey;
      // Two animals on almost the same spot have no clear direction to part in, and dividing by
      // their distance would give a huge push.
      if (squared >= reach * reach || squared <= 0.01) continue;
      const distance = Math.sqrt(squared);
      // Strongest when close, and zero at the reach: at half the reach the speed changes by 37.5 a
      // second. Dividing by the distance turns `ex` and `ey` into a direction.
      const push = (((reach - distance) / reach) * 75 * dt) / distance;
      c.vx += ex * push;
      c.vy += ey * push * 0.6;
    }
  };

  const stayInside = (c: Creature): void => {
    const { left, right, top, bottom } = areaOf(c);
    if (c.x < left || c.x > right) {
      const wall = c.x < left ? left : right;
      c.x = wall;
      // Always points away from the wall, whatever the sign was: -40 at the left wall becomes 20.
      c.vx = Math.abs(c.vx) * (wall === left ? 0.5 : -0.5);
      // A target beside this wall would send the animal straight back into it.
      if (Math.abs(c.tx - wall) < 20) pickTarget(c, true);
    }
    if (c.y < top || c.y > bottom) {
      const isHigh = c.y < top;
      c.y = isHigh ? top : bottom;
      c.vy = Math.abs(c.vy) * (isHigh ? 0.3 : -0.3);
    }
  };

  const look = (c: Creature): void => {
    // A turn starts only when the last one is done and the animal moves backwards faster than 9,
    // so small pushes don't make it flicker.
    if (c.species.octo || c.flipP < 1 || c.vx * c.dir >= -9) return;
    // `dir` changes at once, while the visible turn follows through `flipP`. The values are read
    // before any is assigned, so `flipFrom` gets the old direction.
    Object.assign(c, { flipFrom: c.dir, flipTo: -c.dir, dir: -c.dir, flipP: 0 });
  };

  const isGone = (c: Creature): boolean =>
    c.state === 'leave' &&
    (c.alpha <= 0 || c.x < INNER.left - 0.7 * c.species.w || c.x > INNER.right + 0.7 * c.species.w);

  return {
    /** In the order in which they are drawn: the small in front of the large */
    all: (): readonly Creature[] => creatures,
    // False as soon as an animal starts to leave, even while it can still be seen.
    has: (key: string): boolean => byKey.has(key),
    isEmpty: (): boolean => creatures.every(({ state }) => state === 'leave'),
    now: (): number => now,
    join,
    /** Swims here already, instead of falling in */
    place(c: Creature, { x, y, dir }: Pick<Creature, 'x' | 'y' | 'dir'>, seconds: number): void {
      const { left, right, top, bottom } = areaOf(c);
      const facing = c.species.octo ? 1 : dir;
      const middle = clamp(y, top, bottom);
      // The target lies 90 ahead at the same depth, so the animal first swims straight on. It
      // picks another when it gets there or when the given seconds are over.
      Object.assign(c, {
        state: 'swim',
        splashed: true,
        x: clamp(x, left, right),
        y: middle,
        dir: facing,
        flipFrom: facing,
        flipTo: facing,
        vx: facing * c.species.speed * 0.4,
        vy: 0,
        tx: clamp(x + 90 * facing, left, right),
        ty: middle,
        retarget: now + seconds,
      });
    },
    /** The viewers' animals, the oldest first: for a tank of another page, in which only the largest find room */
    tell: (): readonly Creature[] =>
      creatures.filter(({ state, test }) => state !== 'leave' && !test).sort((a, b) => a.born - b.born),
    largest(told: readonly Creature[]): readonly Creature[] {
      // With equal tiers the younger stay, as in `evict`. The result keeps the order of `told`, so
      // adding them one by one keeps their order of age.
      const stay = new Set([...told].sort((a, b) => b.tier - a.tier || b.born - a.born).slice(0, max));
      return told.filter((c) => stay.has(c));
    },
    /** A gift lets a viewer's animal come, grow or wiggle */
    take(gain: Omit<Gain, 'coins'>): { creature: Creature; has: 'joined' | 'grown' | 'wiggled' } {
      const creature = byKey.get(gain.key);
      if (!creature) {
        // A test visitor joins a full tank without sending anybody away.
        if (!gain.test) evict();
        return { creature: join(gain), has: 'joined' };
      }
      if (gain.test) creature.leaveAt = now + VISIT_SECONDS;
      // The tier never goes down; a gift with the same or a lower one gives a wiggle.
      if (gain.tier > creature.tier) {
        grow(creature, gain.tier);
        return { creature, has: 'grown' };
      }
      creature.wigP = 0;
      return { creature, has: 'wiggled' };
    },
    /** A big wave takes everybody along. */
    shove(dir: number) {
      for (const c of creatures) {
        // Those that fall or leave keep their course.
        if (c.state !== 'swim') continue;
        c.vx += dir * between(90, 150);
        c.vy -= between(30, 70);
      }
    },
    swim(dt: number) {
      // The clock moves first, so all checks in this step use the same new time.
      now += dt;
      for (const c of creatures) {
        c.evoP = Math.min(1, c.evoP + dt / 0.6);
        c.wigP = Math.min(1, c.wigP + dt / 0.5);
        if (c.flipP < 1) c.flipP = Math.min(1, c.flipP + dt / (isCalm ? 0.12 : 0.34));
        if (c.flipP === 1) c.flipFrom = c.flipTo;
        // Comes before the movement, so one that is still falling stops falling and heads out in
        // this same step.
        if (c.test && c.state !== 'leave' && now > c.leaveAt) leave(c);
        if (c.state === 'drop') fall(c, dt);
        else {
          cruise(c, dt);
          // Pushes change the speed before the position moves, and `stayInside` comes last, so no
          // push can leave a swimmer outside its area.
          if (c.state === 'swim') keepApart(c, dt);
          c.x += c.vx * dt;
          c.y += c.vy * dt;
          if (c.state === 'swim') stayInside(c);
          else c.alpha = Math.max(0, 1 - (now - c.leaveT) / LEAVE_SECONDS);
        }
        look(c);
      }
      // Removal waits until the loop is over, as the loop walks through this same list.
      if (creatures.some(isGone)) creatures = creatures.filter((c) => !isGone(c));
      // Growth and newcomers change the order. Age decides between equal widths, so two of a kind
      // never swap places from frame to frame.
      creatures.sort((a, b) => b.species.w - a.species.w || a.born - b.born);
    },
  };
};
export type School = ReturnType<typeof school>;

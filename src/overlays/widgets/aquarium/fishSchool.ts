import type { CoinContribution } from './coinTotals.ts';
import { type Species, getSpecies } from './species.ts';
import { type SwimArea, TANK_INSIDE, DESIGN_WIDTH, clamp, swimArea } from './tank.ts';

/** The progress of a movement, from 0 to 1. It stays 1 when the movement has ended. */
type Progress = number;
/** 1 is right, -1 is left. */
type Direction = number;
/** In s of the animation's own clock. */
type Time = number;

/**
 * A creature in the tank. It belongs to a viewer, or to a test gift. When the widget's page is reloaded,
 * perhaps in a newer version, it gets these objects. So never rename their fields.
 */
export interface Creature {
  /** Identifies the viewer. */
  key: string;
  /** The viewer's name. */
  name: string;
  species: Species;
  tier: number;
  test: boolean;
  /** `drop`: the creature is still falling into the tank. */
  state: 'drop' | 'swim' | 'leave';
  x: number;
  y: number;
  /** The speed, in design pixels per second. */
  vx: number;
  vy: number;
  /** Where the creature looks. */
  dir: Direction;
  /** While the creature turns round: */
  flipFrom: Direction;
  flipTo: Direction;
  flipP: Progress;
  /** The point to which the creature swims. */
  tx: number;
  ty: number;
  /** When the creature chooses another point. */
  retarget: Time;
  /** The preferred depth, from 0 to 1. */
  home: number;
  /** Multiplies the speed of the species, so that not all creatures are equally fast. */
  spd: number;
  /** The phase of small movements, so that creatures don't move in step. */
  ph: number;
  /** The opacity. */
  alpha: number;
  /** Counts up: an older creature has a lower number. */
  born: number;
  /** Whether the creature has reached the water. */
  splashed: boolean;
  /** The creature grows (evolves) into the next species. */
  evoP: Progress;
  /** The width before growing, divided by the new one. */
  growFrom: number;
  /** The creature wiggles, to thank for a gift. */
  wigP: Progress;
  /** When the creature has begun to leave. */
  leaveT: Time;
  /** When the creature of a test gift will leave; 0 for others. */
  leaveAt: Time;
}

export interface FishSchoolOptions {
  /** How many viewers may have a creature in the tank at the same time. Test gifts don't count. */
  maxCreatures: number;
  hasNames: boolean;
  surfaceAt: (x: number) => number;
  /** Called when a creature of this width falls into the water. */
  onSplash: (x: number, width: number) => void;
  isMotionReduced?: boolean;
  random?: () => number;
}

/** How long the creature of a test gift stays. */
const TEST_VISIT_SECONDS = 12;
const LEAVE_SECONDS = 5;
const MIDDLE_X = DESIGN_WIDTH / 2;

/** Creates the creatures of the tank. They fall in, swim, grow and leave. */
export const createFishSchool = ({
  maxCreatures,
  hasNames,
  surfaceAt,
  onSplash,
  isMotionReduced = false,
  random = Math.random,
}: FishSchoolOptions) => {
  let creatures: Creature[] = [];
  /** All creatures that aren't leaving, by their keys. */
  const byKey = new Map<string, Creature>();
  let now = 0;
  let bornCount = 0;
  const randomBetween = (low: number, high: number): number => low + (high - low) * random();
  const getArea = ({ species }: Creature): SwimArea => swimArea(species, hasNames);

  /**
   * Chooses where the creature swims next: a point at its preferred depth, with much room around it. If
   * `isFar` is true, the point is at least half the tank away.
   */
  const pickTarget = (creature: Creature, isFar = false): void => {
    const { left, right, top, bottom } = getArea(creature);
    const span = right - left;
    const minDistance = isFar ? 0.5 * span : Math.min(0.33 * span, 220);
    let bestDistance = -1;
    for (let i = 0; i < 3; i++) {
      let x = randomBetween(left, right);
      for (let attempt = 0; attempt < 6 && Math.abs(x - creature.x) < minDistance; attempt++)
        x = randomBetween(left, right);
      const [from, to] = creature.species.band;
      const depth = from + (to - from) * clamp(creature.home + (random() - 0.5) * 0.34, 0, 1);
      const y = clamp(top + (bottom - top) * depth, top, bottom);
      let nearestDistance = Infinity;
      for (const other of creatures) {
        if (other === creature || other.state === 'leave') continue;
        nearestDistance = Math.min(nearestDistance, (other.x - x) ** 2 + (1.5 * (other.y - y)) ** 2);
      }
      if (nearestDistance <= bestDistance) continue;
      bestDistance = nearestDistance;
      creature.tx = x;
      creature.ty = y;
    }
    const tripSeconds =
      Math.abs(creature.tx - creature.x) / Math.max(10, creature.species.speed * creature.spd * 0.85);
    creature.retarget = now + tripSeconds + randomBetween(1, 4);
  };

  const addCreature = ({ key, name, tier, test }: Omit<CoinContribution, 'coins'>): Creature => {
    const species = getSpecies(tier);
    const dir = random() < 0.5 ? -1 : 1;
    const creature: Creature = {
      key,
      name,
      species,
      tier,
      test,
      x: randomBetween(TANK_INSIDE.left + 70, TANK_INSIDE.right - 70),
      y: 30 - 0.4 * species.h - randomBetween(0, 20),
      vx: random() < 0.5 ? -10 : 10,
      vy: randomBetween(90, 150),
      dir,
      flipP: 1,
      flipFrom: dir,
      flipTo: dir,
      spd: randomBetween(0.85, 1.15),
      ph: randomBetween(0, 6.28),
      home: random(),
      state: 'drop',
      alpha: 1,
      born: ++bornCount,
      leaveT: 0,
      leaveAt: test ? now + TEST_VISIT_SECONDS : 0,
      evoP: 1,
      growFrom: 1,
      wigP: 1,
      splashed: false,
      tx: 0,
      ty: 0,
      retarget: 0,
    };
    if (species.octo) creature.dir = creature.flipFrom = creature.flipTo = 1;
    pickTarget(creature);
    byKey.set(key, creature);
    creatures.push(creature);
    return creature;
  };

  /**
   * Lets a creature swim out of the tank through the nearer side. The viewer's next gift brings a new one.
   */
  const startLeaving = (creature: Creature): void => {
    creature.state = 'leave';
    if (byKey.get(creature.key) === creature) byKey.delete(creature.key);
    creature.tx =
      creature.x > MIDDLE_X
        ? TANK_INSIDE.right + 60 + creature.species.w
        : TANK_INSIDE.left - 60 - creature.species.w;
    creature.ty = creature.y - 10;
    creature.leaveT = now;
  };

  /** If the tank is full, the smallest creature leaves. Of several small ones, the oldest leaves. */
  const makeRoom = (): void => {
    const viewerCreatures = creatures.filter(({ state, test }) => state !== 'leave' && !test);
    if (viewerCreatures.length < maxCreatures) return;
    startLeaving(
      viewerCreatures.reduce((a, b) => (b.tier < a.tier || (b.tier === a.tier && b.born < a.born) ? b : a)),
    );
    // Remove the creature that has been leaving for the longest time. Otherwise, in a rush of gifts, far more
    // creatures would be leaving than staying.
    const leaving = creatures.filter(({ state }) => state === 'leave');
    if (leaving.length <= maxCreatures) return;
    const firstToLeave = leaving.reduce((a, b) => (b.leaveT < a.leaveT ? b : a));
    creatures = creatures.filter((c) => c !== firstToLeave);
  };

  const startGrowing = (creature: Creature, tier: number): void => {
    const species = getSpecies(tier);
    Object.assign(creature, { tier, species, growFrom: creature.species.w / species.w, evoP: 0 });
    if (species.octo) Object.assign(creature, { dir: 1, flipFrom: 1, flipTo: 1, flipP: 1 });
    const { left, right, top, bottom } = getArea(creature);
    creature.x = clamp(creature.x, left, right);
    // A creature that is still falling in must not be moved up or down.
    if (creature.state === 'swim') creature.y = clamp(creature.y, top, bottom);
    pickTarget(creature);
  };

  const updateFall = (creature: Creature, seconds: number): void => {
    const { bottom } = getArea(creature);
    if (!creature.splashed && creature.y < surfaceAt(creature.x)) creature.vy += 1500 * seconds;
    else if (!creature.splashed) {
      creature.splashed = true;
      creature.vy = Math.min(420, creature.vy);
      onSplash(creature.x, creature.species.w);
    } else {
      creature.vy = creature.vy * Math.exp(-3.6 * seconds) - 40 * seconds;
      if (creature.vy < 50) {
        creature.state = 'swim';
        creature.vx = creature.dir * creature.species.speed * 0.6;
      }
    }
    creature.y += creature.vy * seconds;
    if (creature.y <= bottom) return;
    creature.y = bottom;
    creature.vy = 0;
    creature.state = 'swim';
  };

  const steer = (creature: Creature, seconds: number): void => {
    const isLeaving = creature.state === 'leave';
    if (
      !isLeaving &&
      (now > creature.retarget ||
        Math.abs(creature.tx - creature.x) + Math.abs(creature.ty - creature.y) < 24)
    )
      pickTarget(creature);
    const maxSpeed =
      creature.species.speed * creature.spd * (isMotionReduced ? 0.6 : 1) * (isLeaving ? 2.4 : 1);
    const [dx, dy] = [creature.tx - creature.x, creature.ty - creature.y];
    const distance = Math.hypot(dx, dy) || 1;
    const speed = (maxSpeed * (isLeaving ? 1 : clamp(distance / 60, 0.45, 1))) / distance;
    const turnRate = Math.min(1, (isLeaving ? 3.2 : creature.species.octo ? 0.8 : 1.3) * seconds);
    creature.vx += (dx * speed - creature.vx) * turnRate;
    creature.vy += (dy * speed * 0.7 - creature.vy) * turnRate;
  };

  const keepApart = (creature: Creature, seconds: number): void => {
    for (const other of creatures) {
      if (other === creature || other.state !== 'swim') continue;
      const distanceX = creature.x - other.x;
      const distanceY = 1.6 * (creature.y - other.y);
      const minDistance = 0.42 * (creature.species.w + other.species.w);
      const squared = distanceX * distanceX + distanceY * distanceY;
      if (squared >= minDistance * minDistance || squared <= 0.01) continue;
      const distance = Math.sqrt(squared);
      const push = (((minDistance - distance) / minDistance) * 75 * seconds) / distance;
      creature.vx += distanceX * push;
      creature.vy += distanceY * push * 0.6;
    }
  };

  const stayInside = (creature: Creature): void => {
    const { left, right, top, bottom } = getArea(creature);
    if (creature.x < left || creature.x > right) {
      const wall = creature.x < left ? left : right;
      creature.x = wall;
      creature.vx = Math.abs(creature.vx) * (wall === left ? 0.5 : -0.5);
      if (Math.abs(creature.tx - wall) < 20) pickTarget(creature, true);
    }
    if (creature.y < top || creature.y > bottom) {
      const isHigh = creature.y < top;
      creature.y = isHigh ? top : bottom;
      creature.vy = Math.abs(creature.vy) * (isHigh ? 0.3 : -0.3);
    }
  };

  const updateFacing = (creature: Creature): void => {
    if (creature.species.octo || creature.flipP < 1 || creature.vx * creature.dir >= -9) return;
    Object.assign(creature, { flipFrom: creature.dir, flipTo: -creature.dir, dir: -creature.dir, flipP: 0 });
  };

  const isGone = (creature: Creature): boolean =>
    creature.state === 'leave' &&
    (creature.alpha <= 0 ||
      creature.x < TANK_INSIDE.left - 0.7 * creature.species.w ||
      creature.x > TANK_INSIDE.right + 0.7 * creature.species.w);

  return {
    /** In the order in which they are drawn: the largest first, so that small ones are in front. */
    creatures: (): readonly Creature[] => creatures,
    has: (key: string): boolean => byKey.has(key),
    isEmpty: (): boolean => creatures.every(({ state }) => state === 'leave'),
    now: (): number => now,
    add: addCreature,
    /**
     * Puts a creature into the water without letting it fall in. It looks in the direction `dir`, and swims
     * that way for `seconds`.
     */
    placeSwimming(
      creature: Creature,
      { x, y, dir }: Pick<Creature, 'x' | 'y' | 'dir'>,
      seconds: number,
    ): void {
      const { left, right, top, bottom } = getArea(creature);
      const facing = creature.species.octo ? 1 : dir;
      const middle = clamp(y, top, bottom);
      Object.assign(creature, {
        state: 'swim',
        splashed: true,
        x: clamp(x, left, right),
        y: middle,
        dir: facing,
        flipFrom: facing,
        flipTo: facing,
        vx: facing * creature.species.speed * 0.4,
        vy: 0,
        tx: clamp(x + 90 * facing, left, right),
        ty: middle,
        retarget: now + seconds,
      });
    },
    /**
     * Returns the viewers' creatures, the oldest first. If the streamer then changes a setting, the tank of
     * the new page may hold fewer, so that page selects some with `pickLargest`.
     */
    save: (): readonly Creature[] =>
      creatures.filter(({ state, test }) => state !== 'leave' && !test).sort((a, b) => a.born - b.born),
    pickLargest(savedCreatures: readonly Creature[]): readonly Creature[] {
      const largest = new Set(
        [...savedCreatures].sort((a, b) => b.tier - a.tier || b.born - a.born).slice(0, maxCreatures),
      );
      return savedCreatures.filter((c) => largest.has(c));
    },
    /** Handles a gift. The viewer's first gift adds a creature. Further gifts let it grow or wiggle. */
    handleGift(contribution: Omit<CoinContribution, 'coins'>): {
      creature: Creature;
      change: 'joined' | 'grown' | 'wiggled';
    } {
      const creature = byKey.get(contribution.key);
      if (!creature) {
        if (!contribution.test) makeRoom();
        return { creature: addCreature(contribution), change: 'joined' };
      }
      if (contribution.test) creature.leaveAt = now + TEST_VISIT_SECONDS;
      if (contribution.tier > creature.tier) {
        startGrowing(creature, contribution.tier);
        return { creature, change: 'grown' };
      }
      creature.wigP = 0;
      return { creature, change: 'wiggled' };
    },
    /** Pushes all creatures to one side, as a big wave does. */
    pushAll(dir: Direction) {
      for (const creature of creatures) {
        if (creature.state !== 'swim') continue;
        creature.vx += dir * randomBetween(90, 150);
        creature.vy -= randomBetween(30, 70);
      }
    },
    update(seconds: number) {
      now += seconds;
      for (const creature of creatures) {
        creature.evoP = Math.min(1, creature.evoP + seconds / 0.6);
        creature.wigP = Math.min(1, creature.wigP + seconds / 0.5);
        if (creature.flipP < 1)
          creature.flipP = Math.min(1, creature.flipP + seconds / (isMotionReduced ? 0.12 : 0.34));
        if (creature.flipP === 1) creature.flipFrom = creature.flipTo;
        if (creature.test && creature.state !== 'leave' && now > creature.leaveAt) startLeaving(creature);
        if (creature.state === 'drop') updateFall(creature, seconds);
        else {
          steer(creature, seconds);
          if (creature.state === 'swim') keepApart(creature, seconds);
          creature.x += creature.vx * seconds;
          creature.y += creature.vy * seconds;
          if (creature.state === 'swim') stayInside(creature);
          else creature.alpha = Math.max(0, 1 - (now - creature.leaveT) / LEAVE_SECONDS);
        }
        updateFacing(creature);
      }
      if (creatures.some(isGone)) creatures = creatures.filter((c) => !isGone(c));
      creatures.sort((a, b) => b.species.w - a.species.w || a.born - b.born);
    },
  };
};
export type FishSchool = ReturnType<typeof createFishSchool>;

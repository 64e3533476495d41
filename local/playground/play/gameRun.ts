import type { Vec3 } from '../../../src/shared/playground/documentSchemas.ts';
import type { RuleAction, RuleCondition } from '../../../src/shared/playground/ruleSchemas.ts';
import { isViewerRule } from '../model/edits.ts';
import type { GameFile, PlacedObject, Rule } from '../model/gameFile.ts';
import { getForward, type Piece, getPieces, addVectors, getSlideOffset, toPieceSpace } from './pieces.ts';

export interface Steering {
  /** The direction to walk, from -1 to 1: `x` towards +X, `z` towards +Z. */
  x: number;
  z: number;
  /** True only in the step in which the key was pressed. */
  jump: boolean;
}

export interface Hero {
  position: Vec3;
  /** In metres a second. */
  speed: Vec3;
  /** The direction in which the hero looks, in degrees. */
  yaw: number;
  isOnGround: boolean;
  /** The factor by which the hero is larger than normal. */
  size: number;
}

/** Something that has happened in the game, and that the page must show or play. */
export type GameEvent =
  | { type: 'message'; text: string }
  | { type: 'sound'; sound: string }
  | { type: 'shake'; seconds: number }
  | { type: 'emote'; seconds: number }
  | { type: 'sky'; sky: string; seconds: number }
  | { type: 'won' | 'lost' | 'hurt' | 'collected' };

export interface SpawnedPiece extends Piece {
  /** The viewer whose gift has dropped the object. May be empty. */
  name: string;
}

/** A game that is being played. It may have many rounds: each begins with a score of 0. */
export interface GameRun {
  readonly hero: Hero;
  /** The time since the start of the game. */
  readonly seconds: number;
  readonly score: number;
  readonly level: number;
  readonly wins: number;
  /** Infinity if the game has no limit. */
  readonly lives: number;
  readonly goal: number;
  /** Null if there is no time limit. */
  readonly secondsLeft: number | null;
  readonly meters: ReadonlyMap<string, number>;
  readonly spawned: readonly SpawnedPiece[];
  /** Whether the piece is visible now. */
  isShown(piece: Piece): boolean;
  /** Continues the game by this time. */
  step(seconds: number, steering: Steering): void;
  /** Runs a rule that viewers can fire. */
  fire(ruleId: string, viewer?: string): void;
}

const GRAVITY = 26;
const STEP_HEIGHT = 0.45;
const HERO_RADIUS = 0.35;
const HERO_HEIGHT = 1.2;
const SPAWN_SECONDS = 20;
const RESCUE_SECONDS = 30;

/** Whether the hero can walk through the object. */
const isWalkThrough = ({ shape, behaviors }: PlacedObject) =>
  behaviors.ghost === true || Boolean(behaviors.collectible) || shape === 'coin';

/** An effect that ends after some time, such as a higher speed. */
interface TemporaryEffect {
  key: string;
  /** When the effect ends, in seconds since the start of the game. */
  until: number;
  /** Undoes the effect. */
  end(): void;
}

/**
 * Starts a game. It has no clock and no randomness of its own: call `step` for each frame, and pass `random`.
 * So tests can play a whole game in an instant.
 */
export function createGameRun(
  game: GameFile,
  onEvent: (event: GameEvent) => void = () => {},
  random: () => number = Math.random,
): GameRun {
  const { player, world, score: scoring } = game;
  const pieces = game.objects.filter(({ behaviors }) => !behaviors.template).flatMap(getPieces);
  const start = player.spawn ?? [0, 0, 0];
  const hero: Hero = { position: start, speed: [0, 0, 0], yaw: 0, isOnGround: false, size: 1 };

  let seconds = 0;
  let roundStartedAt = 0;
  let score = 0;
  let level = 1;
  let wins = 0;
  let lives = player.lives || Infinity;
  let checkpoint: Vec3 = start;
  let jumpsLeft = 0;
  let speedFactor = 1;
  let gravityFactor = 1;
  let frozenUntil = 0;
  let goalReachedAt: number | null = null;
  let resetScore: { score: number; time: number } | null = null;
  let temporaryEffects: TemporaryEffect[] = [];
  let spawned: (SpawnedPiece & { until: number })[] = [];
  const meters = new Map(game.meters.map(({ id, start: startValue }) => [id, startValue]));
  const collected = new Set<Piece>();
  /** When each piece that has crumbled appears again. */
  const crumbledUntil = new Map<Piece, number>();
  const stoodOnSince = new Map<Piece, number>();
  /** The pieces for which each rule has already run. */
  const touchedByRule = new Map<string, Set<Piece>>();
  const visibilityOverrides = new Map<string, boolean>();
  const usedSwitches = new Set<string>();

  const findTargets = (target = '') =>
    game.objects.filter(({ id, tags }) =>
      target.startsWith('#') ? tags.includes(target.slice(1)) : id === target,
    );
  const isPieceVisible = (piece: Piece) => {
    const { id, behaviors } = piece.object;
    if (collected.has(piece) || (crumbledUntil.get(piece) ?? 0) > seconds) return false;
    if (!(visibilityOverrides.get(id) ?? !behaviors.hidden)) return false;
    const { blink } = behaviors;
    if (!blink) return true;
    const { on = 2, off = 2, offset = 0, stagger = 0 } = blink;
    const cycleSeconds = seconds - offset - stagger * piece.index;
    return cycleSeconds < 0 || cycleSeconds % (on + off) < on;
  };
  const changeVisibility = (target: string | undefined, change: 'show' | 'hide' | 'toggle', duration = 0) => {
    for (const { id, behaviors } of findTargets(target)) {
      const wasVisible = visibilityOverrides.get(id) ?? !behaviors.hidden;
      visibilityOverrides.set(id, change === 'toggle' ? !wasVisible : change === 'show');
      if (duration > 0)
        startTemporaryEffect(`shown ${id}`, duration, () => visibilityOverrides.set(id, wasVisible));
    }
  };
  const startTemporaryEffect = (key: string, duration: number, end: () => void) => {
    temporaryEffects = [
      ...temporaryEffects.filter((effect) => effect.key !== key),
      { key, until: seconds + duration, end },
    ];
  };

  const getGoal = () => (scoring.goal ?? 0) + (scoring.levels ? (level - 1) * (scoring.levelStep ?? 0) : 0);

  const startRound = () => {
    score = 0;
    roundStartedAt = seconds;
    goalReachedAt = null;
    lives = player.lives || Infinity;
    checkpoint = start;
    for (const effect of temporaryEffects) effect.end();
    temporaryEffects = [];
    for (const memory of [
      collected,
      crumbledUntil,
      stoodOnSince,
      touchedByRule,
      visibilityOverrides,
      usedSwitches,
    ])
      memory.clear();
    for (const { id, start: startValue } of game.meters) meters.set(id, startValue);
    respawn();
    runRules('start');
  };
  const respawn = () => {
    hero.position = addVectors(checkpoint, [0, 0.05, 0]);
    hero.speed = [0, 0, 0];
    stoodOnSince.clear();
  };
  const winRound = () => {
    wins++;
    level++;
    onEvent({ type: 'won' });
    startRound();
  };
  const hurtHero = () => {
    lives--;
    onEvent({ type: 'hurt' });
    if (lives > 0) return respawn();
    onEvent({ type: 'lost' });
    startRound();
  };

  const isConditionTrue = ({ what, meter = '', is = 'atLeast', value = 0 }: RuleCondition) => {
    const currentValue = { score, level, lives, meter: meters.get(meter) ?? 0 }[what];
    return is === 'atLeast' ? currentValue >= value : currentValue < value;
  };
  const changeScore = (points: number) => {
    const previousScore = score;
    score = Math.max(0, score + points);
    for (const rule of game.rules) {
      const { type, reach = 0 } = rule.when;
      if (type === 'score' && previousScore < reach && score >= reach) runRule(rule);
    }
  };
  const changeMeter = (id = '', change = 0) => {
    const meter = game.meters.find((each) => each.id === id);
    if (!meter) return;
    const previousValue = meters.get(id) ?? 0;
    const newValue = Math.min(meter.max, Math.max(0, previousValue + change));
    meters.set(id, newValue);
    for (const rule of game.rules) {
      const { type, meter: ruleMeter, at: ruleValue = 0 } = rule.when;
      if (type !== 'meter' || ruleMeter !== id) continue;
      if (
        ruleValue === 0
          ? newValue === 0 && previousValue > 0
          : newValue >= ruleValue && previousValue < ruleValue
      )
        runRule(rule);
    }
  };
  const spawn = ({ object: id, count = 1, stay = SPAWN_SECONDS, named }: RuleAction, viewer: string) => {
    const object = game.objects.find((each) => each.id === id);
    for (let copy = 0; object && copy < count; copy++) {
      const angle = random() * 2 * Math.PI;
      const position = addVectors(hero.position, [Math.sin(angle) * 3, 0, Math.cos(angle) * 3]);
      const piece = { object, index: copy, position, yaw: random() * 360, name: named ? viewer : '' };
      spawned = [...spawned, { ...piece, until: seconds + stay }];
    }
  };

  const runAction = (action: RuleAction, viewer: string) => {
    const { amount = 1, seconds: duration = 0, scale = 1 } = action;
    switch (action.type) {
      case 'score':
        return changeScore(amount);
      case 'move': {
        const ahead = player.view === 'side' || player.view === 'top' ? 0 : hero.yaw;
        const angle = (ahead * Math.PI) / 180;
        hero.position = addVectors(hero.position, [Math.sin(angle) * amount, 0.1, Math.cos(angle) * amount]);
        return;
      }
      case 'reset':
        resetScore = { score, time: seconds };
        if (action.wins) wins = 0;
        if (action.wins) level = 1;
        return startRound();
      case 'rescue':
        if (resetScore && seconds - resetScore.time <= (duration || RESCUE_SECONDS))
          changeScore(resetScore.score);
        resetScore = null;
        return;
      case 'respawn':
        return respawn();
      case 'freeze':
        frozenUntil = seconds + (duration || 3);
        return;
      case 'spawn':
        return spawn(action, viewer);
      case 'message':
        return onEvent({ type: 'message', text: action.text ?? '' });
      case 'sound':
        return onEvent({ type: 'sound', sound: action.sound ?? 'pling' });
      case 'win':
        return winRound();
      case 'shake':
        return onEvent({ type: 'shake', seconds: duration || 1 });
      case 'emote':
        return onEvent({ type: 'emote', seconds: duration || 3 });
      case 'sky':
        return onEvent({ type: 'sky', sky: action.sky ?? 'night', seconds: duration || 15 });
      case 'grow':
        hero.size = scale;
        return startTemporaryEffect('grow', duration || 10, () => (hero.size = 1));
      case 'speed':
        speedFactor = scale;
        return startTemporaryEffect('speed', duration || 10, () => (speedFactor = 1));
      case 'gravity':
        gravityFactor = scale;
        return startTemporaryEffect('gravity', duration || 10, () => (gravityFactor = 1));
      case 'meter':
        return changeMeter(action.meter, amount);
      case 'show':
      case 'hide':
      case 'toggle':
        return changeVisibility(action.target, action.type, duration);
    }
  };
  const runRule = (rule: Rule, viewer = '') => {
    if (rule.if && !isConditionTrue(rule.if)) return;
    const actions = [rule.do, ...(rule.then ?? [])];
    const chosen =
      rule.pick === 'one' ? [actions[Math.floor(random() * actions.length)] ?? rule.do] : actions;
    for (const action of chosen) runAction(action, viewer);
  };
  const runRules = (type: Rule['when']['type']) => {
    for (const rule of game.rules) if (rule.when.type === type) runRule(rule);
  };

  const touchPiece = (piece: Piece) => {
    const { id, tags, behaviors } = piece.object;
    for (const rule of game.rules) {
      const { type, target = '', once = true } = rule.when;
      if (type !== 'touch' || !(target === id || tags.some((tag) => target === `#${tag}`))) continue;
      const touchedPieces = touchedByRule.get(rule.id) ?? new Set();
      touchedByRule.set(rule.id, touchedPieces);
      if (touchedPieces.has(piece)) continue;
      touchedPieces.add(piece);
      if (!once)
        startTemporaryEffect(`touch ${rule.id} ${id} ${piece.index}`, 0.5, () => touchedPieces.delete(piece));
      runRule(rule);
    }
    const { collectible, checkpoint: isCheckpoint, finish, teleport, bouncy, hazard, boost } = behaviors;
    if (collectible) {
      collected.add(piece);
      onEvent({ type: 'collected' });
      if (typeof collectible === 'object') changeScore(collectible.points ?? 0);
    }
    if (isCheckpoint) checkpoint = addVectors(piece.position, [0, piece.object.size[1], 0]);
    if (behaviors.switch) {
      const { target, action = 'hide', once = true } = behaviors.switch;
      const key = `switch ${id} ${piece.index}`;
      if (!usedSwitches.has(key)) changeVisibility(`#${target}`, action);
      usedSwitches.add(key);
      if (!once) startTemporaryEffect(key, 1, () => usedSwitches.delete(key));
    }
    if (bouncy) hero.speed = [hero.speed[0], bouncy.strength ?? 16, hero.speed[2]];
    if (boost) {
      const [x, , z] = getForward(piece);
      const { strength = 16, lift = 0 } = boost;
      hero.speed = [x * strength, lift, z * strength];
    }
    const destination = teleport && game.objects.find((object) => object.id === teleport.to);
    if (destination) hero.position = addVectors(destination.position, [0, destination.size[1] + 0.1, 0]);
    if (hazard?.effect === 'lose') changeScore(-(hazard.amount ?? 1));
    else if (hazard) return hurtHero();
    if (finish) winRound();
  };

  /** Finds the highest piece below the hero's feet, or else the ground. */
  const findGround = (feet: number): { height: number; piece: Piece | null } => {
    let highest: { height: number; piece: Piece | null } = {
      height: world.ground === false ? -Infinity : 0,
      piece: null,
    };
    for (const piece of [...pieces, ...spawned]) {
      if (isWalkThrough(piece.object) || !isPieceVisible(piece)) continue;
      const [width, height, depth] = piece.object.size;
      const [x, , z] = toPieceSpace(piece, hero.position, getSlideOffset(piece.object, seconds));
      if (Math.abs(x) > width / 2 + HERO_RADIUS / 2 || Math.abs(z) > depth / 2 + HERO_RADIUS / 2) continue;
      const share = piece.object.shape === 'ramp' ? Math.min(1, Math.max(0, z / depth + 0.5)) : 1;
      const top = piece.position[1] + getSlideOffset(piece.object, seconds)[1] + height * share;
      if (top <= feet + STEP_HEIGHT && top > highest.height) highest = { height: top, piece };
    }
    return highest;
  };
  const isWayBlocked = (newPosition: Vec3) =>
    [...pieces, ...spawned].some((piece) => {
      const { object } = piece;
      if (isWalkThrough(object) || object.shape === 'ramp' || !isPieceVisible(piece)) return false;
      const [width, height, depth] = object.size;
      const [x, y, z] = toPieceSpace(piece, newPosition, getSlideOffset(object, seconds));
      const isBeside = Math.abs(x) < width / 2 + HERO_RADIUS && Math.abs(z) < depth / 2 + HERO_RADIUS;
      return isBeside && y + STEP_HEIGHT < height && y + HERO_HEIGHT * hero.size > 0;
    });
  const isTouching = (piece: Piece) => {
    const [width, height, depth] = piece.object.size;
    const [x, y, z] = toPieceSpace(piece, hero.position, getSlideOffset(piece.object, seconds));
    const distance = HERO_RADIUS * hero.size + 0.1;
    return (
      Math.abs(x) < width / 2 + distance &&
      Math.abs(z) < depth / 2 + distance &&
      y < height + 0.15 &&
      y + HERO_HEIGHT * hero.size > -0.05
    );
  };

  const moveHero = (stepSeconds: number, { x: sideways, z: ahead, jump }: Steering) => {
    const isFrozen = seconds < frozenUntil;
    const speed = (player.speed ?? 7) * speedFactor;
    const targetSpeed: Vec3 = isFrozen
      ? [0, 0, 0]
      : [sideways * speed, 0, (player.autoRun ? 1 : ahead) * speed];
    // In the air, the hero keeps its speed for longer, for instance after a boost.
    const blendFactor = Math.min(1, stepSeconds * (hero.isOnGround ? 12 : 3));
    const blend = (old: number, target: number) => old + (target - old) * blendFactor;
    let [vx, vy, vz] = hero.speed;
    vx = blend(vx, targetSpeed[0]);
    vz = blend(vz, targetSpeed[2]);
    if (jump && !isFrozen && jumpsLeft > 0) {
      vy = player.jump ?? 9;
      jumpsLeft--;
      hero.isOnGround = false;
    }
    vy -= GRAVITY * (player.gravity ?? 1) * gravityFactor * stepSeconds;
    if (Math.hypot(vx, vz) > 0.5) hero.yaw = (Math.atan2(vx, vz) * 180) / Math.PI;

    const [x, y, z] = hero.position;
    if (isWayBlocked([x + vx * stepSeconds, y, z])) vx = 0;
    if (isWayBlocked([x + vx * stepSeconds, y, z + vz * stepSeconds])) vz = 0;
    hero.position = [x + vx * stepSeconds, y, z + vz * stepSeconds];

    const { height, piece } = findGround(y);
    const newY = y + vy * stepSeconds;
    hero.isOnGround = vy <= 0 && newY <= height;
    hero.position = [hero.position[0], hero.isOnGround ? height : newY, hero.position[2]];
    hero.speed = [vx, hero.isOnGround ? 0 : vy, vz];
    if (!hero.isOnGround) return;
    jumpsLeft = player.jumps ?? 1;
    if (piece) standOn(piece, stepSeconds);
  };
  const standOn = (piece: Piece, stepSeconds: number) => {
    const { conveyor, crumble } = piece.object.behaviors;
    const platformMovement = getSlideOffset(piece.object, seconds).map(
      (side, axis) => side - (getSlideOffset(piece.object, seconds - stepSeconds)[axis] ?? 0),
    ) as Vec3;
    hero.position = addVectors(hero.position, [platformMovement[0], 0, platformMovement[2]]);
    if (conveyor) {
      const [x, , z] = getForward(piece);
      const distance = (conveyor.speed ?? 3) * stepSeconds;
      hero.position = addVectors(hero.position, [x * distance, 0, z * distance]);
    }
    if (!crumble) return;
    const since = stoodOnSince.get(piece) ?? seconds;
    stoodOnSince.set(piece, since);
    if (seconds - since < (crumble.delay ?? 0.6)) return;
    crumbledUntil.set(piece, seconds + (crumble.respawn ?? 4));
    stoodOnSince.delete(piece);
  };

  const countScore = () => {
    if (scoring.mode === 'distance') score = Math.max(score, Math.floor(hero.position[2] - start[2]));
    const path = scoring.mode === 'path' && pieces.filter(({ object }) => object.id === scoring.path);
    const step = path && hero.isOnGround ? path.findLastIndex(isTouching) : -1;
    if (step >= 0) score = step + 1;
  };
  const checkGoal = () => {
    const goal = getGoal();
    if (goal <= 0) return;
    if (score < goal) goalReachedAt = null;
    else if (seconds - (goalReachedAt ??= seconds) >= (scoring.hold ?? 0)) winRound();
  };
  const checkTimers = (stepSeconds: number) => {
    for (const rule of game.rules) {
      const { type, seconds: interval = 10 } = rule.when;
      const previousSeconds = seconds - stepSeconds - roundStartedAt;
      if (
        type === 'every' &&
        Math.floor(previousSeconds / interval) < Math.floor((seconds - roundStartedAt) / interval)
      )
        runRule(rule);
    }
    const limit = scoring.timeLimit ?? 0;
    if (limit === 0 || seconds - roundStartedAt < limit) return;
    runRules('timeup');
    // A "timeup" rule may already have started the next round.
    if (seconds - roundStartedAt >= limit) startRound();
  };

  respawn();
  runRules('start');
  return {
    hero,
    meters,
    get spawned() {
      return spawned;
    },
    get seconds() {
      return seconds;
    },
    get score() {
      return score;
    },
    get level() {
      return level;
    },
    get wins() {
      return wins;
    },
    get lives() {
      return lives;
    },
    get goal() {
      return getGoal();
    },
    get secondsLeft() {
      const { timeLimit = 0 } = scoring;
      return timeLimit > 0 ? Math.max(0, timeLimit - (seconds - roundStartedAt)) : null;
    },
    isShown: isPieceVisible,
    step(stepSeconds, steering) {
      seconds += stepSeconds;
      for (const effect of temporaryEffects.filter(({ until }) => until <= seconds)) effect.end();
      temporaryEffects = temporaryEffects.filter(({ until }) => until > seconds);
      spawned = spawned.filter(({ until }) => until > seconds);
      moveHero(stepSeconds, steering);
      for (const piece of [...pieces, ...spawned]) {
        if (!piece.object.behaviors.ghost && isPieceVisible(piece) && isTouching(piece)) touchPiece(piece);
      }
      if (hero.position[1] < (world.killY ?? -12)) {
        runRules('fall');
        hurtHero();
      }
      countScore();
      checkGoal();
      checkTimers(stepSeconds);
    },
    fire(ruleId, viewer) {
      const rule = game.rules.find(({ id }) => id === ruleId);
      if (rule && isViewerRule(rule)) runRule(rule, viewer);
    },
  };
}

/*
 * Simulates a playground game as state that moves forward in steps. The caller passes the steering
 * and the length of a step to `advance`, which moves the hero, handles what it touches, and then
 * checks falls, score, goal and timers. Rules link these parts: touches, score changes, meters and
 * timers run rules, whose actions change the same state and can even start a new round in the
 * middle of a step. The caller reads the result from the returned object and hears of single
 * happenings through `onEvent`. Times are stored as seconds since the start of the game, and that
 * clock does not go back when a round ends.
 */
import type { Vec3 } from '../../../src/shared/playground/documentSchemas.ts';
import type { RuleAction, RuleCondition } from '../../../src/shared/playground/ruleSchemas.ts';
import { isFiredByViewers } from '../model/edits.ts';
import type { GameFile, PlacedObject, Rule } from '../model/gameFile.ts';
import {
  getForwardDirection,
  type PlacedObjectInstance,
  getPlacedObjectInstances,
  addVectors,
  getMovementOffset,
  toInstanceCoordinates,
} from './objectInstances.ts';

export interface Steering {
  /** The direction to walk, from -1 to 1: `x` towards +X, `z` towards +Z. */
  x: number;
  /**
   * Ignored if the player runs by itself (`autoRun`).
   */
  z: number;
  /** True only in the step in which the key was pressed. */
  jump: boolean;
}

export interface Hero {
  /**
   * The point between the feet: while the hero stands, its height is the top of what it stands on.
   */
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

export interface SpawnedInstance extends PlacedObjectInstance {
  /** The viewer whose gift has dropped the object. May be empty. */
  viewerName: string;
}

/** A game that is being played. It may have many rounds: each begins with a score of 0. */
export interface GameRun {
  /**
   * The same object for the whole run. Its fields change with each step, so copy what must be
   * kept.
   */
  readonly hero: Hero;
  /** The time since the start of the game. */
  readonly elapsedSeconds: number;
  readonly score: number;
  /**
   * Goes up with each round won. A lost round or one that runs out of time keeps it.
   */
  readonly level: number;
  readonly wins: number;
  /** Infinity if the game has no limit. */
  readonly lives: number;
  /**
   * 0 if the game has no goal.
   */
  readonly goalScore: number;
  /** Null if there is no time limit. */
  readonly remainingSeconds: number | null;
  readonly meters: ReadonlyMap<string, number>;
  readonly spawnedInstances: readonly SpawnedInstance[];
  /** Whether this instance of an object is visible now. */
  isVisible(instance: PlacedObjectInstance): boolean;
  /** Lets this many seconds pass in the game. */
  advance(seconds: number, steering: Steering): void;
  /** Runs a rule that viewers can fire. */
  fireRule(ruleId: string, viewerName?: string): void;
}

/**
 * In metres per second squared. With the default jump speed of 9, the hero rises about 1.5 metres.
 */
const GRAVITY = 26;
/**
 * Used both to find the ground and to find what blocks the way. The two must agree: an object that
 * is too high to step on has to stop the hero, and a lower one must not.
 */
const STEP_HEIGHT = 0.45;
const HERO_RADIUS = 0.35;
const HERO_HEIGHT = 1.2;
const SPAWN_SECONDS = 20;
const RESCUE_SECONDS = 30;

/** Whether the hero can walk through the object. */
const canWalkThrough = ({ shape, behaviors }: PlacedObject) =>
  behaviors.ghost === true || Boolean(behaviors.collectible) || shape === 'coin';

/** An effect that ends after some time, such as a higher speed. */
interface TemporaryEffect {
  /**
   * At most one effect per key is active: a new one takes the place of the old one.
   */
  key: string;
  /** When the effect ends, in seconds since the start of the game. */
  until: number;
  /** Undoes the effect. */
  end(): void;
}

/**
 * Starts a game. It has no clock and no randomness of its own: call `advance` for each frame, and pass
 * `random`. So tests can play a whole game in an instant.
 *
 * The function's parts, from top to bottom:
 * - the state of the game and of the current round
 * - which objects are visible
 * - how rounds start and end: `startRound`, `winRound`, `hurtHero`
 * - what rules do: `runRule` checks a rule's condition, and `runAction` runs its actions
 * - what happens when the hero touches an object: `touchInstance`
 * - how the hero moves: `moveHero`, with `findGround` and `isPositionBlocked`
 * - what is checked after each step: the score, the goal and the timers
 */
export function createGameRun(
  game: GameFile,
  onEvent: (event: GameEvent) => void = () => {},
  random: () => number = Math.random,
): GameRun {
  const { player, world, score: scoreSettings } = game;
  // Templates are not placed in the world, but `spawnObject` can still drop copies of them. The
  // instances are created once, because the sets and maps below recognise an instance by its
  // identity.
  const instances = game.objects
    .filter(({ behaviors }) => !behaviors.template)
    .flatMap(getPlacedObjectInstances);
  const startPosition = player.spawn ?? [0, 0, 0];
  const hero: Hero = { position: startPosition, speed: [0, 0, 0], yaw: 0, isOnGround: false, size: 1 };

  let elapsedSeconds = 0;
  let roundStartedAt = 0;
  let score = 0;
  let level = 1;
  let wins = 0;
  // No lives or 0 lives in the settings means no limit. Infinity minus 1 is still Infinity, so
  // `hurtHero` needs no special case.
  let lives = player.lives || Infinity;
  let checkpoint: Vec3 = startPosition;
  // 0 until the hero first lands. A jump in the air uses one up too, so a game with 2 jumps allows
  // a double jump.
  let jumpsLeft = 0;
  let speedFactor = 1;
  let gravityFactor = 1;
  let frozenUntil = 0;
  let goalReachedAt: number | null = null;
  // Set by a `reset` action for a later `rescue`. It has to outlive `startRound`, which the reset
  // itself calls.
  let scoreBeforeReset: { score: number; time: number } | null = null;
  let temporaryEffects: TemporaryEffect[] = [];
  let spawnedInstances: (SpawnedInstance & { until: number })[] = [];
  const meters = new Map(game.meters.map(({ id, start: startValue }) => [id, startValue]));
  const collectedInstances = new Set<PlacedObjectInstance>();
  /** When each instance that has crumbled appears again, in seconds since the start of the game. */
  const crumbledUntil = new Map<PlacedObjectInstance, number>();
  // When the hero first stood on each crumbling instance. Stepping off does not stop the count.
  const stoodOnSince = new Map<PlacedObjectInstance, number>();
  /** The instances that have already fired each rule, by the rule's id. */
  const touchedInstancesByRule = new Map<string, Set<PlacedObjectInstance>>();
  // Keyed by the object's id, so the copies of a repeated object are shown and hidden together.
  const visibilityOverrides = new Map<string, boolean>();
  const usedSwitches = new Set<string>();

  // A target that starts with `#` is a tag and can match several objects, as `#doors` matches
  // those tagged `doors`. Any other target is an id.
  const findTargets = (target = '') =>
    game.objects.filter(({ id, tags }) =>
      target.startsWith('#') ? tags.includes(target.slice(1)) : id === target,
    );
  const isInstanceVisible = (instance: PlacedObjectInstance) => {
    const { id, behaviors } = instance.object;
    // Comes first, so a `show` action does not bring back what the hero has collected or what has
    // crumbled.
    if (collectedInstances.has(instance) || (crumbledUntil.get(instance) ?? 0) > elapsedSeconds) return false;
    if (!(visibilityOverrides.get(id) ?? !behaviors.hidden)) return false;
    const { blink } = behaviors;
    if (!blink) return true;
    const { on = 2, off = 2, offset = 0, stagger = 0 } = blink;
    // `stagger` delays each copy a little more than the one before. With 2 seconds on, 2 off and a
    // stagger of 0.5, the copy with index 2 runs 1 second late: at 4 seconds its cycle is at 3, so
    // it is hidden. Before its cycle begins, a copy is visible.
    const cycleSeconds = elapsedSeconds - offset - stagger * instance.instanceIndex;
    return cycleSeconds < 0 || cycleSeconds % (on + off) < on;
  };
  const changeVisibility = (target: string | undefined, change: 'show' | 'hide' | 'toggle', duration = 0) => {
    for (const { id, behaviors } of findTargets(target)) {
      const wasVisible = visibilityOverrides.get(id) ?? !behaviors.hidden;
      visibilityOverrides.set(id, change === 'toggle' ? !wasVisible : change === 'show');
      // Without a duration, the change stays until another change or the next round.
      if (duration > 0)
        startTemporaryEffect(`shown ${id}`, duration, () => visibilityOverrides.set(id, wasVisible));
    }
  };
  const startTemporaryEffect = (key: string, duration: number, end: () => void) => {
    // The effect that is replaced does not run its `end`. A second `speed` action thus sets the
    // new factor and a new end time, and the first one's end cannot cut it short.
    temporaryEffects = [
      ...temporaryEffects.filter((effect) => effect.key !== key),
      { key, until: elapsedSeconds + duration, end },
    ];
  };

  // With levels, each level after the first adds `levelStep`: a goal of 10 and a step of 5 give 20
  // on level 3.
  const getGoalScore = () =>
    (scoreSettings.goal ?? 0) + (scoreSettings.levels ? (level - 1) * (scoreSettings.levelStep ?? 0) : 0);

  // Resets what belongs to a round. Wins, level, dropped objects and a running freeze carry over.
  const startRound = () => {
    score = 0;
    roundStartedAt = elapsedSeconds;
    goalReachedAt = null;
    lives = player.lives || Infinity;
    checkpoint = startPosition;
    // Must come before the records are cleared: the end of a `show` or `hide` effect writes to
    // `visibilityOverrides`, and that entry would otherwise leak into the new round.
    for (const effect of temporaryEffects) effect.end();
    temporaryEffects = [];
    for (const roundRecord of [
      collectedInstances,
      crumbledUntil,
      stoodOnSince,
      touchedInstancesByRule,
      visibilityOverrides,
      usedSwitches,
    ])
      roundRecord.clear();
    for (const { id, start: startValue } of game.meters) meters.set(id, startValue);
    respawn();
    // Comes last, so that what the `start` rules do, such as giving points, is not reset again.
    runRules('start');
  };
  // Also used within a round, after a lost life: score and collected objects stay as they are.
  const respawn = () => {
    // Slightly above the surface, so that the hero comes down onto it in the next few steps.
    hero.position = addVectors(checkpoint, [0, 0.05, 0]);
    hero.speed = [0, 0, 0];
    stoodOnSince.clear();
  };
  const winRound = () => {
    wins++;
    level++;
    // Sent before the new round starts, so a listener still sees the winning score, but already
    // the higher wins and level.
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
    // A meter that does not exist counts as 0. "Under" excludes the value itself: 50 is not under
    // 50.
    const currentValue = { score, level, lives, meter: meters.get(meter) ?? 0 }[what];
    return is === 'atLeast' ? currentValue >= value : currentValue < value;
  };
  const changeScore = (points: number) => {
    const previousScore = score;
    score = Math.max(0, score + points);
    for (const rule of game.rules) {
      const { type, reach = 0 } = rule.when;
      // Fires when the score passes the mark, not while it is above it: with a reach of 10, going
      // from 8 to 13 fires and going from 13 to 15 does not. If the score drops below 10, the rule
      // can fire again.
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
      // A mark of 0 means "has become empty", and fires only on the way down. Another mark fires
      // on the way up: with 80, going from 70 to 90 fires. Hitting an empty meter again does
      // nothing, since its previous value was already 0.
      if (
        ruleValue === 0
          ? newValue === 0 && previousValue > 0
          : newValue >= ruleValue && previousValue < ruleValue
      )
        runRule(rule);
    }
  };
  const spawnObject = (
    { object: id, count = 1, stay = SPAWN_SECONDS, named }: RuleAction,
    viewer: string,
  ) => {
    const object = game.objects.find((each) => each.id === id);
    for (let copy = 0; object && copy < count; copy++) {
      // Drops each copy 3 metres from the hero in a random direction, at the height of its feet. A
      // `random` of 0.5 gives half a turn, which is towards -Z.
      const angle = random() * 2 * Math.PI;
      const position = addVectors(hero.position, [Math.sin(angle) * 3, 0, Math.cos(angle) * 3]);
      const instance = {
        object,
        instanceIndex: copy,
        position,
        yaw: random() * 360,
        viewerName: named ? viewer : '',
      };
      // Each copy is a new object, so collecting or crumbling one leaves the others alone.
      spawnedInstances = [...spawnedInstances, { ...instance, until: elapsedSeconds + stay }];
    }
  };

  const runAction = (action: RuleAction, viewer: string) => {
    // A duration of 0 stands for "not given". Most timed actions then use their own default, but
    // for `show`, `hide` and `toggle` it means that the change has no end.
    const { amount = 1, seconds: duration = 0, scale = 1 } = action;
    switch (action.type) {
      case 'score':
        return changeScore(amount);
      case 'move': {
        // In the side and top views, the hero is moved along +Z wherever it looks. Otherwise its
        // yaw counts: 90 degrees and an amount of 4 move it 4 metres towards +X.
        const ahead = player.view === 'side' || player.view === 'top' ? 0 : hero.yaw;
        const angle = (ahead * Math.PI) / 180;
        hero.position = addVectors(hero.position, [Math.sin(angle) * amount, 0.1, Math.cos(angle) * amount]);
        return;
      }
      case 'reset':
        // Must be stored before `startRound` sets the score to 0. Wins and level are reset before
        // it too, because conditions of `start` rules may read them.
        scoreBeforeReset = { score, time: elapsedSeconds };
        if (action.wins) wins = 0;
        if (action.wins) level = 1;
        return startRound();
      case 'rescue':
        // Adds the old score to what has been earned since. The stored score is dropped even if
        // the rescue comes too late, so one reset allows one try.
        if (scoreBeforeReset && elapsedSeconds - scoreBeforeReset.time <= (duration || RESCUE_SECONDS))
          changeScore(scoreBeforeReset.score);
        scoreBeforeReset = null;
        return;
      case 'respawn':
        return respawn();
      case 'freeze':
        // Counts from now, so a second freeze replaces the time left instead of adding to it.
        frozenUntil = elapsedSeconds + (duration || 3);
        return;
      case 'spawn':
        return spawnObject(action, viewer);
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
    // Checked once, before the first action. What the actions change does not stop those that
    // follow.
    if (rule.if && !isConditionTrue(rule.if)) return;
    const actions = [rule.do, ...(rule.then ?? [])];
    // With three actions, a `random` of 0.5 picks index 1, the second. The fallback covers a
    // `random` that returns exactly 1, which would point past the end.
    const chosenActions =
      rule.pick === 'one' ? [actions[Math.floor(random() * actions.length)] ?? rule.do] : actions;
    for (const action of chosenActions) runAction(action, viewer);
  };
  const runRules = (type: Rule['when']['type']) => {
    for (const rule of game.rules) if (rule.when.type === type) runRule(rule);
  };

  // Called in each step in which the hero touches the instance, so effects that must not repeat 60
  // times a second need a record of their own. Rules run before the object's own behaviors.
  const touchInstance = (instance: PlacedObjectInstance) => {
    const { id, tags, behaviors } = instance.object;
    for (const rule of game.rules) {
      const { type, target = '', once = true } = rule.when;
      if (type !== 'touch' || !(target === id || tags.some((tag) => target === `#${tag}`))) continue;
      const touchedInstances = touchedInstancesByRule.get(rule.id) ?? new Set();
      touchedInstancesByRule.set(rule.id, touchedInstances);
      if (touchedInstances.has(instance)) continue;
      touchedInstances.add(instance);
      // Forgets the touch after half a second, so the rule fires about twice a second while the
      // hero stays in contact.
      if (!once)
        startTemporaryEffect(`touch ${rule.id} ${id} ${instance.instanceIndex}`, 0.5, () =>
          touchedInstances.delete(instance),
        );
      runRule(rule);
    }
    const {
      collectible,
      checkpoint: isCheckpoint,
      finish: isFinish,
      teleport,
      bouncy,
      hazard,
      boost,
    } = behaviors;
    // From now on the instance is invisible, which also ends the touching. A plain `true` collects
    // it without points.
    if (collectible) {
      collectedInstances.add(instance);
      onEvent({ type: 'collected' });
      if (typeof collectible === 'object') changeScore(collectible.points ?? 0);
    }
    // The top of the object, so that the hero returns onto it and not into it.
    if (isCheckpoint) checkpoint = addVectors(instance.position, [0, instance.object.size[1], 0]);
    if (behaviors.switch) {
      const { target, action = 'hide', once = true } = behaviors.switch;
      const key = `switch ${id} ${instance.instanceIndex}`;
      if (!usedSwitches.has(key)) changeVisibility(`#${target}`, action);
      usedSwitches.add(key);
      // Renewed while the hero keeps touching, so the switch works again 1 second after the last
      // touch, not 1 second after the first.
      if (!once) startTemporaryEffect(key, 1, () => usedSwitches.delete(key));
    }
    if (bouncy) hero.speed = [hero.speed[0], bouncy.strength ?? 16, hero.speed[2]];
    // Replaces the whole speed, including the upward speed that `bouncy` has just set.
    if (boost) {
      const [x, , z] = getForwardDirection(instance);
      const { strength = 16, lift = 0 } = boost;
      hero.speed = [x * strength, lift, z * strength];
    }
    const destination = teleport && game.objects.find((object) => object.id === teleport.to);
    if (destination) hero.position = addVectors(destination.position, [0, destination.size[1] + 0.1, 0]);
    // The first kind of hazard costs points, and any other costs a life. The return matters: the
    // hero has been moved away, so a finish on the same object must not count.
    if (hazard?.effect === 'lose') changeScore(-(hazard.amount ?? 1));
    else if (hazard) return hurtHero();
    if (isFinish) winRound();
  };

  /**
   * Finds the highest instance on which the hero can stand: below its feet, or at most one step higher. If
   * there is none, returns the ground.
   */
  const findGround = (feet: number): { height: number; instance: PlacedObjectInstance | null } => {
    // Without ground, the height of -Infinity can never be reached, so the hero keeps falling.
    let highest: { height: number; instance: PlacedObjectInstance | null } = {
      height: world.ground === false ? -Infinity : 0,
      instance: null,
    };
    for (const instance of [...instances, ...spawnedInstances]) {
      if (canWalkThrough(instance.object) || !isInstanceVisible(instance)) continue;
      const [width, height, depth] = instance.object.size;
      const [x, , z] = toInstanceCoordinates(
        instance,
        hero.position,
        getMovementOffset(instance.object, elapsedSeconds),
      );
      // The hero can stand with its centre up to 0.175 metres past the edge: on an object 4 wide,
      // up to 2.175 from the middle.
      if (Math.abs(x) > width / 2 + HERO_RADIUS / 2 || Math.abs(z) > depth / 2 + HERO_RADIUS / 2) continue;
      // How far up the ramp the hero is, from 0 at one end to 1 at the other. On a ramp 4 deep and
      // 2 high, z = 1 gives 0.75, so the surface is at 1.5.
      const share = instance.object.shape === 'ramp' ? Math.min(1, Math.max(0, z / depth + 0.5)) : 1;
      const top =
        instance.position[1] + getMovementOffset(instance.object, elapsedSeconds)[1] + height * share;
      if (top <= feet + STEP_HEIGHT && top > highest.height) highest = { height: top, instance };
    }
    return highest;
  };
  const isPositionBlocked = (newPosition: Vec3) =>
    [...instances, ...spawnedInstances].some((instance) => {
      const { object } = instance;
      // Ramps never block, since the hero has to walk into their box to climb them.
      if (canWalkThrough(object) || object.shape === 'ramp' || !isInstanceVisible(instance)) return false;
      const [width, height, depth] = object.size;
      const [x, y, z] = toInstanceCoordinates(
        instance,
        newPosition,
        getMovementOffset(object, elapsedSeconds),
      );
      const isBeside = Math.abs(x) < width / 2 + HERO_RADIUS && Math.abs(z) < depth / 2 + HERO_RADIUS;
      // Blocks if the object reaches more than a step above the feet and its underside is below
      // the head. A block 1.2 high stops a hero at its base, but not one whose feet are already at
      // 0.8.
      return isBeside && y + STEP_HEIGHT < height && y + HERO_HEIGHT * hero.size > 0;
    });
  const isTouching = (instance: PlacedObjectInstance) => {
    const [width, height, depth] = instance.object.size;
    const [x, y, z] = toInstanceCoordinates(
      instance,
      hero.position,
      getMovementOffset(instance.object, elapsedSeconds),
    );
    // At normal size, 0.1 more than the distance at which a wall stops the hero, so that the wall
    // can still be touched. The margin above the top does the same for an object that the hero
    // stands on.
    const distance = HERO_RADIUS * hero.size + 0.1;
    return (
      Math.abs(x) < width / 2 + distance &&
      Math.abs(z) < depth / 2 + distance &&
      y < height + 0.15 &&
      y + HERO_HEIGHT * hero.size > -0.05
    );
  };

  const moveHero = (stepSeconds: number, { x: sideways, z: ahead, jump }: Steering) => {
    const isFrozen = elapsedSeconds < frozenUntil;
    const speed = (player.speed ?? 7) * speedFactor;
    const targetSpeed: Vec3 = isFrozen
      ? [0, 0, 0]
      : [sideways * speed, 0, (player.autoRun ? 1 : ahead) * speed];
    // In the air, the hero keeps its speed for longer, for instance after a boost.
    const blendFactor = Math.min(1, stepSeconds * (hero.isOnGround ? 12 : 3));
    // Moves a part of the way to the target in each step. On the ground at 60 steps a second the
    // part is 0.2, so a hero at rest with a target of 7 reaches 1.4, then 2.52.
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
    // When the hero is almost still, it keeps looking in its last direction. 0 degrees is +Z and
    // 90 is +X.
    if (Math.hypot(vx, vz) > 0.5) hero.yaw = (Math.atan2(vx, vz) * 180) / Math.PI;

    const [x, y, z] = hero.position;
    // The two directions are tested one after the other, so a hero that walks diagonally into a
    // wall loses only the speed towards it and slides along.
    if (isPositionBlocked([x + vx * stepSeconds, y, z])) vx = 0;
    if (isPositionBlocked([x + vx * stepSeconds, y, z + vz * stepSeconds])) vz = 0;
    hero.position = [x + vx * stepSeconds, y, z + vz * stepSeconds];

    // Uses the height before the fall. At 30 metres a second, a step of 1/60 second takes feet
    // from 0.02 above a platform to 0.48 below it, and a search from there would no longer find
    // it.
    const { height, instance } = findGround(y);
    const newY = y + vy * stepSeconds;
    // The hero lands only while it is not rising, or a jump would end in its first step. A surface
    // up to one step higher also counts, and this is how the hero climbs stairs.
    hero.isOnGround = vy <= 0 && newY <= height;
    hero.position = [hero.position[0], hero.isOnGround ? height : newY, hero.position[2]];
    hero.speed = [vx, hero.isOnGround ? 0 : vy, vz];
    if (!hero.isOnGround) return;
    jumpsLeft = player.jumps ?? 1;
    if (instance) standOn(instance, stepSeconds);
  };
  const standOn = (instance: PlacedObjectInstance, stepSeconds: number) => {
    const { conveyor, crumble } = instance.object.behaviors;
    // How far the platform has moved in this step. Only the sideways part is added below, because
    // `findGround` already follows its height.
    const platformMovement = getMovementOffset(instance.object, elapsedSeconds).map(
      (side, axis) => side - (getMovementOffset(instance.object, elapsedSeconds - stepSeconds)[axis] ?? 0),
    ) as Vec3;
    hero.position = addVectors(hero.position, [platformMovement[0], 0, platformMovement[2]]);
    if (conveyor) {
      const [x, , z] = getForwardDirection(instance);
      const distance = (conveyor.speed ?? 3) * stepSeconds;
      hero.position = addVectors(hero.position, [x * distance, 0, z * distance]);
    }
    if (!crumble) return;
    // Keeps the first moment, so the delay is not restarted by each step on the object.
    const standingSince = stoodOnSince.get(instance) ?? elapsedSeconds;
    stoodOnSince.set(instance, standingSince);
    if (elapsedSeconds - standingSince < (crumble.delay ?? 0.6)) return;
    crumbledUntil.set(instance, elapsedSeconds + (crumble.respawn ?? 4));
    // The delay starts anew when the instance is back.
    stoodOnSince.delete(instance);
  };

  const countScore = () => {
    // Whole metres along +Z, and only the best counts: 12.8 metres give 12, and walking back takes
    // nothing away.
    if (scoreSettings.mode === 'distance')
      score = Math.max(score, Math.floor(hero.position[2] - startPosition[2]));
    const pathInstances =
      scoreSettings.mode === 'path' && instances.filter(({ object }) => object.id === scoreSettings.path);
    // Where two copies meet, the later one counts. The copy with index 4 gives a score of 5; going
    // back to an earlier copy lowers the score, while a jump leaves it unchanged.
    const reachedStep = pathInstances && hero.isOnGround ? pathInstances.findLastIndex(isTouching) : -1;
    if (reachedStep >= 0) score = reachedStep + 1;
  };
  const checkGoal = () => {
    const goal = getGoalScore();
    if (goal <= 0) return;
    // The score has to stay at the goal for `hold` seconds. With a hold of 3, a goal reached at 10
    // seconds wins at 13, unless the score drops in between and the wait starts over. Without a
    // hold, the round is won at once.
    if (score < goal) goalReachedAt = null;
    else if (elapsedSeconds - (goalReachedAt ??= elapsedSeconds) >= (scoreSettings.hold ?? 0)) winRound();
  };
  const checkTimers = (stepSeconds: number) => {
    for (const rule of game.rules) {
      const { type, seconds: interval = 10 } = rule.when;
      const previousSeconds = elapsedSeconds - stepSeconds - roundStartedAt;
      // Fires in the step that crosses a multiple of the interval: from 9.99 to 10.01 seconds, the
      // count of full 10 seconds goes from 0 to 1. A long step that crosses several multiples
      // still fires once.
      if (
        type === 'every' &&
        Math.floor(previousSeconds / interval) < Math.floor((elapsedSeconds - roundStartedAt) / interval)
      )
        runRule(rule);
    }
    // Running out of time costs no life and sends no event by itself. Games that want one need a
    // `timeup` rule.
    const limit = scoreSettings.timeLimit ?? 0;
    if (limit === 0 || elapsedSeconds - roundStartedAt < limit) return;
    runRules('timeup');
    // Start the next round, unless a "timeup" rule has already done so.
    if (elapsedSeconds - roundStartedAt >= limit) startRound();
  };

  respawn();
  // Runs before the caller has the returned object, so `onEvent` must be able to handle an event
  // without it.
  runRules('start');
  return {
    hero,
    meters,
    // A getter, like those below, because the variable is assigned anew: a plain property would
    // keep its first value. `hero` and `meters` are changed in place and need none.
    get spawnedInstances() {
      return spawnedInstances;
    },
    get elapsedSeconds() {
      return elapsedSeconds;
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
    get goalScore() {
      return getGoalScore();
    },
    get remainingSeconds() {
      const { timeLimit = 0 } = scoreSettings;
      return timeLimit > 0 ? Math.max(0, timeLimit - (elapsedSeconds - roundStartedAt)) : null;
    },
    isVisible: isInstanceVisible,
    advance(stepSeconds, steering) {
      // Comes first, so that effects, moving platforms and timers in this step share the same
      // time.
      elapsedSeconds += stepSeconds;
      for (const effect of temporaryEffects.filter(({ until }) => until <= elapsedSeconds)) effect.end();
      temporaryEffects = temporaryEffects.filter(({ until }) => until > elapsedSeconds);
      spawnedInstances = spawnedInstances.filter(({ until }) => until > elapsedSeconds);
      moveHero(stepSeconds, steering);
      // The list is fixed before the loop, so an object dropped by a touch is itself touched in
      // the next step at the earliest. Visibility is checked anew for each instance, since an
      // earlier touch may have hidden it.
      for (const instance of [...instances, ...spawnedInstances]) {
        if (!instance.object.behaviors.ghost && isInstanceVisible(instance) && isTouching(instance))
          touchInstance(instance);
      }
      if (hero.position[1] < (world.killY ?? -12)) {
        // The `fall` rules run while the life has not been taken yet, so their conditions see the
        // old number of lives.
        runRules('fall');
        hurtHero();
      }
      // Must come before the goal is checked, so that reaching the last part of a path can win in
      // the same step.
      countScore();
      checkGoal();
      checkTimers(stepSeconds);
    },
    fireRule(ruleId, viewer) {
      const rule = game.rules.find(({ id }) => id === ruleId);
      // An unknown id, or a rule that the game fires by itself, is ignored. The rule runs at once,
      // between two steps.
      if (rule && isFiredByViewers(rule)) runRule(rule, viewer);
    },
  };
}

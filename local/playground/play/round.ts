/*
 * Simulates a game file: createRound keeps the state of the run in local variables and returns an
 * object that reads them live. Time passes only through step, which ends expired spells, moves the
 * hero, handles touches and falls, and then counts the score, compares it with the goal and checks
 * the clock. Rules run from these events or through fire, and their actions can change the score
 * or a meter and so set off further rules. A win, a reset or the loss of the last life begins a
 * new round within the same object, while its clock runs on.
 */
import type { Vec3 } from '../../../src/shared/playground/documentSchemas.ts';
import type { RuleAction, RuleCondition } from '../../../src/shared/playground/ruleSchemas.ts';
import { isViewersRule } from '../model/edits.ts';
import type { GameFile, Placed, Rule } from '../model/gameFile.ts';
import { forwardOf, type Piece, piecesOf, plus, slideOf, within } from './pieces.ts';

export interface Steering {
  /** −1 to 1, towards +X and +Z. */
  x: number;
  z: number;
  /** True for the one step in which it was pressed. */
  jump: boolean;
}

export interface Hero {
  /**
   * The center of the feet. Moves replace the array instead of changing it, because at first it is
   * the same array as the start position.
   */
  at: Vec3;
  /** Metres a second. */
  speed: Vec3;
  /** Degrees; where it looks. */
  yaw: number;
  isOnGround: boolean;
  /**
   * A factor for the height and for the reach of touches. The width that walls block stays the
   * same.
   */
  size: number;
}

/** What the screen tells besides the world. */
export type RoundNews =
  | { is: 'message'; text: string }
  | { is: 'sound'; sound: string }
  | { is: 'shake'; seconds: number }
  | { is: 'emote'; seconds: number }
  | { is: 'sky'; sky: string; seconds: number }
  | { is: 'won' | 'lost' | 'hurt' | 'collected' };

export interface SpawnedPiece extends Piece {
  /** The viewer whose gift dropped it. */
  name: string;
}

/** What one run of a game has come to. */
export interface Round {
  /**
   * The same object through all rounds, changed in place by each step.
   */
  readonly hero: Hero;
  /**
   * Counted from the creation of the object. A new round does not set it back.
   */
  readonly seconds: number;
  readonly score: number;
  readonly level: number;
  readonly wins: number;
  /** Infinity for as many as it takes. */
  readonly lives: number;
  readonly goal: number;
  readonly secondsLeft: number | null;
  readonly meters: ReadonlyMap<string, number>;
  /**
   * Replaced by a new array on each change, so read it again after a step.
   */
  readonly spawned: readonly SpawnedPiece[];
  isShown(piece: Piece): boolean;
  step(seconds: number, steering: Steering): void;
  /** A rule that viewers fire, or the streamer's test of it. */
  fire(ruleId: string, viewer?: string): void;
}

const GRAVITY = 26;
/**
 * The highest edge that the hero walks up without a jump. groundBelow and isBlocked must share it:
 * otherwise a step could block the hero although it counts as ground, or the reverse.
 */
const STEP_HEIGHT = 0.45;
const HERO_RADIUS = 0.35;
const HERO_HEIGHT = 1.2;
const SPAWN_SECONDS = 20;
const RESCUE_SECONDS = 30;

/** Walked through without a touch of ground, whatever it says. */
const isGhostly = ({ shape, behaviors }: Placed) =>
  behaviors.ghost === true || Boolean(behaviors.collectible) || shape === 'coin';

/** Ends by itself, and then puts back what it changed. */
interface Spell {
  /**
   * At most one spell of a kind is active at a time.
   */
  kind: string;
  until: number;
  end(): void;
}

/** Plays a game file. Time comes in as steps, and chance as a parameter, so that a test can run it in a moment. */
export function createRound(
  game: GameFile,
  tell: (news: RoundNews) => void = () => {},
  random: () => number = Math.random,
): Round {
  const { player, world, score: scoring } = game;
  // Templates are not part of the world, but spawn can still find them in the game's objects. The
  // pieces are created once, since maps and sets use them as keys.
  const pieces = game.objects.filter(({ behaviors }) => !behaviors.template).flatMap(piecesOf);
  const start = player.spawn ?? [0, 0, 0];
  const hero: Hero = { at: start, speed: [0, 0, 0], yaw: 0, isOnGround: false, size: 1 };

  let seconds = 0;
  let roundBegan = 0;
  let score = 0;
  let level = 1;
  let wins = 0;
  // 0 lives means unlimited: Infinity − 1 is still Infinity, so the round is never lost.
  let lives = player.lives || Infinity;
  let checkpoint: Vec3 = start;
  // Stays 0 until the first landing.
  let jumpsLeft = 0;
  let pace = 1;
  let weight = 1;
  let frozenUntil = 0;
  let heldSince: number | null = null;
  // The score before the last reset. It has to survive beginRound, or a rescue would have nothing
  // to bring back.
  let wiped: { score: number; at: number } | null = null;
  let spells: Spell[] = [];
  let spawned: (SpawnedPiece & { until: number })[] = [];
  const meters = new Map(game.meters.map(({ id, start: first }) => [id, first]));
  const collected = new Set<Piece>();
  /** Gone until then. */
  const fallen = new Map<Piece, number>();
  // When the hero first stood on a crumbling piece.
  const stoodOn = new Map<Piece, number>();
  /** Once for each piece that a rule has heard of. */
  const touched = new Map<string, Set<Piece>>();
  // Whether a rule or a switch shows an object, by its id, so it holds for all its repeats at
  // once.
  const overridden = new Map<string, boolean>();
  const fired = new Set<string>();

  const targetsOf = (target = '') =>
    game.objects.filter(({ id, tags }) =>
      target.startsWith('#') ? tags.includes(target.slice(1)) : id === target,
    );
  // With 2 seconds on and 2 off, a piece is shown at second 1, gone at second 3 and back at second
  // 4. Stagger delays each repeat by its index, and a piece is shown until its own cycle begins.
  const isVisible = (piece: Piece) => {
    const { id, behaviors } = piece.object;
    if (collected.has(piece) || (fallen.get(piece) ?? 0) > seconds) return false;
    if (!(overridden.get(id) ?? !behaviors.hidden)) return false;
    const { blink } = behaviors;
    if (!blink) return true;
    const { on = 2, off = 2, offset = 0, stagger = 0 } = blink;
    const at = seconds - offset - stagger * piece.index;
    return at < 0 || at % (on + off) < on;
  };
  const show = (target: string | undefined, how: 'show' | 'hide' | 'toggle', forSeconds = 0) => {
    for (const { id, behaviors } of targetsOf(target)) {
      const before = overridden.get(id) ?? !behaviors.hidden;
      overridden.set(id, how === 'toggle' ? !before : how === 'show');
      if (forSeconds > 0) cast(`shown ${id}`, forSeconds, () => overridden.set(id, before));
    }
  };
  // Replaces a spell of the same kind without calling its end. A second `grow` thus starts the
  // time anew, and the first can't shrink the hero early.
  const cast = (kind: string, forSeconds: number, end: () => void) => {
    spells = [...spells.filter((spell) => spell.kind !== kind), { kind, until: seconds + forSeconds, end }];
  };

  // With a goal of 10 and a level step of 5, level 3 needs 10 + 2 × 5 = 20.
  const goal = () => (scoring.goal ?? 0) + (scoring.levels ? (level - 1) * (scoring.levelStep ?? 0) : 0);

  const beginRound = () => {
    score = 0;
    roundBegan = seconds;
    heldSince = null;
    lives = player.lives || Infinity;
    checkpoint = start;
    // Spells must end before the memories are cleared, because the end of a timed `show` or `hide`
    // writes to `overridden` and would carry the old state into the new round.
    for (const spell of spells) spell.end();
    spells = [];
    for (const memory of [collected, fallen, stoodOn, touched, overridden, fired]) memory.clear();
    for (const { id, start: first } of game.meters) meters.set(id, first);
    respawn();
    // Comes last, so that the start rules change the new score and meters and aren't wiped
    // themselves.
    hear('start');
  };
  // Places the hero a little above the checkpoint, from where it falls and lands. Crumbling pieces
  // forget how long it stood on them.
  const respawn = () => {
    hero.at = plus(checkpoint, [0, 0.05, 0]);
    hero.speed = [0, 0, 0];
    stoodOn.clear();
  };
  const win = () => {
    wins++;
    level++;
    tell({ is: 'won' });
    beginRound();
  };
  // The last life tells both `hurt` and `lost`, and then a new round restores the lives.
  const hurt = () => {
    lives--;
    tell({ is: 'hurt' });
    if (lives > 0) return respawn();
    tell({ is: 'lost' });
    beginRound();
  };

  const isTrue = ({ what, meter = '', is = 'atLeast', value = 0 }: RuleCondition) => {
    const now = { score, level, lives, meter: meters.get(meter) ?? 0 }[what];
    return is === 'atLeast' ? now >= value : now < value;
  };
  // Rules run only when the score crosses their reach from below: with a reach of 10, going from 8
  // to 11 runs the rule, and going on to 12 does not. The score can't fall below 0.
  const addScore = (points: number) => {
    const before = score;
    score = Math.max(0, score + points);
    for (const rule of game.rules) {
      const { type, reach = 0 } = rule.when;
      if (type === 'score' && before < reach && score >= reach) run(rule);
    }
  };
  const changeMeter = (id = '', by = 0) => {
    const meter = game.meters.find((each) => each.id === id);
    if (!meter) return;
    const before = meters.get(id) ?? 0;
    const now = Math.min(meter.max, Math.max(0, before + by));
    meters.set(id, now);
    for (const rule of game.rules) {
      const { type, meter: heard, at = 0 } = rule.when;
      if (type !== 'meter' || heard !== id) continue;
      // At 0, the rule waits for the meter to run empty. Any other value has to be reached from
      // below. A change that leaves the meter where it was runs neither.
      if (at === 0 ? now === 0 && before > 0 : now >= at && before < at) run(rule);
    }
  };
  const spawn = ({ object: id, count = 1, stay = SPAWN_SECONDS, named }: RuleAction, viewer: string) => {
    const object = game.objects.find((each) => each.id === id);
    for (let copy = 0; object && copy < count; copy++) {
      // Drops each copy 3 metres from the hero in a random direction. A chance of 0.5 gives an
      // angle of 180°, which is 3 metres towards −Z.
      const angle = random() * 2 * Math.PI;
      const at = plus(hero.at, [Math.sin(angle) * 3, 0, Math.cos(angle) * 3]);
      const piece = { object, index: copy, at, yaw: random() * 360, name: named ? viewer : '' };
      spawned = [...spawned, { ...piece, until: seconds + stay }];
    }
  };

  const act = (action: RuleAction, viewer: string) => {
    // 0 seconds stands for no duration given, so the actions below use `||` to fall back to their
    // own.
    const { amount = 1, seconds: forSeconds = 0, scale = 1 } = action;
    switch (action.type) {
      case 'score':
        return addScore(amount);
      case 'move': {
        // Seen from the side or the top, the push goes along +Z wherever the hero looks. In other
        // views it follows the yaw: at 90°, an amount of 2 moves it 2 towards +X, and a negative
        // amount moves it back.
        const ahead = player.view === 'side' || player.view === 'top' ? 0 : hero.yaw;
        const angle = (ahead * Math.PI) / 180;
        hero.at = plus(hero.at, [Math.sin(angle) * amount, 0.1, Math.cos(angle) * amount]);
        return;
      }
      case 'reset':
        // Has to be saved first, since beginRound sets the score to 0.
        wiped = { score, at: seconds };
        if (action.wins) wins = 0;
        if (action.wins) level = 1;
        return beginRound();
      case 'rescue':
        // Adds to the points won since the reset instead of replacing them: 8 wiped points and 1
        // new one make 9.
        if (wiped && seconds - wiped.at <= (forSeconds || RESCUE_SECONDS)) addScore(wiped.score);
        wiped = null;
        return;
      case 'respawn':
        return respawn();
      case 'freeze':
        frozenUntil = seconds + (forSeconds || 3);
        return;
      case 'spawn':
        return spawn(action, viewer);
      case 'message':
        return tell({ is: 'message', text: action.text ?? '' });
      case 'sound':
        return tell({ is: 'sound', sound: action.sound ?? 'pling' });
      case 'win':
        return win();
      case 'shake':
        return tell({ is: 'shake', seconds: forSeconds || 1 });
      case 'emote':
        return tell({ is: 'emote', seconds: forSeconds || 3 });
      case 'sky':
        return tell({ is: 'sky', sky: action.sky ?? 'night', seconds: forSeconds || 15 });
      case 'grow':
        hero.size = scale;
        return cast('grow', forSeconds || 10, () => (hero.size = 1));
      case 'speed':
        pace = scale;
        return cast('speed', forSeconds || 10, () => (pace = 1));
      case 'gravity':
        weight = scale;
        return cast('gravity', forSeconds || 10, () => (weight = 1));
      case 'meter':
        return changeMeter(action.meter, amount);
      case 'show':
      case 'hide':
      case 'toggle':
        return show(action.target, action.type, forSeconds);
    }
  };
  // The condition is checked once, before the first action, so the actions can't stop each other
  // by changing what it looks at. With `pick` at `one`, a chance of 0.5 among three actions gives
  // index 1, the second.
  const run = (rule: Rule, viewer = '') => {
    if (rule.if && !isTrue(rule.if)) return;
    const actions = [rule.do, ...(rule.then ?? [])];
    const chosen =
      rule.pick === 'one' ? [actions[Math.floor(random() * actions.length)] ?? rule.do] : actions;
    for (const action of chosen) act(action, viewer);
  };
  const hear = (type: Rule['when']['type']) => {
    for (const rule of game.rules) if (rule.when.type === type) run(rule);
  };

  // Called in every step in which the hero touches the piece, so each effect that must not repeat
  // keeps its own memory.
  const touch = (piece: Piece) => {
    const { id, tags, behaviors } = piece.object;
    for (const rule of game.rules) {
      const { type, target = '', once = true } = rule.when;
      if (type !== 'touch' || !(target === id || tags.some((tag) => target === `#${tag}`))) continue;
      const heard = touched.get(rule.id) ?? new Set();
      touched.set(rule.id, heard);
      if (heard.has(piece)) continue;
      heard.add(piece);
      // The time runs from the touch that ran the rule, so a hero who stays on the piece runs it
      // again about every half second.
      if (!once) cast(`touch ${rule.id} ${id} ${piece.index}`, 0.5, () => heard.delete(piece));
      run(rule);
    }
    const { collectible, checkpoint: isCheckpoint, finish, teleport, bouncy, hazard, boost } = behaviors;
    if (collectible) {
      collected.add(piece);
      tell({ is: 'collected' });
      if (typeof collectible === 'object') addScore(collectible.points ?? 0);
    }
    // The center of the top: a pad at −0.5 with a height of 0.5 gives a checkpoint at height 0.
    if (isCheckpoint) checkpoint = plus(piece.at, [0, piece.object.size[1], 0]);
    if (behaviors.switch) {
      const { target, action = 'hide', once = true } = behaviors.switch;
      const key = `switch ${id} ${piece.index}`;
      if (!fired.has(key)) show(`#${target}`, action);
      fired.add(key);
      // Each further touch renews this second, unlike with rules above. The switch works again
      // only once the hero has been off it for a second.
      if (!once) cast(key, 1, () => fired.delete(key));
    }
    if (bouncy) hero.speed = [hero.speed[0], bouncy.strength ?? 16, hero.speed[2]];
    if (boost) {
      const [x, , z] = forwardOf(piece);
      const { strength = 16, lift = 0 } = boost;
      // Replaces the whole speed, including what `bouncy` has just set.
      hero.speed = [x * strength, lift, z * strength];
    }
    const goesTo = teleport && game.objects.find((object) => object.id === teleport.to);
    if (goesTo) hero.at = plus(goesTo.position, [0, goesTo.size[1] + 0.1, 0]);
    if (hazard?.effect === 'lose') addScore(-(hazard.amount ?? 1));
    else if (hazard) return hurt();
    if (finish) win();
  };

  /** The highest ground below the feet, and what it is. */
  const groundBelow = (feet: number): { height: number; piece: Piece | null } => {
    // Without ground, −Infinity lets the hero fall until a piece catches it or it drops below the
    // world's limit.
    let best: { height: number; piece: Piece | null } = {
      height: world.ground === false ? -Infinity : 0,
      piece: null,
    };
    for (const piece of [...pieces, ...spawned]) {
      if (isGhostly(piece.object) || !isVisible(piece)) continue;
      const [width, height, depth] = piece.object.size;
      const [x, , z] = within(piece, hero.at, slideOf(piece.object, seconds));
      if (Math.abs(x) > width / 2 + HERO_RADIUS / 2 || Math.abs(z) > depth / 2 + HERO_RADIUS / 2) continue;
      // A ramp rises towards its forward direction: 0 at the back edge, half its height in the
      // middle, all of it at the front. The limits matter because the hero may stand slightly
      // beyond the edges.
      const share = piece.object.shape === 'ramp' ? Math.min(1, Math.max(0, z / depth + 0.5)) : 1;
      const top = piece.at[1] + slideOf(piece.object, seconds)[1] + height * share;
      // Tops too high to step on are left out, so that walking under a bridge doesn't lift the
      // hero onto it. With the feet at 0, a top at 0.4 counts and one at 1.2 does not.
      if (top <= feet + STEP_HEIGHT && top > best.height) best = { height: top, piece };
    }
    return best;
  };
  const isBlocked = (to: Vec3) =>
    [...pieces, ...spawned].some((piece) => {
      const { object } = piece;
      if (isGhostly(object) || object.shape === 'ramp' || !isVisible(piece)) return false;
      const [width, height, depth] = object.size;
      const [x, y, z] = within(piece, to, slideOf(object, seconds));
      const isBeside = Math.abs(x) < width / 2 + HERO_RADIUS && Math.abs(z) < depth / 2 + HERO_RADIUS;
      // Blocks only if the top is too high to step on and the head reaches above the bottom, so
      // the hero can pass over low pieces and under high ones.
      return isBeside && y + STEP_HEIGHT < height && y + HERO_HEIGHT * hero.size > 0;
    });
  const isTouching = (piece: Piece) => {
    const [width, height, depth] = piece.object.size;
    const [x, y, z] = within(piece, hero.at, slideOf(piece.object, seconds));
    // At size 1 this is 0.45, more than the 0.35 at which a wall blocks, so the hero can touch a
    // wall that it can't enter.
    const near = HERO_RADIUS * hero.size + 0.1;
    return (
      Math.abs(x) < width / 2 + near &&
      Math.abs(z) < depth / 2 + near &&
      y < height + 0.15 &&
      y + HERO_HEIGHT * hero.size > -0.05
    );
  };

  const walk = (dt: number, { x: aside, z: ahead, jump }: Steering) => {
    const isFrozen = seconds < frozenUntil;
    const fast = (player.speed ?? 7) * pace;
    const wanted: Vec3 = isFrozen ? [0, 0, 0] : [aside * fast, 0, (player.autoRun ? 1 : ahead) * fast];
    // A boost or a push fades; on the ground the feet decide.
    const grip = Math.min(1, dt * (hero.isOnGround ? 12 : 3));
    const blend = (old: number, next: number) => old + (next - old) * grip;
    let [vx, vy, vz] = hero.speed;
    vx = blend(vx, wanted[0]);
    vz = blend(vz, wanted[2]);
    if (jump && !isFrozen && jumpsLeft > 0) {
      vy = player.jump ?? 9;
      jumpsLeft--;
      hero.isOnGround = false;
    }
    // Pulls on the ground as well. The small downward speed makes the landing check below succeed
    // again in each step.
    vy -= GRAVITY * (player.gravity ?? 1) * weight * dt;
    if (Math.hypot(vx, vz) > 0.5) hero.yaw = (Math.atan2(vx, vz) * 180) / Math.PI;

    const [x, y, z] = hero.at;
    // Each axis is tested by itself, so a hero who walks into a wall at an angle slides along it.
    if (isBlocked([x + vx * dt, y, z])) vx = 0;
    if (isBlocked([x + vx * dt, y, z + vz * dt])) vz = 0;
    hero.at = [x + vx * dt, y, z + vz * dt];

    // Looks from the height before the fall. A top at 0 still catches feet that go from 0.3 to
    // −0.2 in one step.
    const { height, piece } = groundBelow(y);
    const next = y + vy * dt;
    hero.isOnGround = vy <= 0 && next <= height;
    hero.at = [hero.at[0], hero.isOnGround ? height : next, hero.at[2]];
    hero.speed = [vx, hero.isOnGround ? 0 : vy, vz];
    if (!hero.isOnGround) return;
    jumpsLeft = player.jumps ?? 1;
    if (piece) stand(piece, dt);
  };
  const stand = (piece: Piece, dt: number) => {
    const { conveyor, crumble } = piece.object.behaviors;
    // How far the piece has slid during this step. Only X and Z are added, since groundBelow
    // already follows its height.
    const carried = slideOf(piece.object, seconds).map(
      (side, axis) => side - (slideOf(piece.object, seconds - dt)[axis] ?? 0),
    ) as Vec3;
    hero.at = plus(hero.at, [carried[0], 0, carried[2]]);
    if (conveyor) {
      const [x, , z] = forwardOf(piece);
      const far = (conveyor.speed ?? 3) * dt;
      hero.at = plus(hero.at, [x * far, 0, z * far]);
    }
    if (!crumble) return;
    // The time goes on when the hero steps off, but the piece falls only while it is stood on.
    const since = stoodOn.get(piece) ?? seconds;
    stoodOn.set(piece, since);
    if (seconds - since < (crumble.delay ?? 0.6)) return;
    fallen.set(piece, seconds + (crumble.respawn ?? 4));
    stoodOn.delete(piece);
  };

  const countScore = () => {
    if (scoring.mode === 'distance') score = Math.max(score, Math.floor(hero.at[2] - start[2]));
    const path = scoring.mode === 'path' && pieces.filter(({ object }) => object.id === scoring.path);
    // Next to two steps, the later one counts. In the air or off the path, the score stays as it
    // is, and walking back down lowers it.
    const step = path && hero.isOnGround ? path.findLastIndex(isTouching) : -1;
    if (step >= 0) score = step + 1;
  };
  const judge = () => {
    const wanted = goal();
    if (wanted <= 0) return;
    if (score < wanted) heldSince = null;
    else if (seconds - (heldSince ??= seconds) >= (scoring.hold ?? 0)) win();
  };
  const watchTheClock = (dt: number) => {
    for (const rule of game.rules) {
      const { type, seconds: each = 10 } = rule.when;
      const before = seconds - dt - roundBegan;
      // Runs the rule when the step crosses a multiple of its period: with 10 seconds, going from
      // 9.8 to 10.3 does. A step across several multiples still runs it once.
      if (type === 'every' && Math.floor(before / each) < Math.floor((seconds - roundBegan) / each))
        run(rule);
    }
    const limit = scoring.timeLimit ?? 0;
    if (limit === 0 || seconds - roundBegan < limit) return;
    hear('timeup');
    // A rule may have begun another round by now.
    if (seconds - roundBegan >= limit) beginRound();
  };

  respawn();
  // The start rules may call `tell` before the caller has received the round.
  hear('start');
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
      return goal();
    },
    get secondsLeft() {
      const { timeLimit = 0 } = scoring;
      return timeLimit > 0 ? Math.max(0, timeLimit - (seconds - roundBegan)) : null;
    },
    isShown: isVisible,
    step(dt, steering) {
      seconds += dt;
      for (const spell of spells.filter(({ until }) => until <= seconds)) spell.end();
      spells = spells.filter(({ until }) => until > seconds);
      spawned = spawned.filter(({ until }) => until > seconds);
      walk(dt, steering);
      // Goes through a copy, so pieces spawned by a touch wait for the next step. Whether a piece
      // is touched is checked only at its turn, with the hero where earlier touches have put it.
      for (const piece of [...pieces, ...spawned]) {
        if (!piece.object.behaviors.ghost && isVisible(piece) && isTouching(piece)) touch(piece);
      }
      if (hero.at[1] < (world.killY ?? -12)) {
        hear('fall');
        hurt();
      }
      countScore();
      judge();
      watchTheClock(dt);
    },
    fire(ruleId, viewer) {
      const rule = game.rules.find(({ id }) => id === ruleId);
      // Ignores unknown ids and rules that viewers can't fire. The others act at once, between two
      // steps.
      if (rule && isViewersRule(rule)) run(rule, viewer);
    },
  };
}

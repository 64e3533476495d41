import { likeMeter } from '../../../shared/widgets/likeMeter.ts';
import {
  createRateLimit,
  counter,
  find,
  persistState,
  on,
  particles,
  replay,
  createRoomLikeTotal,
  readSettings,
  sfx,
  shot,
  t,
  useAudio,
} from '../../kit/kit.ts';
import { type Move, countPunch, goalBar, goalLabel } from '../goal_rounds/goalBar.ts';
import { goalParty } from '../goal_rounds/goalParty.ts';
import { goalSequence } from '../goal_rounds/goalSequence.ts';
import { goalTally } from '../goal_rounds/goalTally.ts';
import { floatingHearts } from './floatingHearts.ts';

/** A heart that hops for hours would tire everybody. */
const HOP_MS = 2600;
const BLINK_MS = [3200, 7000] as const;
/** A page that takes another one's place at once has missed nothing. */
const AWAY_MS = 5000;

const config = readSettings(likeMeter);
const widget = find('.goal');
const mascot = document.querySelector('.mascot') as SVGElement;
const label = find('.label');
const round = find('.round');
const target = find('.target');
const bar = find('.goal-bar');

const field = particles(find<HTMLCanvasElement>('.wk-particles'), { max: 240 });
const tally = goalTally(config);
const { move: moveBar, squash } = goalBar(bar);
const float = floatingHearts(find('.hearts'), mascot);
const showCount = counter(find('.count > b'), { duration: 420 });
const punchCount = countPunch(find('.count'), { gapMs: 120, calmMs: 500 });
const mayBeat = createRateLimit(240);

const fitLabel = goalLabel(label);

const paint = (move: Move, gained: number): void => {
  moveBar(tally.share(), move, gained / tally.target());
  showCount(tally.shown(), gained === 0);
  target.textContent = `/ ${tally.target().toLocaleString()}`;
  round.textContent = t('common.round', { n: tally.number() });
  round.hidden = tally.number() === 1;
  if (move === 'drain') replay(round, 'wk-jelly');
  fitLabel(move, tally.shown());
};

const celebrate = (): void => {
  mascot.classList.remove('beat');
  widget.classList.add('done');
  if (config.mode === 'static') setTimeout(() => widget.classList.add('held'), HOP_MS);
  float(9, true);
  if (config.sound) sfx('goal_hit', { vol: 0.9 });
  const heart = mascot.getBoundingClientRect();
  const { right, top, height } = bar.getBoundingClientRect();
  goalParty(field, config.color, {
    ring: { x: heart.left + heart.width / 2, y: heart.top + heart.height / 2, size: heart.width * 0.9 },
    end: new DOMPoint(right - 4, top + height / 2),
    thick: height,
  });
};

const calm = (): void => widget.classList.remove('done');

const show = goalSequence({ ...config, tally, chip: find('.wk-ingame'), paint, celebrate, calm });

/** The likes that this event brings: the room's own total counts, as far as it is known */
const take = (likes: number, roomTotal: number): number => {
  if (roomTotal > 0) return tally.raiseTo(roomTotal);
  tally.add(likes);
  return likes;
};

/** A static goal that was met before this page */
const hold = (isOld: boolean): void => {
  if (isOld) widget.classList.add('done', 'held');
};

let hasHeardTotal = false;
on('like', ({ count, totalLikeCount }) => {
  const likes = Math.max(1, count || 1);
  const roomTotal = likesOf(totalLikeCount);
  if (roomTotal > 0 && !hasHeardTotal) {
    hasHeardTotal = true;
    hold(show.catchUp(roomTotal - likes));
  }
  const gained = take(likes, roomTotal);
  const share = gained / tally.target();
  if (gained > 0) {
    show.gain(gained);
    punchCount(share);
    squash(share);
  }
  // The heart answers everybody, even when the room's total came late.
  if (mayBeat() && !widget.classList.contains('done')) shot(mascot, 'beat', 500);
  float(likes >= 30 ? 3 : likes >= 10 ? 2 : 1);
});

const blinkLater = (): void => {
  const [least, most] = BLINK_MS;
  setTimeout(
    () => {
      shot(mascot, 'blink', 200);
      blinkLater();
    },
    least + Math.random() * (most - least),
  );
};

label.textContent = config.label;
if (config.sound) useAudio(['goal_hit']);
show.open();
persistState({
  save: () => ({ counted: show.tell(), hasHeardTotal, at: Date.now() }),
  restore(told) {
    // Likes that came while the widget was hidden are no news: the next total tells of them, as it does to a new page.
    hasHeardTotal = told.hasHeardTotal && Date.now() - told.at < AWAY_MS;
    hold(show.goOn(told.counted));
  },
});
const likesOf = createRoomLikeTotal();
blinkLater();

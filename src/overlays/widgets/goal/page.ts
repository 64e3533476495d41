import { goal } from '../../../shared/widgets/goal.ts';
import {
  coinsOf,
  combo,
  counter,
  fadeAtFrameEdge,
  find,
  createGoldStarBurst,
  persistState,
  on,
  particles,
  replay,
  readSettings,
  sfx,
  str,
  t,
  text,
  useAudio,
} from '../../kit/kit.ts';
import { HOT_SHARE, type Move, countPunch, goalBar, goalLabel } from '../goal_rounds/goalBar.ts';
import { goalParty } from '../goal_rounds/goalParty.ts';
import { goalSequence } from '../goal_rounds/goalSequence.ts';
import { goalTally } from '../goal_rounds/goalTally.ts';
import { edgeEffects } from './edgeEffects.ts';
import { floatingSum } from './floatingSum.ts';

const SUNBURST_MS = 2400;
const SOURCES = new Map([
  ['likes', { label: 'goal.likes', mark: 'wk-heart' }],
  ['follows', { label: 'goal.follows', mark: 'follows' }],
  ['gifts', { label: 'goal.gifts', mark: 'wk-gift' }],
  ['diamonds', { label: 'goal.diamonds', mark: 'wk-gem' }],
] as const);
type Source = typeof SOURCES extends Map<infer K, unknown> ? K : never;

const config = readSettings(goal);
// As written in the address: a bar for a source that this version doesn't know stands still, instead of counting likes.
const source = str('source', 'likes').toLowerCase() as Source;
const { label: key, mark: picture } = SOURCES.get(source) ?? { label: 'goal.label', mark: '' };

const widget = find('.goal');
const mark = find('.mark');
const label = find('.label');
const round = find('.round');
const target = find('.target');
const sunburst = find('.wk-sunburst');
const stamp = find('.wk-stamp');
const bar = find('.goal-bar');
const lane = find('.lane');

const field = particles(find<HTMLCanvasElement>('.wk-particles'), { max: 320 });
const stars = createGoldStarBurst(field);
const tally = goalTally(config);
const { move: moveBar, squash } = goalBar(bar);
const edge = edgeEffects(field, config.color);
const plus = floatingSum();
const showCount = counter(find('.count > b'), { from: tally.shown() });
const punchCount = countPunch(find('.count'), { gapMs: 110, calmMs: 600 });

const fitLabel = goalLabel(label);

const paint = (move: Move, gained: number): void => {
  const heat = gained / tally.target();
  if (heat >= HOT_SHARE) plus.clear();
  edge.move(tally.share(), move, heat);
  moveBar(tally.share(), move, heat);
  showCount(tally.shown(), gained === 0 && move === 'snap');
  target.textContent = `/ ${tally.target().toLocaleString()}`;
  round.textContent = t('common.round', { n: tally.number() });
  round.hidden = tally.number() === 1;
  if (move === 'drain') replay(round, 'wk-jelly');
  fitLabel(move, tally.shown());
};

let sunset = 0;
const endSunburst = (): void => {
  clearTimeout(sunset);
  sunburst.classList.remove('on');
  // Its rays would turn for nobody.
  sunset = window.setTimeout(() => (sunburst.hidden = true), 450);
};

const celebrate = (): void => {
  widget.classList.add('done');
  stamp.classList.remove('out');
  replay(stamp, 'in');
  if (config.sound) sfx('goal_hit', { vol: 0.9 });
  clearTimeout(sunset);
  sunburst.hidden = false;
  fadeAtFrameEdge(sunburst);
  replay(sunburst, 'on');
  sunset = window.setTimeout(endSunburst, SUNBURST_MS);

  const { right, top, height } = lane.getBoundingClientRect();
  const end = new DOMPoint(right, top + height / 2);
  goalParty(field, config.color, { ring: { x: end.x, y: end.y, size: height * 1.3 }, end, thick: height });
  stars(end.x, end.y, {
    count: 12,
    speed: [110, 260],
    gravity: 380,
    size: [height * 0.22, height * 0.38],
    life: [600, 1000],
    spin: [3, 8],
  });
};

const calm = (): void => {
  widget.classList.remove('done');
  if (stamp.classList.contains('in')) stamp.classList.replace('in', 'out');
  endSunburst();
};

const show = goalSequence({ ...config, tally, chip: find('.wk-ingame'), paint, celebrate, calm });

const add = (amount: number, isTest = false): void => {
  if (!(amount > 0)) return;
  const share = amount / tally.target();
  tally.add(amount, isTest);
  show.gain(amount);
  if (punchCount(share)) replay(mark, 'kick');
  squash(share);
  // Likes come too often for words.
  if (source !== 'likes') plus.add(amount, edge.left(), tally.share);
};

if (picture) {
  mark.classList.add(picture);
  mark.hidden = false;
}
label.textContent = text('label', key);
if (config.sound) useAudio(['goal_hit']);
show.open();

persistState({
  dependsOn: [source, config.start],
  save: show.tell,
  restore(counted) {
    if (!show.goOn(counted)) return;
    widget.classList.add('done');
    stamp.classList.add('in', 'held');
  },
});

const gifts = combo();
if (source === 'likes') on('like', ({ count }) => add(Math.max(1, count || 1)));
if (source === 'follows') on('follow', () => add(1));
if (source === 'gifts') on('gift', (gift) => add(gifts.delta(gift), gift.test));
if (source === 'diamonds') on('gift', (gift) => add(coinsOf(gift, gifts.delta(gift)), gift.test));

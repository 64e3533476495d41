import {
  type Outcome,
  clockFace,
  combo,
  compact,
  countdown,
  crownOf,
  designBox,
  eventKey,
  find,
  fireOutcome,
  fitText,
  goldStars,
  listGlide,
  on,
  particles,
  popText,
  settings,
  sfx,
  shake,
  showTimers,
  sums,
  useAudio,
} from '../../kit/kit.ts';
import { type BoardRow, boardRow } from './boardRow.ts';
import { type Bid, bidOf, contest } from './contest.ts';
import { template } from './settings.ts';

/** How long the winner stays, ms */
const HOLD_MS = 6000;

const config = settings(template);
const card = find('.card');
const list = find('.rows');
const box = designBox(card, { width: template.width, height: template.height, factor: 0.94 });
const stars = goldStars(particles(find<HTMLCanvasElement>('.wk-particles'), { k: box.k }));
const writeTime = clockFace(find('.wk-clock'));
const glide = listGlide();
const crown = crownOf();
const steps = showTimers();
const gifts = combo();
const game = contest();
const rows = new Map<string, BoardRow>();
let outcome: Outcome | undefined;

/** Rows live on from one repaint to the next; only who left the board goes. */
const paint = (bid: Bid): void => {
  const top = game.top();
  glide(list.querySelectorAll<HTMLElement>('.row'), () => {
    for (const [i, { who, score }] of top.entries()) {
      const row = rows.get(who) ?? boardRow(who, bid.gift.profilePicture);
      rows.set(who, row);
      if (who === bid.who) row.score(score);
      if (list.children[i] !== row.element) list.insertBefore(row.element, list.children[i] ?? null);
    }
    for (const [who, { element }] of rows) {
      if (top.some((place) => place.who === who)) continue;
      element.remove();
      rows.delete(who);
    }
  });
};

const gains = sums<string>(650, (who, coins) => {
  popText(rows.get(who)?.element, `+${compact(coins)}`, {
    x: 84,
    y: 30,
    unit: '%',
    size: 24,
    rise: 30,
    most: 3,
  });
});

const take = (bid: Bid): void => {
  const isFirst = !game.isOpen();
  if (!game.bid(bid)) return;
  if (isFirst) clock.start(config.secs * 1000);
  find('.idle').hidden = true;
  paint(bid);
  gains.add(bid.who, bid.coins);
  sfx('pack:coin', { vol: 0.4, gap: 140 });
};

const clock = countdown({
  second: writeTime,
  end() {
    writeTime(0);
    const winner = game.decide();
    const row = winner && rows.get(winner.who);
    if (!row) return;
    const key = eventKey(winner.gift, `win${winner.round}`);
    outcome = fireOutcome(config.wg, config.act, { key, sender: winner.who, test: winner.test, cool: 4000 });
    outcome.show(find('.wk-ingame'));
    row.element.classList.add('hot');
    crown.crown(row.element);
    shake(card);
    const { left, top, height } = row.element.getBoundingClientRect();
    stars(left + height / 2, top + height / 2, { count: 20 });
    sfx('prize_win');
    steps.later(HOLD_MS, startAnew);
  },
});

const startAnew = (): void => {
  outcome?.hide();
  crown.hide();
  rows.clear();
  list.replaceChildren();
  writeTime(config.secs, false);
  find('.idle').hidden = false;
  // What came while the winner was up
  for (const bid of game.next()) take(bid);
};

find('.title').textContent = config.title;
fitText(find('.title'));
writeTime(config.secs, false);
useAudio(['pack:coin', 'prize_win']);
on('gift', (gift) => {
  const count = gifts.delta(gift);
  if (gift.sender && count > 0) take(bidOf(gift, count));
});

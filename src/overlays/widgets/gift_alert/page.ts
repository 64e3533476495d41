import { giftAlert } from '../../../shared/widgets/giftAlert.ts';
import {
  coinsOf,
  confetti,
  createDesignBox,
  find,
  whenComboEnds,
  persistState,
  loadImage,
  on,
  particles,
  preview,
  readSettings,
  sfx,
  createShowTimers,
  useAudio,
} from '../../kit/kit.ts';
import { alertCard } from './alertCard.ts';
import { type Alert, alertOf, enqueue } from './alerts.ts';
import { giftImpact } from './impact.ts';

/** ms that a card stays beyond the streamer's hold, by level */
const EXTRA_HOLD = [0, 900, 2000, 3600] as const;
const EXIT_MS = 320;
const CUES = { pop: 'alert_pop', big: 'alert_big' } as const;

const config = readSettings(giftAlert);
const scene = find('.scene');
scene.classList.add(config.align);
const box = createDesignBox(scene, { width: giftAlert.width, height: giftAlert.height, fillsFrame: true });
const field = particles(find<HTMLCanvasElement>('.wk-particles'), { scale: box.scale });
const impact = giftImpact(field, config.color, box.scale);
const card = alertCard(config.avatars);
const paper = find('.wk-confetti');
const steps = createShowTimers();

let waiting: readonly Alert[] = [];
let showing = false;
/** On screen, and until when by the time of day */
let current: { alert: Alert; until: number } | undefined;

const cue = ({ level }: Alert): void => {
  if (level >= 2) sfx(CUES.big);
  // Never twice the same pitch in a row: small gifts come in quick succession.
  else sfx(CUES.pop, { vol: 0.7, rate: (level === 1 ? 0.9 : 1) * (0.95 + Math.random() * 0.1) });
};

const land = (alert: Alert): void => {
  if (alert.level === 0) return;
  const spot = card.spot();
  impact.rings(spot, alert);
  impact.sparkle(spot, alert.level, alert.gold);
  if (alert.level === 1) return;
  card.light();
  card.shine();
  confetti(paper, alert.level === 3 ? { count: 44, spread: 300 } : { count: 30, spread: 230 });
};

/** Once the first volley has left the frame */
const secondVolley = (alert: Alert): void => {
  confetti(paper, { count: 30, spread: 260 });
  impact.sparkle(card.spot(), 2, alert.gold);
  card.shine();
};

const play = (alert: Alert): void => {
  const { level } = alert;
  const stay = config.hold + EXTRA_HOLD[level];
  showing = true;
  current = { alert, until: Date.now() + stay };
  steps.clear();
  // First of all: whatever fails in a show, the next one still gets its turn.
  steps.schedule(stay, leave);
  steps.schedule(stay / 2, () => {
    // The next card then comes in with its pictures.
    for (const address of [waiting[0]?.avatar, waiting[0]?.img]) void loadImage(address ?? '');
  });
  steps.schedule(level === 0 ? 320 : 230, () => land(alert));
  steps.schedule(level === 0 ? 260 : 300, () => card.countUp(alert.count));
  if (level === 3) {
    steps.schedule(1150, card.hold);
    steps.schedule(stay / 2, () => secondVolley(alert));
  }
  card.enter(alert);
  cue(alert);
};

const leave = (): void => {
  current = undefined;
  steps.schedule(EXIT_MS, () => {
    showing = false;
    next();
  });
  card.leave();
};

const next = (): void => {
  if (showing) return;
  const [first, ...others] = waiting;
  waiting = others;
  if (first) play(first);
  else rest();
};

const sample: Alert = {
  sender: 'your_viewer',
  gift: 'Heart Me',
  count: 5,
  level: 0,
  gold: false,
  avatar: '',
  img: 'art/hearts/red.png',
};

/** Nothing shows between alerts, but for a sample on Studio's canvas, where the streamer has to see the widget. */
const rest = (): void => {
  if (preview) card.present(sample);
  else card.hide();
};

persistState({
  isTransient: () => true,
  save: () => ({ current, waiting }),
  restore(told) {
    ({ current, waiting } = told);
    if (!current) {
      next();
      return;
    }
    showing = true;
    card.present(current.alert);
    steps.schedule(current.until - Date.now(), leave);
  },
});

if (config.sound && config.vol > 0) useAudio(Object.values(CUES));
on(
  'gift',
  whenComboEnds((gift, count) => {
    const alert = gift.sender && alertOf(gift, count, coinsOf(gift, count), config, config.img);
    if (!alert) return;
    waiting = enqueue(waiting, alert);
    next();
  }),
);
rest();

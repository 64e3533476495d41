import { giftAlert } from '../../../shared/widgets/giftAlert.ts';
import {
  coinsOf,
  confetti,
  createScaledBox,
  find,
  whenComboEnds,
  registerRestorableState,
  loadImage,
  on,
  particles,
  preview,
  readSettings,
  sfx,
  createTimerGroup,
  useAudio,
} from '../../kit/kit.ts';
import { createAlertCard } from './alertCard.ts';
import { type Alert, createAlert, enqueue } from './alerts.ts';
import { createGiftImpact } from './giftImpact.ts';

/** How much longer a card stays than the streamer has set, for each level, in ms. */
const EXTRA_HOLD_MS = [0, 900, 2000, 3600] as const;
const EXIT_MS = 320;
const SOUNDS = { pop: 'alert_pop', big: 'alert_big' } as const;

const config = readSettings(giftAlert);
const scene = find('.scene');
scene.classList.add(config.align);
const box = createScaledBox(scene, { width: giftAlert.width, height: giftAlert.height, fillsWindow: true });
const particleField = particles(find<HTMLCanvasElement>('.wk-particles'), { scale: box.scale });
const impact = createGiftImpact(particleField, config.color, box.scale);
const alertCard = createAlertCard(config.avatars);
const confettiLayer = find('.wk-confetti');
const timers = createTimerGroup();

let waitingAlerts: readonly Alert[] = [];
let isShowing = false;
/** The alert on screen, and when it ends, in ms since 1970. */
let currentAlert: { alert: Alert; until: number } | undefined;

/** Plays the sound of an alert. */
const playSound = ({ level }: Alert): void => {
  if (level >= 2) sfx(SOUNDS.big);
  // Small gifts often come in quick succession, so vary the pitch.
  else sfx(SOUNDS.pop, { vol: 0.7, rate: (level === 1 ? 0.9 : 1) * (0.95 + Math.random() * 0.1) });
};

const showImpact = (alert: Alert): void => {
  if (alert.level === 0) return;
  const giftPoint = alertCard.getGiftPicturePosition();
  impact.showRings(giftPoint, alert);
  impact.sparkle(giftPoint, alert.level, alert.gold);
  if (alert.level === 1) return;
  alertCard.startRays();
  alertCard.shine();
  confetti(confettiLayer, alert.level === 3 ? { count: 44, spread: 300 } : { count: 30, spread: 230 });
};

/** Throws confetti again, when the first confetti has left the frame. */
const throwSecondVolley = (alert: Alert): void => {
  confetti(confettiLayer, { count: 30, spread: 260 });
  impact.sparkle(alertCard.getGiftPicturePosition(), 2, alert.gold);
  alertCard.shine();
};

/** Shows an alert with all its effects. */
const showAlert = (alert: Alert): void => {
  const { level } = alert;
  const visibleMs = config.hold + EXTRA_HOLD_MS[level];
  isShowing = true;
  currentAlert = { alert, until: Date.now() + visibleMs };
  timers.clear();
  // Schedule the end first. If something below fails, the next alert is still shown.
  timers.schedule(visibleMs, hideAlert);
  timers.schedule(visibleMs / 2, () => {
    // Load the pictures of the next card in advance.
    for (const url of [waitingAlerts[0]?.avatar, waitingAlerts[0]?.img]) void loadImage(url ?? '');
  });
  timers.schedule(level === 0 ? 320 : 230, () => showImpact(alert));
  timers.schedule(level === 0 ? 260 : 300, () => alertCard.countUp(alert.count));
  if (level === 3) {
    timers.schedule(1150, alertCard.hold);
    timers.schedule(visibleMs / 2, () => throwSecondVolley(alert));
  }
  alertCard.enter(alert);
  playSound(alert);
};

/** Lets the card leave. Then the next alert is shown. */
const hideAlert = (): void => {
  currentAlert = undefined;
  timers.schedule(EXIT_MS, () => {
    isShowing = false;
    showNextAlert();
  });
  alertCard.leave();
};

/** Shows the next alert, unless one is still on screen. */
const showNextAlert = (): void => {
  if (isShowing) return;
  const [nextAlert, ...otherAlerts] = waitingAlerts;
  waitingAlerts = otherAlerts;
  if (nextAlert) showAlert(nextAlert);
  else showIdle();
};

const SAMPLE_ALERT: Alert = {
  sender: 'your_viewer',
  gift: 'Heart Me',
  count: 5,
  level: 0,
  gold: false,
  avatar: '',
  img: 'art/hearts/red.png',
};

/**
 * Between two alerts, there is no card. In Studio's preview, there is an example, so that the streamer can
 * see the widget.
 */
const showIdle = (): void => {
  if (preview) alertCard.showWithoutEntrance(SAMPLE_ALERT);
  else alertCard.hide();
};

registerRestorableState({
  endsSoon: () => true,
  save: () => ({ current: currentAlert, waiting: waitingAlerts }),
  restore(saved) {
    ({ current: currentAlert, waiting: waitingAlerts } = saved);
    if (!currentAlert) {
      showNextAlert();
      return;
    }
    isShowing = true;
    alertCard.showWithoutEntrance(currentAlert.alert);
    timers.schedule(currentAlert.until - Date.now(), hideAlert);
  },
});

if (config.sound && config.vol > 0) useAudio(Object.values(SOUNDS));
on(
  'gift',
  whenComboEnds((gift, count) => {
    const alert = gift.sender && createAlert(gift, count, coinsOf(gift, count), config, config.img);
    if (!alert) return;
    waitingAlerts = enqueue(waitingAlerts, alert);
    showNextAlert();
  }),
);
showIdle();

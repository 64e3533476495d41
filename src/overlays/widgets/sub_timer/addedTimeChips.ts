import {
  createRateLimit,
  avatarFallback,
  find,
  handle,
  lang,
  particles,
  replay,
  setAvatar,
  sfx,
  t,
  createElement,
  tn,
} from '../../kit/kit.ts';
import { formatAddedTime } from './addedTime.ts';
import type { TimeAddition } from './timerState.ts';

const MERGE_MS = 320;
const CHIP_LIFETIME_MS = 1350;
/**
 * How long gifts are added to the same chip at most, in ms. So even in a long rush of gifts, a chip falls
 * into the clock every few seconds.
 */
const MAX_MERGE_MS = 2600;
const FALL_MS = 420;
/** The shortest time between two bursts of stars, in ms. Closer ones would look like a single burst. */
const MIN_SPARKLE_GAP_MS = 50;

interface Chip {
  element: HTMLElement;
  kind: TimeAddition['kind'];
  test: boolean;
  seconds: number;
  likes: number;
  hasReachedLimit: boolean;
  names: Set<string>;
  born: number;
  openUntil: number;
  timer: number;
}

const createPicture = ({ kind, image, who }: TimeAddition): HTMLImageElement => {
  const picture = new Image();
  picture.alt = '';
  if (kind === 'follow' || (kind === 'gift' && !image)) return setAvatar(picture, image, who);
  picture.className = 'whole';
  picture.onerror = () => {
    picture.onerror = null;
    picture.className = '';
    picture.src = avatarFallback(who);
  };
  picture.src = kind === 'like' ? 'art/hearts/red.png' : image;
  return picture;
};

const getChipName = ({ kind, likes, names }: Chip): string => {
  if (kind === 'like') return tn('sub_timer.likes', likes || 100, { count: (likes || 100).toLocaleString() });
  const [firstName = ''] = names;
  return names.size > 1 ? `${handle(firstName)} +${names.size - 1}` : handle(firstName);
};

/**
 * Shows who has added time, in a chip beside the clock. While more gifts come, the chip grows. Then it drops
 * onto the clock's seconds and disappears.
 */
export const createAddedTimeChips = (color: string) => {
  const chipLayer = find('.chips');
  const chipPosition = find('.dock');
  const board = find('.board');
  const hourglass = find('.glass');
  const particleField = particles(find<HTMLCanvasElement>('.wk-particles'), { max: 260 });
  const canTurnHourglass = createRateLimit(480);
  const canSparkle = createRateLimit(MIN_SPARKLE_GAP_MS);
  let hourglassTurns = 0;
  let openChip: Chip | null = null;
  let updateRequestId = 0;

  const updateChip = (chip: Chip): void => {
    const hasAddedTime = chip.seconds > 0.05;
    const label = chip.test ? 'test' : chip.hasReachedLimit && hasAddedTime ? 'max' : '';
    const amount = createElement(
      'b',
      'amount wk-num ink-text',
      hasAddedTime ? formatAddedTime(chip.seconds, lang) : t('common.max'),
    );
    const name = createElement('span', 'who wk-line', getChipName(chip));
    name.dir = 'auto';
    chip.element.lastElementChild?.replaceChildren(
      createElement(
        'span',
        'line',
        amount,
        ...(label ? [createElement('i', `mark ${label}`, t(`common.${label}`))] : []),
      ),
      name,
    );
  };

  const closeChip = (chip: Chip): void => {
    clearTimeout(chip.timer);
    if (openChip === chip) {
      if (updateRequestId) updateChip(chip);
      openChip = null;
    }
    chip.element.classList.remove('grows');
    chip.element.classList.add('falls');
    setTimeout(() => chip.element.remove(), FALL_MS);
  };

  const createChip = (addition: TimeAddition): Chip => {
    const { right, top, width, height } = chipPosition.getBoundingClientRect();
    const element = createElement(
      'div',
      'chip',
      createElement('span', 'face', createPicture(addition)),
      createElement('span', 'words'),
    );
    Object.assign(element.style, {
      right: `${Math.max(2, window.innerWidth - right)}px`,
      top: `${top + height / 2}px`,
      width: `${Math.max(40, width)}px`,
      fontSize: `${Math.max(10, 0.4 * height)}px`,
    });
    chipLayer.append(element);
    const { kind, test } = addition;
    const createdAt = performance.now();
    return {
      element,
      kind,
      test,
      seconds: 0,
      likes: 0,
      hasReachedLimit: false,
      names: new Set(),
      born: createdAt,
      openUntil: 0,
      timer: 0,
    };
  };

  const sparkle = (isBig: boolean): void => {
    const { right, top, width, height } = board.getBoundingClientRect();
    particleField.burst(right - 0.2 * width, top + 0.45 * height, {
      kind: 'star',
      count: isBig ? 12 : 5,
      speed: [140, isBig ? 380 : 260],
      size: [0.06 * height, (isBig ? 0.13 : 0.1) * height],
      gravity: 480,
      life: [520, 900],
      spin: 7,
      colors: [color, '#ffffff', '#ffd75e'],
    });
  };

  /**
   * Updates the chip in the next frame. An update for each gift would stop the clock in a rush, because each
   * one measures the page.
   */
  const scheduleUpdate = (): void => {
    updateRequestId ||= requestAnimationFrame(() => {
      updateRequestId = 0;
      if (!openChip) return;
      updateChip(openChip);
      replay(openChip.element, 'grows');
    });
  };

  return (gainedSeconds: number, requestedSeconds: number, addition: TimeAddition): void => {
    const now = performance.now();
    let chip = openChip;
    const isMerged =
      chip?.kind === addition.kind &&
      chip.test === addition.test &&
      now < chip.openUntil &&
      now - chip.born < MAX_MERGE_MS;
    if (!chip || !isMerged) {
      if (chip) closeChip(chip);
      chip = createChip(addition);
      openChip = chip;
    }
    const currentChip = chip;
    currentChip.seconds += gainedSeconds;
    currentChip.likes += addition.likes ?? 0;
    currentChip.hasReachedLimit ||= gainedSeconds < requestedSeconds - 0.05;
    if (addition.who) currentChip.names.add(addition.who);
    currentChip.openUntil = now + MERGE_MS;
    clearTimeout(currentChip.timer);
    currentChip.timer = window.setTimeout(() => closeChip(currentChip), CHIP_LIFETIME_MS);
    if (isMerged) scheduleUpdate();
    else updateChip(currentChip);

    const isBig = gainedSeconds >= 60;
    if (canSparkle()) sparkle(isBig);
    if (canTurnHourglass()) hourglass.style.transform = `rotate(${++hourglassTurns * 180}deg)`;
    if (gainedSeconds > 0)
      sfx('timer_add', { vol: isBig ? 0.7 : 0.42, rate: 0.94 + Math.random() * 0.14, gap: 260 });
  };
};

import type { GiftEvent } from '../../../shared/records/live.ts';
import { giftJar } from '../../../shared/widgets/giftJar.ts';
import {
  createRateLimitedPulse,
  confetti,
  eventKey,
  find,
  fireActionAndShowStatus,
  fitText,
  createAnimationLoop,
  handle,
  isDark,
  registerRestorableState,
  on,
  runNowAndOnResize,
  particles,
  setAvatar,
  readSettings,
  sfx,
  shot,
  createElement,
  useAudio,
} from '../../kit/kit.ts';
import { createJarTokenCounter } from './tokenCounter.ts';
import { type Disc, type JarWalls, STEP_MS, simulateHeapStep } from './heap.ts';

interface Token extends Disc {
  element: HTMLElement;
  /** The viewer whose picture is on the token. */
  face: TokenViewer;
}

type TokenViewer = Pick<GiftEvent, 'sender' | 'nickname' | 'profilePicture'>;

/**
 * A token that will fall into the jar. When the widget's page is reloaded, perhaps in a newer version, it
 * gets these objects. So never rename their fields.
 */
interface Drop {
  gift: GiftEvent;
  /** The token's number within its gift event, from 0. */
  slot: number;
}

/** The time between two tokens of the same gift, in ms. */
const TOKEN_GAP_MS = 90;
/** When the jar is full, it shakes for `SHAKE_MS`. Then it opens, and the tokens fall out for `FALL_MS`. */
const SHAKE_MS = 840;
const FALL_MS = 2200;
const INGAME_CHIP_MS = 3200;
/**
 * How many tokens are drawn, as a share of `config.cap`. A jar that never spills keeps getting tokens. The
 * oldest are removed, because the heap would otherwise grow out of the frame.
 */
const MAX_TOKENS_SHARE = 1.1;
/** The inside of the glass in the drawing in `page.html`, which is 100 wide and 150 high. */
const GLASS = { left: 11.1, right: 88.9, top: 26, floor: 138.9 };

const config = readSettings(giftJar);
const column = find('.column');
const jar = find('.jar');
const tokenLayer = find('.tokens');
const countElement = find('.count');
const labelElement = find('.label');
const particleField = particles(find<HTMLCanvasElement>('.wk-particles'));
const pulseCount = createRateLimitedPulse();
const tokenCounter = createJarTokenCounter(config);
let tokens: Token[] = [];
let walls: JarWalls = { left: 0, right: 1, floor: 1 };
let jarTop = 0;
let frameBottom = 1;
let radius = 12;
/** Whether the jar has no walls at the moment, so that the tokens fall out. */
let isJarOpen = false;

const showCount = (): void => {
  countElement.textContent = `${tokenCounter.count()} / ${config.cap}`;
};

const drawTokens = (): void => {
  for (const { element, x, y } of tokens)
    element.style.transform = `translate(${(x - radius).toFixed(1)}px, ${(y - radius).toFixed(1)}px)`;
};

const removeTokens = (shouldRemove: (token: Token) => boolean): void => {
  for (const token of tokens) if (shouldRemove(token)) token.element.remove();
  tokens = tokens.filter((token) => !shouldRemove(token));
};

let unsimulatedMs = 0;
const loop = createAnimationLoop(
  (seconds) => {
    let isMoving = true;
    for (unsimulatedMs += seconds * 1000; unsimulatedMs >= STEP_MS && isMoving; unsimulatedMs -= STEP_MS) {
      isMoving = simulateHeapStep(tokens, radius, isJarOpen ? undefined : walls);
    }
    if (isJarOpen) removeTokens(({ y }) => y - radius > frameBottom + 60);
    drawTokens();
    return isMoving && tokens.length > 0;
  },
  { firstStepSeconds: STEP_MS / 1000 },
);

const updateLayout = (): void => {
  const width = Math.max(1, tokenLayer.clientWidth);
  const height = Math.max(1, tokenLayer.clientHeight);
  const previousWalls = walls;
  walls = {
    left: (width * GLASS.left) / 100,
    right: (width * GLASS.right) / 100,
    floor: (height * GLASS.floor) / 150,
  };
  // The jar's size may have changed. Move the tokens with it, so that they stay inside.
  for (const token of tokens) {
    token.x =
      walls.left +
      ((token.x - previousWalls.left) / (previousWalls.right - previousWalls.left)) *
        (walls.right - walls.left);
    token.y *= walls.floor / previousWalls.floor;
  }
  jarTop = (height * GLASS.top) / 150;
  frameBottom = height;
  const jarWidth = walls.right - walls.left;
  const tokenArea = (Math.max(1, jarWidth * (walls.floor - jarTop)) * 0.8) / config.cap;
  radius = Math.max(5, Math.min(jarWidth / 4, Math.sqrt(tokenArea / Math.PI) * 1.06));
  const setLength = (name: string, px: number) => column.style.setProperty(name, `${px.toFixed(1)}px`);
  setLength('--size', 2 * radius);
  setLength('--digits', Math.max(9, Math.min(0.13 * width, 0.06 * height)));
  setLength('--letters', Math.max(11, Math.min(0.16 * width, 0.09 * height)));
  setLength('--edge', Math.max(1.5, 0.008 * width));
  drawTokens();
};

const spillTokens = (): void => {
  column.classList.add('spill');
  confetti(find('.wk-confetti'), { count: 46, spread: 300 });
  setTimeout(() => {
    column.classList.remove('spill');
    isJarOpen = true;
    tokenCounter.resetCount();
    showCount();
    for (const token of tokens) {
      token.vx += (Math.random() - 0.5) * 7;
      token.vy -= 3 + Math.random() * 4;
    }
    loop.wake();
  }, SHAKE_MS);
  setTimeout(() => {
    removeTokens(() => true);
    isJarOpen = false;
    tokenCounter.finishSpilling();
    showCount();
  }, SHAKE_MS + FALL_MS);
};

const celebrateFullJar = (gift: GiftEvent, slot: string): void => {
  sfx('jar_full');
  const { w, h } = particleField.size();
  particleField.burst(w / 2, h * 0.2, {
    kind: 'coin',
    count: 18,
    spread: 0.9 * Math.PI,
    speed: [220, 460],
    size: [10, 18],
    life: [800, 1300],
    gravity: 900,
  });
  const { sender, test } = gift;
  // With `cool`, the launcher runs the action only once in this time, even if several copies of the widget
  // request it. The key alone isn't enough: each copy counts from when it was opened, so its jar may be full
  // at another gift.
  const statusDisplay = fireActionAndShowStatus(config.wg, config.fa, {
    key: eventKey(gift, slot),
    sender,
    test,
    cool: 2500,
  });
  statusDisplay.attachStatusChip(find('.wk-ingame'));
  setTimeout(statusDisplay.detachStatusChip, INGAME_CHIP_MS);
};

const createToken = ({ sender, nickname, profilePicture }: TokenViewer, disc: Disc): HTMLElement => {
  const element = createElement(
    'div',
    'token',
    setAvatar(new Image(), profilePicture, handle(sender, nickname)),
  );
  tokens.push({ ...disc, element, face: { sender, nickname, profilePicture } });
  tokenLayer.append(element);
  return element;
};

const dropToken = ({ gift, slot }: Drop): void => {
  if (tokenCounter.isSpilling()) return;
  sfx('jar_drop', { vol: 0.7, rate: 0.9 + Math.random() * 0.2, gap: 70 });
  const freeWidth = Math.max(1, walls.right - walls.left - 2 * radius);
  const element = createToken(gift, {
    x: walls.left + radius + Math.random() * freeWidth,
    // Start at a random height. In a rush of gifts, the tokens would otherwise fall in a row, and overlap on
    // the floor.
    y: jarTop - (1.5 + Math.random()) * radius,
    vx: (Math.random() - 0.5) * 1.6,
    vy: 0.4,
  });
  if (tokens.length > config.cap * MAX_TOKENS_SHARE) tokens.shift()?.element.remove();
  shot(element, 'new', 420);
  const fullJarResult = tokenCounter.addToken();
  showCount();
  pulseCount(countElement, 1.14);
  loop.wake();
  if (!fullJarResult) return;
  celebrateFullJar(gift, `full${fullJarResult.timesFull}:${slot}`);
  if (fullJarResult.isSpilling) spillTokens();
};

const pendingDrops = new Set<Drop>();
const scheduleDrops = (drops: Iterable<Drop>): void => {
  for (const [i, pendingDrop] of [...drops].entries()) {
    pendingDrops.add(pendingDrop);
    setTimeout(() => {
      pendingDrops.delete(pendingDrop);
      dropToken(pendingDrop);
    }, i * TOKEN_GAP_MS);
  }
};

registerRestorableState({
  resetOnChangeOf: [config.mode],
  save: () => ({
    level: tokenCounter.save(),
    walls,
    coming: pendingDrops,
    lying: tokens.map(({ face, x, y }) => ({ face, x, y })),
  }),
  restore(saved) {
    tokenCounter.restore(saved.level);
    showCount();
    const [savedWalls, newWalls] = [saved.walls, walls];
    const savedTokens = tokenCounter.count() > 0 ? saved.lying.slice(-tokenCounter.count()) : [];
    for (const { face, x, y } of savedTokens) {
      const positionShare = (x - savedWalls.left) / (savedWalls.right - savedWalls.left);
      createToken(face, {
        x: newWalls.left + positionShare * (newWalls.right - newWalls.left),
        y: y * (newWalls.floor / savedWalls.floor),
        vx: 0,
        vy: 0,
      });
    }
    loop.wake();
    scheduleDrops(saved.coming);
  },
});

useAudio(['jar_drop', 'jar_full']);
labelElement.textContent = config.label;
countElement.hidden = !config.count;
countElement.classList.toggle('dark', isDark(config.color));
showCount();
runNowAndOnResize(updateLayout);
fitText(labelElement);
// Update the layout when the jar's size changes, for instance because the label needs a second line.
new ResizeObserver(updateLayout).observe(jar);
on('gift', (gift) => {
  if (!gift) return;
  const tokenCount = tokenCounter.addGift(gift);
  scheduleDrops(Array.from({ length: tokenCount }, (_, slot) => ({ gift, slot })));
});

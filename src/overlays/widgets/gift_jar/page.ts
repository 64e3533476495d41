import type { GiftEvent } from '../../../shared/records/live.ts';
import { giftJar } from '../../../shared/widgets/giftJar.ts';
import {
  createLimitedPunch,
  confetti,
  eventKey,
  find,
  fireOutcome,
  fitText,
  createFrameLoop,
  handle,
  isDark,
  persistState,
  on,
  onLayout,
  particles,
  setAvatar,
  readSettings,
  sfx,
  shot,
  createElement,
  useAudio,
} from '../../kit/kit.ts';
import { filling } from './filling.ts';
import { type Disc, type Walls, STEP_MS, stepHeap } from './heap.ts';

interface Token extends Disc {
  element: HTMLElement;
  face: Face;
}

type Face = Pick<GiftEvent, 'sender' | 'nickname' | 'profilePicture'>;

/** A gift's token on its way to the jar */
interface Drop {
  gift: GiftEvent;
  slot: number;
}

/** A combo comes token by token. */
const TOKEN_GAP_MS = 90;
/** The jar shakes, then its walls open, then it is empty. */
const SHAKE_MS = 840;
const FALL_MS = 2200;
const CHIP_MS = 3200;
/** A jar that never spills goes on taking tokens: the first ones make room, or the heap would grow out of the frame. */
const MOST_TOKENS_SHARE = 1.1;
/** Where the glass stands in its drawing of 100 × 150, half its outline taken off */
const GLASS = { left: 11.1, right: 88.9, mouth: 26, floor: 138.9 };

const config = readSettings(giftJar);
const column = find('.column');
const jar = find('.jar');
const layer = find('.tokens');
const count = find('.count');
const label = find('.label');
const coins = particles(find<HTMLCanvasElement>('.wk-particles'));
const punchCount = createLimitedPunch();
const level = filling(config);
let tokens: Token[] = [];
let walls: Walls = { left: 0, right: 1, floor: 1 };
let mouth = 0;
let bottom = 1;
let radius = 12;
let isOpen = false;

const writeCount = (): void => {
  count.textContent = `${level.count()} / ${config.cap}`;
};

const draw = (): void => {
  for (const { element, x, y } of tokens)
    element.style.transform = `translate(${(x - radius).toFixed(1)}px, ${(y - radius).toFixed(1)}px)`;
};

const drop = (gone: (token: Token) => boolean): void => {
  for (const token of tokens) if (gone(token)) token.element.remove();
  tokens = tokens.filter((token) => !gone(token));
};

let owed = 0;
const loop = createFrameLoop(
  (seconds) => {
    let isMoving = true;
    for (owed += seconds * 1000; owed >= STEP_MS && isMoving; owed -= STEP_MS) {
      isMoving = stepHeap(tokens, radius, isOpen ? undefined : walls);
    }
    if (isOpen) drop(({ y }) => y - radius > bottom + 60);
    draw();
    return isMoving && tokens.length > 0;
  },
  { firstStepSeconds: STEP_MS / 1000 },
);

const lay = (): void => {
  const width = Math.max(1, layer.clientWidth);
  const height = Math.max(1, layer.clientHeight);
  const old = walls;
  walls = {
    left: (width * GLASS.left) / 100,
    right: (width * GLASS.right) / 100,
    floor: (height * GLASS.floor) / 150,
  };
  // Whoever lies in the jar stays in it when the streamer gives it another shape.
  for (const token of tokens) {
    token.x = walls.left + ((token.x - old.left) / (old.right - old.left)) * (walls.right - walls.left);
    token.y *= walls.floor / old.floor;
  }
  mouth = (height * GLASS.mouth) / 150;
  bottom = height;
  const across = walls.right - walls.left;
  const area = (Math.max(1, across * (walls.floor - mouth)) * 0.8) / config.cap;
  radius = Math.max(5, Math.min(across / 4, Math.sqrt(area / Math.PI) * 1.06));
  const set = (name: string, px: number) => column.style.setProperty(name, `${px.toFixed(1)}px`);
  set('--size', 2 * radius);
  set('--digits', Math.max(9, Math.min(0.13 * width, 0.06 * height)));
  set('--letters', Math.max(11, Math.min(0.16 * width, 0.09 * height)));
  set('--edge', Math.max(1.5, 0.008 * width));
  draw();
};

const spill = (): void => {
  column.classList.add('spill');
  confetti(find('.wk-confetti'), { count: 46, spread: 300 });
  setTimeout(() => {
    column.classList.remove('spill');
    isOpen = true;
    level.tip();
    writeCount();
    for (const token of tokens) {
      token.vx += (Math.random() - 0.5) * 7;
      token.vy -= 3 + Math.random() * 4;
    }
    loop.wake();
  }, SHAKE_MS);
  setTimeout(() => {
    drop(() => true);
    isOpen = false;
    level.startAnew();
    writeCount();
  }, SHAKE_MS + FALL_MS);
};

const celebrate = (gift: GiftEvent, slot: string): void => {
  sfx('jar_full');
  const { w, h } = coins.size();
  coins.burst(w / 2, h * 0.2, {
    kind: 'coin',
    count: 18,
    spread: 0.9 * Math.PI,
    speed: [220, 460],
    size: [10, 18],
    life: [800, 1300],
    gravity: 900,
  });
  const { sender, test } = gift;
  // Fills are numbered since the page loaded: another copy may count them differently.
  const outcome = fireOutcome(config.wg, config.fa, { key: eventKey(gift, slot), sender, test, cool: 2500 });
  outcome.attachChip(find('.wk-ingame'));
  setTimeout(outcome.detachChip, CHIP_MS);
};

const putToken = ({ sender, nickname, profilePicture }: Face, place: Disc): HTMLElement => {
  const element = createElement('div', 'token', setAvatar(new Image(), profilePicture, handle(sender, nickname)));
  tokens.push({ ...place, element, face: { sender, nickname, profilePicture } });
  layer.append(element);
  return element;
};

const addToken = ({ gift, slot }: Drop): void => {
  if (level.isSpilling()) return;
  sfx('jar_drop', { vol: 0.7, rate: 0.9 + Math.random() * 0.2, gap: 70 });
  const room = Math.max(1, walls.right - walls.left - 2 * radius);
  const element = putToken(gift, {
    x: walls.left + radius + Math.random() * room,
    // Those of a rush would fall as one row, and lie inside each other on the floor.
    y: mouth - (1.5 + Math.random()) * radius,
    vx: (Math.random() - 0.5) * 1.6,
    vy: 0.4,
  });
  if (tokens.length > config.cap * MOST_TOKENS_SHARE) tokens.shift()?.element.remove();
  shot(element, 'new', 420);
  const full = level.add();
  writeCount();
  punchCount(count, 1.14);
  loop.wake();
  if (!full) return;
  celebrate(gift, `full${full.fill}:${slot}`);
  if (full.spills) spill();
};

const coming = new Set<Drop>();
const dropAll = (drops: Iterable<Drop>): void => {
  for (const [i, drop] of [...drops].entries()) {
    coming.add(drop);
    setTimeout(() => {
      coming.delete(drop);
      addToken(drop);
    }, i * TOKEN_GAP_MS);
  }
};

persistState({
  dependsOn: [config.mode],
  save: () => ({
    level: level.tell(),
    walls,
    coming,
    lying: tokens.map(({ face, x, y }) => ({ face, x, y })),
  }),
  restore(told) {
    level.goOn(told.level);
    writeCount();
    const [from, to] = [told.walls, walls];
    const lying = level.count() > 0 ? told.lying.slice(-level.count()) : [];
    for (const { face, x, y } of lying) {
      const share = (x - from.left) / (from.right - from.left);
      putToken(face, {
        x: to.left + share * (to.right - to.left),
        y: y * (to.floor / from.floor),
        vx: 0,
        vy: 0,
      });
    }
    loop.wake();
    dropAll(told.coming);
  },
});

useAudio(['jar_drop', 'jar_full']);
label.textContent = config.label;
count.hidden = !config.count;
count.classList.toggle('dark', isDark(config.color));
writeCount();
onLayout(lay);
fitText(label);
// The jar takes what the caption leaves.
new ResizeObserver(lay).observe(jar);
on('gift', (gift) => {
  if (!gift) return;
  const fresh = level.tokensOf(gift);
  dropAll(Array.from({ length: fresh }, (_, slot) => ({ gift, slot })));
});

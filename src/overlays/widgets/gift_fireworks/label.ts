import { handle, t, tInto, createElement } from '../../kit/kit.ts';
import { type Rocket, popSize } from './rockets.ts';

const MOST = 3;
const LIFE_MS = 2450;
/** The largest that its entrance makes it */
const SWELL = 1.16;

interface Line {
  /** Its middle, and all of its width and height */
  x: number;
  y: number;
  width: number;
  height: number;
}

/** The height nearest to the wanted one at which a label covers no other; nothing when the frame has none left. */
export const freeHeight = (line: Line, others: readonly Line[], frame: number): number | undefined => {
  // They swell, and rise while they stand.
  const gap = (other: Line): number => (SWELL * (line.height + other.height)) / 2 + 0.5 * other.height;
  const beside = others.filter(({ x, width }) => Math.abs(x - line.x) < (SWELL * (width + line.width)) / 2);
  const isFree = (y: number): boolean =>
    y >= line.height &&
    y <= frame - 0.75 * line.height &&
    beside.every((one) => Math.abs(one.y - y) >= gap(one) - 0.01);
  return [line.y, ...beside.flatMap((one) => [one.y + gap(one), one.y - gap(one)])]
    .sort((a, b) => Math.abs(a - line.y) - Math.abs(b - line.y))
    .find(isFree);
};

/** Says under a burst who sent it; `least` is the worth from which one does, or -1 for never. */
export const burstLabels = (host: HTMLElement, { least, scale }: { least: number; scale: number }) => {
  const isNamed = ({ shell }: Rocket): boolean =>
    least >= 0 &&
    shell.worth >= least &&
    shell.hasLabel &&
    shell.who !== '' &&
    !shell.isSilent &&
    !shell.isMixed &&
    host.childElementCount < MOST;

  const lines = new Map<HTMLElement, Line>();

  return (rocket: Rocket): void => {
    if (!isNamed(rocket)) return;
    const { x, y, radius, tier, shell } = rocket;
    const { innerWidth: w, innerHeight: h } = window;
    const who = createElement('b', 'who', handle(shell.who));
    who.dir = 'auto';
    const gift = createElement('bdi', '', shell.gift || t('common.aGift'));
    const label = tInto(createElement('div', 'label ink-text'), 'gift_fireworks.sent', { who, gift });
    if (shell.count > 1) label.append(` ×${shell.count}`);

    let size = Math.max(13, Math.min(34, Math.min(w, h) * 0.042 * Math.sqrt(scale) * (1 + 0.3 * tier)));
    label.style.fontSize = `${size}px`;
    host.append(label);
    if (label.offsetWidth > 0.8 * w) {
      size *= (0.8 * w) / label.offsetWidth;
      label.style.fontSize = `${size}px`;
    }
    const room = (label.offsetWidth * SWELL) / 2 + 6;
    const left = Math.max(room, Math.min(w - room, x));
    const under = Math.max(0.42 * radius, popSize(rocket) / 2 + 0.75 * size);
    const line = {
      x: left,
      y: Math.min(h - 0.9 * size, y + under),
      width: label.offsetWidth,
      height: label.offsetHeight,
    };
    const top = freeHeight(line, [...lines.values()], h);
    if (top === undefined) {
      label.remove();
      return;
    }
    lines.set(label, { ...line, y: top });
    label.style.left = `${left}px`;
    label.style.top = `${top}px`;
    setTimeout(() => {
      lines.delete(label);
      label.remove();
    }, LIFE_MS);
  };
};

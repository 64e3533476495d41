import { createElement } from '../../kit/kit.ts';
import type { Figure, Spot } from './figures.ts';
import type { PullerMotion } from './motion.ts';

export interface TeamLook {
  color: string;
  art: Figure;
  pictures: { pull: string; win: string };
  isMirrored: boolean;
  filter: string;
}

export interface Puller {
  element: HTMLElement;
  art: Figure;
  /** In px of the scene: its box at rest */
  size: { left: number; top: number; width: number; height: number };
  /** Where that box is now */
  place: { x: number; y: number };
  lay(): void;
  /** `width` is the scene's: nobody is jerked out of it */
  draw(motion: PullerMotion, rig: number, width: number): void;
  cheer(how: 'won' | 'settled' | ''): void;
}

const picture = (cls: string, address: string): HTMLImageElement => {
  const image = new Image();
  image.alt = '';
  image.className = cls;
  image.src = address;
  return image;
};

const rotated = ([x, y]: Spot, [cx, cy]: Spot, degrees: number): Spot => {
  const cos = Math.cos((degrees * Math.PI) / 180);
  const sin = Math.sin((degrees * Math.PI) / 180);
  return [cx + (x - cx) * cos - (y - cy) * sin, cy + (x - cx) * sin + (y - cy) * cos];
};

/**
 * What a fallen figure is moved by, px, so that whatever part of it is lowest lies where its feet stood: it rolls over
 * what touches the ground.
 */
export const fallenBy = (
  { hull }: Figure,
  { width, height }: { width: number; height: number },
  degrees: number,
): Spot => {
  if (degrees === 0) return [0, 0];
  const middle: Spot = [width / 2, height / 2];
  const lowest = (turn: number): number =>
    Math.max(...hull.map(([x, y]) => rotated([x * width, y * height], middle, turn)[1]));
  return [
    Math.sign(degrees) * 0.16 * width * Math.min(1, Math.abs(degrees) / 80),
    lowest(0) - lowest(degrees),
  ];
};

/** How far a figure reaches out of its box, px, when it leans back by so many degrees. */
export const overhang = (
  { art, size: { width, height } }: Pick<Puller, 'art' | 'size'>,
  lean: number,
): number => {
  const pivot: Spot = [art.pivot[0] * width, art.pivot[1] * height];
  const reach = art.hull.map(([x, y]) => rotated([x * width, y * height], pivot, lean)[0]);
  return Math.max(0, lean < 0 ? -Math.min(...reach) : Math.max(...reach) - width);
};

/** A spot of the figure in the scene, however it leans, hops or lies. */
export const spotOf = ({ art, size, place }: Puller, { lean, fall }: PullerMotion, spot: Spot): Spot => {
  const { width, height } = size;
  const by = fallenBy(art, size, fall.at);
  const [x, y] = rotated([spot[0] * width, spot[1] * height], [width / 2, height / 2], fall.at);
  const pivot: Spot = [art.pivot[0] * width, art.pivot[1] * height];
  const [leantX, leantY] = rotated([x + by[0], y + by[1]], pivot, lean.at);
  return [place.x + leantX, place.y + leantY];
};

/** One team's figure: four boxes in each other, each with a move of its own. */
export const puller = ({ art, pictures, isMirrored, filter }: TeamLook, side: 'a' | 'b'): Puller => {
  const pull = picture(isMirrored ? 'pull mirrored' : 'pull', pictures.pull);
  const win = picture('win', pictures.win);
  const fall = createElement('div', 'fall', createElement('div', 'breath', pull, win));
  const lean = createElement('div', 'lean', fall);
  const element = createElement('div', `puller ${side}`, createElement('i', 'shadow'), lean);
  element.style.setProperty('--tint', filter);
  element.style.setProperty('--body', String(art.body));
  element.style.setProperty('--feet', String(art.feet));
  lean.style.transformOrigin = art.pivot.map((at) => `${(at * 100).toFixed(1)}%`).join(' ');
  const size = { left: 0, top: 0, width: 0, height: 0 };
  const place = { x: 0, y: 0 };

  return {
    element,
    art,
    size,
    place,
    lay() {
      element.style.width = `${size.width.toFixed(1)}px`;
      element.style.height = `${size.height.toFixed(1)}px`;
      element.style.setProperty('--win', `${(1.02 * size.height * art.winAspect).toFixed(1)}px`);
    },
    draw(motion, rig, width) {
      const out = overhang({ art, size }, motion.lean.at);
      const x = size.left + rig + motion.aside;
      place.x = motion.lean.at < 0 ? Math.max(out, x) : Math.min(width - size.width - out, x);
      place.y = size.top + motion.hop.at;
      element.style.transform = `translate(${place.x.toFixed(1)}px, ${place.y.toFixed(1)}px)`;
      lean.style.transform = `rotate(${motion.lean.at.toFixed(2)}deg)`;
      const [fallenX, fallenY] = fallenBy(art, size, motion.fall.at);
      fall.style.transform =
        motion.fall.at === 0
          ? ''
          : `translate(${fallenX.toFixed(1)}px, ${fallenY.toFixed(1)}px) rotate(${motion.fall.at.toFixed(1)}deg)`;
    },
    cheer(how) {
      element.classList.toggle('won', how !== '');
      element.classList.toggle('settled', how === 'settled');
    },
  };
};

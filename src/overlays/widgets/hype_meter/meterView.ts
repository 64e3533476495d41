import { find, shot, t, createElement } from '../../kit/kit.ts';

const SOCKETS = 5;
/** The mascot grows with each level, up to the height of its place. */
const SIZES = [0.66, 0.74, 0.82, 0.91, 1] as const;

/** Alike on every surface, and after every reload: only which of them burn changes. */
const ember = (group: number, j: number, isVertical: boolean): HTMLElement => {
  const m = 3 * group + j;
  const isRight = (group + j) % 2 === 1;
  const place = isVertical
    ? {
        x: isRight ? '96%' : '4%',
        y: ['30%', '55%', '78%'][j],
        drift: `${(isRight ? 1 : -1) * (0.2 + 0.05 * j)}em`,
        rise: `${0.12 + 0.04 * j}em`,
      }
    : {
        x: ['24%', '52%', '78%'][j],
        y: '8%',
        drift: `calc(${(j - 1) * 0.05}em + ${group % 2 === 1 ? 2 : -2}px)`,
        rise: `${0.34 + 0.07 * j}em`,
      };
  const spark = createElement('i', 'ember');
  const style = { ...place, period: `${1.5 + ((0.37 * m) % 0.9)}s`, delay: `${(0.53 * m) % 1.6}s` };
  for (const [name, value] of Object.entries(style)) spark.style.setProperty(`--${name}`, value ?? '');
  return spark;
};

type Pose = 'pop' | 'pump' | 'down' | 'jump';
const POSES: readonly Pose[] = ['pop', 'pump', 'down', 'jump'];

/** The meter as it is seen: how full, how hot, and what its mascot does. */
export const meterView = (isVertical: boolean) => {
  const root = find('.hype');
  root.classList.toggle('vertical', isVertical);
  const sockets = Array.from({ length: SOCKETS }, (_, i) => {
    const heat = createElement('div', 'heat', createElement('i', 'ramp'), createElement('i', 'stripes'));
    const socket = createElement('div', 'socket', heat, ...[0, 1, 2].map((j) => ember(i, j, isVertical)));
    socket.style.setProperty('--i', String(i));
    return socket;
  });
  find('.sockets').append(...sockets);
  const sprites = SIZES.map((size, i) => {
    const sprite = new Image();
    sprite.alt = '';
    sprite.src = `art/hype/lvl${i + 1}.png`;
    // A flame that can't be had is none, not a torn picture.
    sprite.onerror = () => sprite.remove();
    sprite.style.setProperty('--size', String(size));
    return sprite;
  });
  find('.idle').append(...sprites);

  const edge = find('.edge');
  const fuse = find('.fuse');
  const chip = find('.level');
  const pose = find('.pose');
  const fills = sockets.map(() => -1);
  let busyUntil = 0;

  return {
    root,
    sockets,
    fuse,
    mascot: find('.mascot'),
    /** Of the fuse's way, px */
    length: () => (isVertical ? edge.offsetHeight : edge.offsetWidth),
    lit: () => fills.filter((fill) => fill >= 0.999).length,

    /** Answers the sockets that have just become full */
    fill(share: number): HTMLElement[] {
      const ignited: HTMLElement[] = [];
      for (const [i, socket] of sockets.entries()) {
        const fill = Math.round(Math.min(1, Math.max(0, share * SOCKETS - i)) * 1000) / 1000;
        if (fill === fills[i]) continue;
        if (fill >= 0.999 && (fills[i] ?? 0) < 0.999) ignited.push(socket);
        fills[i] = fill;
        socket.style.setProperty('--fill', `${fill * 100}%`);
        socket.classList.toggle('on', fill > 0);
        socket.classList.toggle('full', fill >= 0.999);
      }
      edge.style.setProperty('--at', Math.min(1, share).toFixed(4));
      fuse.classList.toggle('on', share > 0.004 && share < 0.999);
      return ignited;
    },

    level(level: number, isMax: boolean): void {
      root.dataset.level = String(level);
      root.classList.toggle('max', isMax);
      chip.textContent = isMax ? t('common.max') : t('common.lvN', { n: level });
      for (const [i, sprite] of sprites.entries()) sprite.classList.toggle('on', i === level - 1);
    },

    slamChip: () => shot(chip, 'wk-slam', 560),

    /** One at a time. Small ones don't cut a large one short: `keepMs` is how long it lasts */
    strike(next: Pose, keepMs = 0): void {
      const now = performance.now();
      if (keepMs === 0 && now < busyUntil) return;
      if (keepMs > 0) busyUntil = now + keepMs;
      for (const other of POSES) if (other !== next) pose.classList.remove(other);
      shot(pose, next, 1000);
    },
  };
};

export type MeterView = ReturnType<typeof meterView>;

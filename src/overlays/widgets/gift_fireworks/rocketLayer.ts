import {
  type ParticleField,
  ease,
  createAnimationLoop,
  loadImage,
  prefersReducedMotion,
  createSharpCanvas,
} from '../../kit/kit.ts';
import { BIG } from './burstSize.ts';
import { type FlightPath, createFlightPath } from './flightPath.ts';
import { drawIcon, withOpacity } from './drawIcon.ts';
import type { RocketGift } from './rocketGifts.ts';

/** The colors of a rocket and its burst. */
export type Palette = readonly [main: string, light: string, extra: string];

const PALETTES: readonly Palette[] = [
  ['#ffd166', '#fff3c4', '#ff9f1c'],
  ['#ff5a8a', '#ffd1e0', '#ffffff'],
  ['#4fd8f5', '#c8f4ff', '#ffffff'],
  ['#8cff6a', '#e8ffd9', '#ffd166'],
  ['#b18bff', '#ead9ff', '#ff8fd0'],
  ['#ff6b4a', '#ffd166', '#fff3c4'],
  ['#ffffff', '#ffe9a8', '#c8f4ff'],
];
/** How many points a rocket's tail has. They are 1/60 s apart. */
const TRAIL_POINTS = 18;
/** How many sparks fall from a flying rocket each second. */
const SPARKS_PER_SECOND = 30;

/** A rocket on its flight path, with the gift that it carries. */
export interface Rocket extends FlightPath {
  gift: RocketGift;
  palette: Palette;
  /** The present position, in px. */
  x: number;
  y: number;
  /** Whether the burst has all effects. See `BIG`. */
  isBig: boolean;
}

interface FlyingRocket extends Rocket {
  /** Null until the picture has loaded. */
  picture: HTMLImageElement | null;
  /** The time since the launch, in seconds. */
  age: number;
  /** A random phase for the rocket's sway, so that rockets don't sway together. */
  swayPhase: number;
}

/** The gift's picture, which grows and fades in the middle of its burst. */
interface BurstPicture {
  rocket: FlyingRocket;
  size: number;
  /**
   * How large the picture gets when the rocket bursts, as a multiple of `size`. Afterwards it grows slowly.
   */
  peak: number;
  /** The time since the burst, in seconds. The picture disappears when it reaches `life`. */
  age: number;
  life: number;
}
/** The flash of light behind the gift's picture when a rocket bursts. */
interface Flash {
  x: number;
  y: number;
  radius: number;
  color: string;
  age: number;
  life: number;
}

type Pen = CanvasRenderingContext2D;

/** Returns how large the gift's picture gets when the rocket bursts, in px. */
export const getBurstPictureSize = ({ size, isBig, tier }: Rocket): number =>
  size * (isBig ? 1.2 : 0.95) * (1.15 + 0.4 * tier);

/** Returns where the rocket is `age` seconds after its launch. */
const getPosition = ({ start, apex, size, durationSeconds, swayPhase }: FlyingRocket, age: number) => {
  const progress = Math.min(1, age / durationSeconds);
  const sway = Math.sin(swayPhase + age / 0.09) * 0.06 * size * (1 - progress);
  return {
    x: start.x + (apex.x - start.x) * ease.inOutSine(progress) + sway,
    y: start.y + (apex.y - start.y) * ease.outQuad(progress),
  };
};

/** Draws a rocket's tail as a single shape. With one line per section, the overlaps would be visible. */
const drawTrail = (pen: Pen, rocket: FlyingRocket, progress: number): void => {
  const { age, palette, size, tier } = rocket;
  const pointCount = Math.min(TRAIL_POINTS, Math.floor(60 * age));
  const points = Array.from({ length: pointCount }, (_, i) =>
    getPosition(rocket, age - (pointCount - 1 - i) / 60),
  );
  const tail = points[0];
  const head = points.at(-1);
  if (points.length < 3 || !tail || !head) return;
  const maxWidth = size * (0.2 + 0.08 * tier);
  const brightness = 1 - 0.35 * progress;
  const edges = points.map(({ x, y }, i) => {
    const previous = points[i - 1] ?? tail;
    const next = points[i + 1] ?? head;
    const length = Math.hypot(next.x - previous.x, next.y - previous.y) || 1;
    const halfWidth = (maxWidth * (i / (points.length - 1)) ** 0.85) / length;
    const [dx, dy] = [(previous.y - next.y) * halfWidth, (next.x - previous.x) * halfWidth];
    return [x + dx, y + dy, x - dx, y - dy] as const;
  });
  const gradient = pen.createLinearGradient(tail.x, tail.y, head.x, head.y);
  gradient.addColorStop(0, withOpacity(palette[0], 0));
  gradient.addColorStop(0.55, withOpacity(palette[0], 0.42 * brightness));
  gradient.addColorStop(1, withOpacity(palette[1], 0.9 * brightness));
  pen.save();
  pen.globalCompositeOperation = 'lighter';
  pen.fillStyle = gradient;
  pen.beginPath();
  for (const [x, y] of edges) pen.lineTo(x, y);
  for (const [, , x, y] of edges.reverse()) pen.lineTo(x, y);
  pen.fill();
  pen.beginPath();
  for (const { x, y } of points.slice(Math.floor(0.62 * points.length))) pen.lineTo(x, y);
  pen.lineCap = 'round';
  pen.lineWidth = Math.max(1, 0.42 * maxWidth);
  pen.strokeStyle = withOpacity('#ffffff', 0.8 * brightness);
  pen.stroke();
  pen.restore();
};

const drawFlash = (pen: Pen, { x, y, radius, color, age, life }: Flash): void => {
  const progress = age / life;
  const brightness = (1 - progress) ** 2;
  const currentRadius = radius * (0.6 + 0.6 * progress);
  const gradient = pen.createRadialGradient(x, y, 0, x, y, currentRadius);
  gradient.addColorStop(0, withOpacity('#ffffff', 0.9 * brightness));
  gradient.addColorStop(0.35, withOpacity(color, 0.55 * brightness));
  gradient.addColorStop(1, withOpacity(color, 0));
  pen.save();
  pen.globalCompositeOperation = 'lighter';
  pen.fillStyle = gradient;
  pen.beginPath();
  pen.arc(x, y, currentRadius, 0, 2 * Math.PI);
  pen.fill();
  pen.restore();
};

const drawBurstPicture = (pen: Pen, { rocket, size, peak, age, life }: BurstPicture): void => {
  const progress = age / life;
  const scale = progress < 0.16 ? 0.7 + (peak - 0.7) * (progress / 0.16) : peak + 0.35 * (progress - 0.16);
  const opacity = Math.max(0, Math.min(1, (0.85 - progress) / 0.4));
  drawIcon(pen, {
    picture: rocket.picture,
    x: rocket.x,
    y: rocket.y,
    size: size * scale,
    rotation: Math.sin(9 * progress) * 0.08 * (1 - progress),
    color: rocket.palette[0],
    halo: 'light',
    opacity: opacity ** 2,
  });
};

/**
 * Draws the flying rockets, and the picture and flash of each burst. Sparks are drawn by the `particleField`.
 */
export const createRocketLayer = (
  canvas: HTMLCanvasElement,
  {
    particleField,
    scale,
    onBurst,
  }: { particleField: ParticleField; scale: number; onBurst: (rocket: Rocket) => void },
) => {
  const sharpCanvas = createSharpCanvas(canvas);
  let rockets: FlyingRocket[] = [];
  let burstPictures: BurstPicture[] = [];
  let flashes: Flash[] = [];

  const dropSpark = ({ x, y, size, palette }: FlyingRocket): void => {
    particleField.burst(x, y + 0.32 * size, {
      kind: 'spark',
      count: 1,
      angle: Math.PI / 2,
      spread: 1.1,
      speed: [40, 120],
      gravity: 160,
      drag: 0.94,
      life: [220, 420],
      lineWidth: Math.max(1.2, 0.05 * size),
      colors: palette.slice(0, 2),
    });
  };

  const updateRocket = (pen: Pen, rocket: FlyingRocket, seconds: number): void => {
    const { size, durationSeconds, palette } = rocket;
    const previousSparkCount = Math.floor(SPARKS_PER_SECOND * rocket.age);
    rocket.age += seconds;
    const progress = Math.min(1, rocket.age / durationSeconds);
    const { x, y } = getPosition(rocket, rocket.age);
    const [dx, dy] = [x - rocket.x, y - rocket.y];
    rocket.x = x;
    rocket.y = y;
    drawTrail(pen, rocket, progress);
    if (Math.floor(SPARKS_PER_SECOND * rocket.age) > previousSparkCount && progress < 0.94) dropSpark(rocket);
    const rotation = dx === 0 && dy === 0 ? 0 : 0.35 * Math.atan2(dx, -dy);
    const { picture } = rocket;
    drawIcon(pen, { picture, x, y, size, rotation, color: palette[0], halo: 'dark', hasGlow: true });
  };

  const burstRocket = (rocket: FlyingRocket): void => {
    const { x, y, burstRadius, size, tier, isBig, palette } = rocket;
    flashes.push({
      x,
      y,
      radius: burstRadius * (isBig ? 1.1 : 0.8),
      color: palette[0],
      age: 0,
      life: isBig ? 0.44 : 0.3,
    });
    burstPictures.push({
      rocket,
      size: size * (isBig ? 1.2 : 0.95),
      peak: 1.15 + 0.4 * tier,
      age: 0,
      life: isBig ? 1.3 : 0.7 + 0.3 * tier,
    });
    onBurst(rocket);
  };

  const loop = createAnimationLoop((seconds) => {
    const { pen, w, h } = sharpCanvas;
    if (!pen) return false;
    pen.clearRect(0, 0, w, h);
    const updateAges = <T extends { age: number; life: number }>(items: T[]): T[] => {
      for (const item of items) item.age += seconds;
      return items.filter(({ age, life }) => age < life);
    };
    // Draw the flashes first, so that the pictures appear in front of them.
    flashes = updateAges(flashes);
    for (const flash of flashes) drawFlash(pen, flash);
    for (const rocket of rockets) updateRocket(pen, rocket, seconds);
    burstPictures = updateAges(burstPictures);
    for (const picture of burstPictures) drawBurstPicture(pen, picture);
    const burstingRockets = rockets.filter(({ age, durationSeconds }) => age >= durationSeconds);
    rockets = rockets.filter(({ age, durationSeconds }) => age < durationSeconds);
    for (const rocket of burstingRockets) burstRocket(rocket);
    return rockets.length + burstPictures.length + flashes.length > 0;
  });

  return {
    getFlyingCount: () => rockets.length,
    launch(gift: RocketGift): Rocket {
      const { w, h } = sharpCanvas;
      const flightPath = createFlightPath(
        gift.worth,
        { w, h, scale, isMotionReduced: prefersReducedMotion() },
        Math.random,
      );
      const rocket: FlyingRocket = {
        ...flightPath,
        ...flightPath.start,
        gift,
        isBig: gift.worth >= BIG,
        palette: PALETTES[Math.floor(Math.random() * PALETTES.length)] ?? ['#ffffff', '#ffffff', '#ffffff'],
        picture: null,
        age: 0,
        swayPhase: 2 * Math.PI * Math.random(),
      };
      rockets.push(rocket);
      void loadImage(gift.picture).then((picture) => {
        rocket.picture = picture;
      });
      loop.wake();
      return rocket;
    },
  };
};

import { find, shot, t, createElement } from '../../kit/kit.ts';

/** How many sections the meter has. */
const SECTION_COUNT = 5;
/** The mascot's size at each level, as a share of the available height. */
const MASCOT_SIZES = [0.66, 0.74, 0.82, 0.91, 1] as const;

/**
 * Creates an ember, which rises from a full section. Positions and times are calculated and not random, so
 * that they are the same in all copies of the widget.
 */
const createEmber = (sectionIndex: number, emberIndex: number, isVertical: boolean): HTMLElement => {
  const emberNumber = 3 * sectionIndex + emberIndex;
  const isOnRight = (sectionIndex + emberIndex) % 2 === 1;
  const place = isVertical
    ? {
        x: isOnRight ? '96%' : '4%',
        y: ['30%', '55%', '78%'][emberIndex],
        drift: `${(isOnRight ? 1 : -1) * (0.2 + 0.05 * emberIndex)}em`,
        rise: `${0.12 + 0.04 * emberIndex}em`,
      }
    : {
        x: ['24%', '52%', '78%'][emberIndex],
        y: '8%',
        drift: `calc(${(emberIndex - 1) * 0.05}em + ${sectionIndex % 2 === 1 ? 2 : -2}px)`,
        rise: `${0.34 + 0.07 * emberIndex}em`,
      };
  const element = createElement('i', 'ember');
  const style = {
    ...place,
    period: `${1.5 + ((0.37 * emberNumber) % 0.9)}s`,
    delay: `${(0.53 * emberNumber) % 1.6}s`,
  };
  for (const [name, value] of Object.entries(style)) element.style.setProperty(`--${name}`, value ?? '');
  return element;
};

type Pose = 'pop' | 'pump' | 'down' | 'jump';
const POSES: readonly Pose[] = ['pop', 'pump', 'down', 'jump'];

/** Draws the meter: its sections, the burning fuse at the end of the filled part, and the mascot. */
export const createMeterView = (isVertical: boolean) => {
  const root = find('.hype');
  root.classList.toggle('vertical', isVertical);
  const sections = Array.from({ length: SECTION_COUNT }, (_, i) => {
    const heat = createElement('div', 'heat', createElement('i', 'ramp'), createElement('i', 'stripes'));
    const section = createElement(
      'div',
      'socket',
      heat,
      ...[0, 1, 2].map((j) => createEmber(i, j, isVertical)),
    );
    section.style.setProperty('--i', String(i));
    return section;
  });
  find('.sockets').append(...sections);
  const sprites = MASCOT_SIZES.map((size, i) => {
    const sprite = new Image();
    sprite.alt = '';
    sprite.src = `art/hype/lvl${i + 1}.png`;
    // Remove a picture that can't be loaded, because browsers would show a symbol for broken images.
    sprite.onerror = () => sprite.remove();
    sprite.style.setProperty('--size', String(size));
    return sprite;
  });
  find('.idle').append(...sprites);

  const edge = find('.edge');
  const fillEnd = find('.fuse');
  const levelChip = find('.level');
  const poseElement = find('.pose');
  const fillShares = sections.map(() => -1);
  let busyUntil = 0;

  return {
    root,
    sections,
    fillEnd,
    mascot: find('.mascot'),
    /** Returns the length of the meter, in px. */
    getLength: () => (isVertical ? edge.offsetHeight : edge.offsetWidth),
    countFullSections: () => fillShares.filter((fill) => fill >= 0.999).length,

    /** Fills the sections up to this share of the meter. Returns those that have just become full. */
    showShare(share: number): HTMLElement[] {
      const newlyFull: HTMLElement[] = [];
      for (const [i, section] of sections.entries()) {
        const fillShare = Math.round(Math.min(1, Math.max(0, share * SECTION_COUNT - i)) * 1000) / 1000;
        if (fillShare === fillShares[i]) continue;
        if (fillShare >= 0.999 && (fillShares[i] ?? 0) < 0.999) newlyFull.push(section);
        fillShares[i] = fillShare;
        section.style.setProperty('--fill', `${fillShare * 100}%`);
        section.classList.toggle('on', fillShare > 0);
        section.classList.toggle('full', fillShare >= 0.999);
      }
      edge.style.setProperty('--at', Math.min(1, share).toFixed(4));
      fillEnd.classList.toggle('on', share > 0.004 && share < 0.999);
      return newlyFull;
    },

    showLevel(level: number, isFull: boolean): void {
      root.dataset.level = String(level);
      root.classList.toggle('max', isFull);
      levelChip.textContent = isFull ? t('common.max') : t('common.lvN', { n: level });
      for (const [i, sprite] of sprites.entries()) sprite.classList.toggle('on', i === level - 1);
    },

    slamLevelChip: () => shot(levelChip, 'wk-slam', 560),

    /**
     * Plays an animation of the mascot. `keepMs` protects it for this time: calls without `keepMs` are then
     * ignored.
     */
    playPose(newPose: Pose, keepMs = 0): void {
      const now = performance.now();
      if (keepMs === 0 && now < busyUntil) return;
      if (keepMs > 0) busyUntil = now + keepMs;
      for (const pose of POSES) if (pose !== newPose) poseElement.classList.remove(pose);
      shot(poseElement, newPose, 1000);
    },
  };
};

export type MeterView = ReturnType<typeof createMeterView>;

/*
 * Turns changes of the meter into particles, floating texts, sounds and the mascot's pump pose,
 * while the energy itself is kept elsewhere. Positions and sizes are measured from the view's
 * elements at each call, so effects follow the end of the filled part. Point texts first go
 * through a throttled sum, and give way to LEVEL UP! through the shared `levelTextAt`. A full
 * meter discards the points and texts still waiting or visible before its own bursts start.
 */
import {
  type ParticleField,
  GOLD_COLORS,
  createRateLimit,
  compact,
  find,
  mixHex,
  popText,
  sfx,
  createThrottledSums,
  t,
  burstPresets,
} from '../../kit/kit.ts';
import type { MeterView } from './meterView.ts';

const STAR_COLORS = ['#fff3c4', '#ffd36b', '#ffffff'] as const;
/** How long no other text is shown after LEVEL UP!, in ms. */
const LEVEL_TEXT_MS = 700;

/**
 * Returns window coordinates. `heightShare` runs from 0 at the top edge to 1 at the bottom, so
 * 0.55 lies a little below the middle.
 */
const getCenter = (element: Element, heightShare = 0.5) => {
  const { left, top, width, height } = element.getBoundingClientRect();
  return { x: left + width / 2, y: top + height * heightShare };
};

/** Particles, texts and sounds of the meter. Their sizes depend on the mascot's height. */
export const createHypeEffects = (
  particleField: ParticleField,
  view: MeterView,
  { accent, isVertical }: { accent: string; isVertical: boolean },
) => {
  const colors = ['#fff3c4', '#ffd36b', accent, accent];
  const popupLayer = find('.pops');
  const textArea = find('.band');
  const canShowLikeSparks = createRateLimit(160);
  const canPlayPumpPose = createRateLimit(140);
  // With -Infinity, point texts aren't held back in the first 700 ms of the page, before any LEVEL
  // UP! was shown.
  let levelTextAt = -Infinity;

  // `offsetHeight` ignores CSS transforms, so an element that is scaled by an animation still
  // gives its layout height.
  const getMascotHeight = (): number => view.mascot.offsetHeight;

  /**
   * Returns where a text appears: above the burning end of the filled part, in the free space beside the
   * mascot.
   */
  const getTextPosition = (size: number) => {
    const fillEnd = getCenter(view.fillEnd);
    const textBounds = textArea.getBoundingClientRect();
    if (isVertical) return { x: textBounds.left, y: fillEnd.y + 0.3 * size };
    // Keeps the text away from both ends of the area. With a mascot 200 px high, the margin is 124
    // px. In an area only 200 px wide it is limited to 100 px, so both bounds meet in the middle
    // and never cross.
    const margin = Math.min(0.62 * getMascotHeight(), textBounds.width / 2);
    const x = Math.min(textBounds.right - margin, Math.max(textBounds.left + margin, fillEnd.x));
    return { x, y: textBounds.top + 0.3 * size };
  };

  // One key for all points, so that gifts and follows are added up in the same text.
  const pointTexts = createThrottledSums<'all'>(280, (_, amount) => {
    // Sums that arrive now are dropped and not shown later. The meter has already counted these
    // points, so only the text is lost.
    if (view.root.classList.contains('max') || performance.now() - levelTextAt < LEVEL_TEXT_MS) return;
    const size = Math.max(11, 0.13 * getMascotHeight());
    popText(popupLayer, `+${compact(amount)}`, {
      ...getTextPosition(size),
      size,
      rise: 0.16 * getMascotHeight(),
      drift: (isVertical ? 0.12 : 0.05) * getMascotHeight(),
      dur: 1000,
    });
  });

  const throwSparks = (source: Element, count: number, speed: readonly [number, number]): void => {
    const { x, y } = getCenter(source);
    particleField.burst(x, y, {
      kind: 'spark',
      count,
      colors,
      spread: 1.15 * Math.PI,
      speed,
      gravity: 420,
      life: [380, 760],
      lineWidth: Math.max(2, 0.015 * getMascotHeight()),
    });
  };

  return {
    /** Shows a text such as +50. */
    showPoints: (points: number): void => pointTexts.add('all', points),

    /**
     * Shows that points were added. A like only lets a small light rise. A gift throws sparks, and the more
     * it fills the meter, the more there are.
     */
    showGain(share: number, isLike: boolean): void {
      const { x, y } = getCenter(view.fillEnd);
      if (isLike) {
        // The limit is only asked for likes, so gifts don't use it up.
        if (canShowLikeSparks()) {
          particleField.burst(x, y, {
            kind: 'circle',
            count: 2,
            colors,
            spread: 1.2,
            speed: [20, 60],
            gravity: -90,
            size: [3, 5],
            life: [700, 1100],
            drag: 0.97,
          });
        }
      } else {
        // A share of 0.1 gives 9 sparks and 3 lights. From a share of about 0.38 the count stays
        // at 26, while the top speed still grows until the share is 1.
        const count = Math.round(Math.min(26, Math.max(3, 3 + 60 * share)));
        throwSparks(view.fillEnd, count, [140, 340 + 300 * Math.min(1, share)]);
        particleField.burst(x, y, {
          kind: 'circle',
          count: Math.ceil(count / 3),
          colors,
          spread: 1.4,
          speed: [30, 90],
          gravity: -70,
          size: [3, 6],
          life: [800, 1400],
          wobble: 0.6,
        });
      }
      // Passes no `keepMs`, so the view ignores the pump while a protected pose such as the jump
      // is playing.
      if (canPlayPumpPose()) view.playPose('pump');
    },

    /** Throws sparks from a section of the meter that has become full. */
    showFullSection: (section: Element): void => throwSparks(section, 9, [120, 300]),

    /** Throws stars when a level is reached. */
    showLevelUp(level: number): void {
      const { x, y } = getCenter(view.mascot, 0.55);
      const mascotHeight = getMascotHeight();
      particleField.burst(x, y, {
        kind: 'star',
        count: 8 + 2 * level,
        colors: STAR_COLORS,
        speed: [220, 380],
        gravity: 260,
        size: [6, 11],
        life: [600, 1000],
      });
      // The preset must be spread first, so that the values below replace its own.
      particleField.burst(x, y, {
        ...burstPresets.ring,
        color: '#ffe9b0',
        size: 0.42 * mascotHeight,
        grow: 2.2 * mascotHeight,
        life: 300,
        fade: 0.8,
        lineWidth: Math.max(2, 0.04 * mascotHeight),
      });
    },

    showLevelText(): void {
      // Both kinds of text use `getTextPosition`, so point texts would cover this one if they
      // weren't held back from here on.
      levelTextAt = performance.now();
      sfx('hype_up', { vol: 0.75 });
      const size = Math.max(12, (isVertical ? 0.15 : 0.17) * getMascotHeight());
      popText(popupLayer, t('hype_meter.levelUp'), {
        ...getTextPosition(size),
        size,
        rise: 0.18 * getMascotHeight(),
        dur: 1300,
        color: mixHex(accent, '#ffffff', 0.4, '#ffffff'),
        cls: 'fun',
      });
    },

    /** Celebrates a full meter. */
    showHypeMax(): void {
      // Points added just before must not appear over the celebration. The page has already set
      // the class `max`, which stops later sums as well.
      pointTexts.clear();
      popupLayer.replaceChildren();
      sfx('hype_max', { vol: 0.9 });
      const { x, y } = getCenter(view.mascot, 0.55);
      particleField.burst(x, y, {
        count: 70,
        speed: [260, 620],
        gravity: 520,
        life: [1300, 2100],
        size: [7, 12],
      });
      particleField.burst(x, y, {
        kind: 'star',
        count: 16,
        colors: GOLD_COLORS,
        speed: [240, 440],
        gravity: 320,
        size: [7, 13],
        life: [800, 1300],
      });
      for (const section of view.sections) throwSparks(section, 7, [160, 360]);
    },
  };
};

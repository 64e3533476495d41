/*
 * Draws each creature's name on a small canvas of its own, and places and paints these images in
 * every frame. `redraw` makes the image, `updatePositions` finds its place and `draw` paints it,
 * so they must run in this order. The image holds the name, tier and scale, so a change of these
 * only shows after another `redraw`. Creatures without a tag are skipped.
 */
import { traceRoundBox } from './scenery.ts';
import type { Creature } from './fishSchool.ts';
import { FLOOR, TANK_INSIDE, SURFACE_Y, clamp } from './tank.ts';

const TAG_FONT = '700 14px Fredoka, "Segoe UI", system-ui, sans-serif';
const TAG_HEIGHT = 28;
/**
 * Leaves room for the outlines, which reach beyond the edge of the pill.
 */
const TAG_MARGIN = 3;

interface Tag {
  image: HTMLCanvasElement;
  width: number;
  /** How far the tag has moved down to make room for another one, in design pixels. */
  offset?: number;
  /**
   * The middle of the tag, while `y` is its top edge. Both are 0 until `updatePositions` has run.
   */
  x: number;
  y: number;
}

/** Shortens the text to this many letters. A shortened text ends with "…". */
export const clip = (text: string, maxLetters: number): string => {
  // Splits by visible characters, so an emoji made of several code points counts as one and isn't
  // cut apart. With a limit of 18, a longer name keeps 17 and gets the "…".
  const letters = Array.from(new Intl.Segmenter().segment(text), ({ segment }) => segment);
  return letters.length > maxLetters ? `${letters.slice(0, maxLetters - 1).join('')}…` : text;
};

const getOutlineColor = (tier: number, accent: string): string =>
  tier >= 6 ? '#ffd166' : tier >= 3 ? accent : '#0a0810';

const drawTag = ({ name, tier, test }: Creature, accent: string, scale: number): Tag | undefined => {
  const image = document.createElement('canvas');
  const pen = image.getContext('2d');
  if (!pen) return undefined;
  const label = clip(name, 18);
  // The measured width depends on the font, so it must be set first.
  pen.font = TAG_FONT;
  const width = Math.ceil(pen.measureText(label).width) + 18 + 2 * TAG_MARGIN;
  image.width = Math.max(1, Math.round(width * scale));
  image.height = Math.max(1, Math.round(TAG_HEIGHT * scale));
  // Must come after the resizing, which also resets the scale. From here on, all sizes are in
  // design pixels.
  pen.scale(scale, scale);
  const tracePill = (inset: number): void => {
    const height = TAG_HEIGHT - 2 * inset;
    traceRoundBox(pen, inset, inset, width - 2 * inset, height, height / 2);
  };
  tracePill(TAG_MARGIN);
  pen.fillStyle = test ? 'rgba(20,60,80,.86)' : 'rgba(12,10,22,.80)';
  pen.fill();
  pen.lineWidth = 2.2;
  pen.strokeStyle = getOutlineColor(tier, accent);
  pen.stroke();
  if (tier >= 6) {
    // A thin dark line around the golden one: its middle is 1.6 from the canvas edge, so it covers
    // 1.1 to 2.1.
    tracePill(TAG_MARGIN - 1.4);
    pen.lineWidth = 1;
    pen.strokeStyle = 'rgba(10,8,16,.9)';
    pen.stroke();
  }
  // Resizing the canvas has reset its font.
  pen.font = TAG_FONT;
  pen.textAlign = 'center';
  pen.textBaseline = 'middle';
  pen.fillStyle = tier >= 6 ? '#ffe58a' : '#fff';
  pen.fillText(label, width / 2, TAG_HEIGHT / 2 + 1);
  return { image, width, x: 0, y: 0 };
};

/**
 * Creates the tags with the viewers' names, below their creatures. Each tag is drawn once, and then copied in
 * every frame. If two tags would overlap, the lower one moves down.
 */
export const createNameTags = (accent: string) => {
  const tags = new WeakMap<Creature, Tag>();

  return {
    redraw(creature: Creature, scale: number) {
      const tag = drawTag(creature, accent, scale);
      // Keeps the offset, so that a tag pushed down doesn't jump when it is redrawn.
      const offset = tags.get(creature)?.offset;
      if (tag) tags.set(creature, { ...tag, ...(offset !== undefined && { offset }) });
    },
    updatePositions(creatures: readonly Creature[], now: number, seconds: number) {
      const placedTags: { x: number; top: number; width: number }[] = [];
      // Sorts a copy from top to bottom, because a tag only gives way to those placed before it.
      for (const creature of [...creatures].sort((a, b) => a.y - b.y)) {
        const tag = tags.get(creature);
        if (!tag) continue;
        const { species, ph: phase, evoP: growthProgress, growFrom } = creature;
        // Growing ends early for the tag: with `growFrom` 0.5, the scale is 0.8 at half the
        // progress and 1 at five sixths.
        const scale = growthProgress < 1 ? growFrom + (1 - growFrom) * Math.min(1, 1.2 * growthProgress) : 1;
        const bob = species.octo ? 5 * Math.sin(1.1 * (now + phase)) : 0;
        const defaultY = creature.y + (scale * species.h) / 2 + 2 + bob;
        const halfWidth = tag.width / 2;
        tag.x =
          creature.state === 'leave'
            ? creature.x
            : clamp(creature.x, TANK_INSIDE.left + halfWidth, TANK_INSIDE.right - halfWidth);
        let targetY = defaultY;
        // Moving down may bring the tag onto one that was already checked, so the search repeats
        // until nothing moves, at most four times.
        for (let attempt = 0, hasMoved = true; hasMoved && attempt < 4; attempt++) {
          hasMoved = false;
          for (const { x, top, width } of placedTags) {
            if (Math.abs(x - tag.x) >= (width + tag.width) / 2 - 4) continue;
            if (Math.abs(top - targetY) >= TAG_HEIGHT - 3) continue;
            // A tag aiming at 310 that meets one at 300 goes to 325.
            targetY = top + TAG_HEIGHT - 3;
            hasMoved = true;
          }
        }
        // Beyond 46 the tag would be too far from its creature, so an overlap is accepted.
        const targetOffset = Math.min(46, targetY - defaultY);
        // A new tag starts in place. Later it covers 15% of the remaining way per frame at 60
        // frames per second, and the limit of 1 prevents overshooting after a long frame.
        tag.offset =
          tag.offset === undefined
            ? targetOffset
            : tag.offset + (targetOffset - tag.offset) * Math.min(1, 9 * seconds);
        tag.y = Math.min(FLOOR - TAG_HEIGHT, defaultY + tag.offset);
        // Records where the tag is heading, not where it is now, so that later tags make room for
        // its final place.
        placedTags.push({ x: tag.x, top: defaultY + targetOffset, width: tag.width });
      }
    },
    draw(pen: CanvasRenderingContext2D, creatures: readonly Creature[]) {
      for (const creature of creatures) {
        const tag = tags.get(creature);
        // While a creature falls in, its tag only appears below the surface.
        const alpha =
          creature.alpha * (creature.state === 'drop' ? clamp((creature.y - SURFACE_Y) / 40, 0, 1) : 1);
        if (!tag || alpha <= 0.01) continue;
        pen.globalAlpha = alpha;
        pen.drawImage(tag.image, tag.x - tag.width / 2, tag.y, tag.width, TAG_HEIGHT);
      }
      pen.globalAlpha = 1;
    },
  };
};
export type NameTags = ReturnType<typeof createNameTags>;

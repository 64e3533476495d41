import { roundBox } from './scenery.ts';
import type { Creature } from './school.ts';
import { FLOOR, INNER, SURFACE, clamp } from './tank.ts';

const TAG_FONT = '700 14px Fredoka, "Segoe UI", system-ui, sans-serif';
const HEIGHT = 28;
const MARGIN = 3;

interface Tag {
  image: HTMLCanvasElement;
  width: number;
  /** How far it has given way to others */
  off?: number;
  x: number;
  y: number;
}

/** As many letters as asked for, the last a "…" where there were more. */
export const clip = (text: string, most: number): string => {
  const letters = Array.from(new Intl.Segmenter().segment(text), ({ segment }) => segment);
  return letters.length > most ? `${letters.slice(0, most - 1).join('')}…` : text;
};

const rimOf = (tier: number, accent: string): string =>
  tier >= 6 ? '#ffd166' : tier >= 3 ? accent : '#0a0810';

const drawTag = ({ name, tier, test }: Creature, accent: string, scale: number): Tag | undefined => {
  const image = document.createElement('canvas');
  const pen = image.getContext('2d');
  if (!pen) return undefined;
  const label = clip(name, 18);
  pen.font = TAG_FONT;
  const width = Math.ceil(pen.measureText(label).width) + 18 + 2 * MARGIN;
  image.width = Math.max(1, Math.round(width * scale));
  image.height = Math.max(1, Math.round(HEIGHT * scale));
  pen.scale(scale, scale);
  const pill = (inset: number): void => {
    const height = HEIGHT - 2 * inset;
    roundBox(pen, inset, inset, width - 2 * inset, height, height / 2);
  };
  pill(MARGIN);
  pen.fillStyle = test ? 'rgba(20,60,80,.86)' : 'rgba(12,10,22,.80)';
  pen.fill();
  pen.lineWidth = 2.2;
  pen.strokeStyle = rimOf(tier, accent);
  pen.stroke();
  if (tier >= 6) {
    pill(MARGIN - 1.4);
    pen.lineWidth = 1;
    pen.strokeStyle = 'rgba(10,8,16,.9)';
    pen.stroke();
  }
  // Resizing a canvas forgets its font.
  pen.font = TAG_FONT;
  pen.textAlign = 'center';
  pen.textBaseline = 'middle';
  pen.fillStyle = tier >= 6 ? '#ffe58a' : '#fff';
  pen.fillText(label, width / 2, HEIGHT / 2 + 1);
  return { image, width, x: 0, y: 0 };
};

/** The names below the animals, drawn once each. They give way to each other, the upper ones first. */
export const nameTags = (accent: string) => {
  const tags = new WeakMap<Creature, Tag>();

  return {
    build(creature: Creature, scale: number) {
      const tag = drawTag(creature, accent, scale);
      const off = tags.get(creature)?.off;
      if (tag) tags.set(creature, { ...tag, ...(off !== undefined && { off }) });
    },
    place(creatures: readonly Creature[], now: number, dt: number) {
      const placed: { x: number; top: number; width: number }[] = [];
      for (const c of [...creatures].sort((a, b) => a.y - b.y)) {
        const tag = tags.get(c);
        if (!tag) continue;
        const size = c.evoP < 1 ? c.growFrom + (1 - c.growFrom) * Math.min(1, 1.2 * c.evoP) : 1;
        const bob = c.species.octo ? 5 * Math.sin(1.1 * (now + c.ph)) : 0;
        const anchor = c.y + (size * c.species.h) / 2 + 2 + bob;
        const half = tag.width / 2;
        tag.x = c.state === 'leave' ? c.x : clamp(c.x, INNER.left + half, INNER.right - half);
        let wanted = anchor;
        for (let pass = 0, moved = true; moved && pass < 4; pass++) {
          moved = false;
          for (const { x, top, width } of placed) {
            if (Math.abs(x - tag.x) >= (width + tag.width) / 2 - 4) continue;
            if (Math.abs(top - wanted) >= HEIGHT - 3) continue;
            wanted = top + HEIGHT - 3;
            moved = true;
          }
        }
        const offset = Math.min(46, wanted - anchor);
        tag.off = tag.off === undefined ? offset : tag.off + (offset - tag.off) * Math.min(1, 9 * dt);
        tag.y = Math.min(FLOOR - HEIGHT, anchor + tag.off);
        placed.push({ x: tag.x, top: anchor + offset, width: tag.width });
      }
    },
    draw(pen: CanvasRenderingContext2D, creatures: readonly Creature[]) {
      for (const c of creatures) {
        const tag = tags.get(c);
        // It shows up below the surface, with its animal.
        const alpha = c.alpha * (c.state === 'drop' ? clamp((c.y - SURFACE) / 40, 0, 1) : 1);
        if (!tag || alpha <= 0.01) continue;
        pen.globalAlpha = alpha;
        pen.drawImage(tag.image, tag.x - tag.width / 2, tag.y, tag.width, HEIGHT);
      }
      pen.globalAlpha = 1;
    },
  };
};
export type NameTags = ReturnType<typeof nameTags>;

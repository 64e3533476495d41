export interface LinesOptions {
  /** The largest and the smallest size, px */
  from: number;
  to: number;
  /** The room, px */
  width: number;
  height: number;
  /** Kept free beside the widest line, for its outline, as a share of the size */
  air?: number;
  /** As the stylesheet names it */
  face?: string;
}

export interface Lines {
  px: number;
  lines: string[];
}

const LINE_HEIGHT = 1.06;
/** As `page.css` has it, to the last: letters that Fredoka lacks are as wide as in the face that draws them. */
const PAGE_FACE = 'Fredoka, "Segoe UI", system-ui, sans-serif';

let pen: CanvasRenderingContext2D | null | undefined;

/** Measured beside the page, so that trying sizes lays nothing out. */
const widthOf = (text: string, px: number, face: string): number => {
  pen ??= document.createElement('canvas').getContext('2d');
  if (!pen) return 0;
  pen.font = `700 ${px}px ${face}`;
  return pen.measureText(text).width;
};

/** Between two words, or behind a hyphen */
const BREAK = /\s+|(?<=\p{L}-)(?=\p{L})/gu;

/** The text in one line, or broken where the wider line is narrowest. */
const brokenInto = (text: string, room: number, measure: (line: string) => number): string[] => {
  if (measure(text) <= room) return [text];
  const whole = text.trim();
  const splits = Array.from(whole.matchAll(BREAK), ({ index, 0: gap }) => [
    whole.slice(0, index),
    whole.slice(index + gap.length),
  ])
    .map((lines) => ({ lines, widest: Math.max(...lines.map(measure)) }))
    .sort((a, b) => a.widest - b.widest);
  return splits[0] && splits[0].widest <= room ? splits[0].lines : [];
};

/**
 * The largest size at which a label fits its plate on one line or two; none when even the smallest doesn't. Ask again
 * in `onLayout`: the faces arrive late.
 */
export const fitLines = (
  text: string,
  { from, to, width, height, air = 0, face = PAGE_FACE }: LinesOptions,
): Lines | undefined => {
  for (let px = from; px >= to; px -= 0.5) {
    const lines = brokenInto(text, width - air * px, (line) => widthOf(line, px, face));
    if (lines.length > 0 && lines.length * px * LINE_HEIGHT <= height) return { px, lines };
  }
  return undefined;
};

export interface FitLinesOptions {
  /** The largest and the smallest font size, in px. */
  maxFontSize: number;
  minFontSize: number;
  /** The space for the text, in px. */
  width: number;
  height: number;
  /** Extra width for the outline of the letters, as a share of the font size. */
  outlineShare?: number;
  /** A CSS `font-family`. */
  fontFamily?: string;
}

export interface FittedLines {
  fontSize: number;
  lines: string[];
}

/** The height of a line, as a share of the font size. */
const LINE_HEIGHT = 1.06;
/**
 * The fonts of the page, as in `page.css`. The fallbacks are needed to measure letters that Fredoka lacks,
 * such as Cyrillic ones.
 */
const PAGE_FONTS = 'Fredoka, "Segoe UI", system-ui, sans-serif';

let pen: CanvasRenderingContext2D | null | undefined;

/** Measures a text on a canvas. In the page, each font size that is tried would force a reflow. */
const measureWidth = (text: string, fontSize: number, fontFamily: string): number => {
  pen ??= document.createElement('canvas').getContext('2d');
  if (!pen) return 0;
  pen.font = `700 ${fontSize}px ${fontFamily}`;
  return pen.measureText(text).width;
};

/** A line may break between two words, or after a hyphen. */
const LINE_BREAK = /\s+|(?<=\p{L}-)(?=\p{L})/gu;

/**
 * Returns the text as one line if it fits into `width`, and otherwise as two lines of about the same width.
 * Returns no lines if even these don't fit.
 */
const breakLines = (text: string, width: number, measure: (line: string) => number): string[] => {
  if (measure(text) <= width) return [text];
  const trimmedText = text.trim();
  const splits = Array.from(trimmedText.matchAll(LINE_BREAK), ({ index, 0: gap }) => [
    trimmedText.slice(0, index),
    trimmedText.slice(index + gap.length),
  ])
    .map((lines) => ({ lines, widest: Math.max(...lines.map(measure)) }))
    .sort((a, b) => a.widest - b.widest);
  return splits[0] && splits[0].widest <= width ? splits[0].lines : [];
};

/**
 * Finds the largest font size at which a label fits into its space, on one line or two. Returns undefined if
 * it doesn't even fit at the smallest size. Call this in `runNowAndOnResize`, because the result changes when
 * the web font has loaded.
 */
export const fitLines = (
  text: string,
  { maxFontSize, minFontSize, width, height, outlineShare = 0, fontFamily = PAGE_FONTS }: FitLinesOptions,
): FittedLines | undefined => {
  for (let fontSize = maxFontSize; fontSize >= minFontSize; fontSize -= 0.5) {
    const lines = breakLines(text, width - outlineShare * fontSize, (line) =>
      measureWidth(line, fontSize, fontFamily),
    );
    if (lines.length > 0 && lines.length * fontSize * LINE_HEIGHT <= height) return { fontSize, lines };
  }
  return undefined;
};

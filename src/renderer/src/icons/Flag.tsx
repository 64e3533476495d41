/*
 * Draws a flag as an SVG hidden from screen readers, in the ratio 3:2: the default width of 18
 * gives a height of 12.
 */
import type { FlagCode } from '../../../shared/languages.ts';
import { FLAG_DRAWINGS } from './flagDrawings.tsx';

export function Flag({ code, width = 18 }: { code: FlagCode; width?: number }) {
  return (
    <svg
      viewBox="0 0 30 20"
      width={width}
      height={(width * 2) / 3}
      aria-hidden
      className="inline-block shrink-0 rounded-[2px]"
    >
      {FLAG_DRAWINGS[code]}
    </svg>
  );
}

import { FLAG_DRAWINGS } from './flagDrawings.tsx';

/** The flag of a locale's flag code, two thirds as high as wide; a code without a drawing shows nothing. */
export function Flag({ code, width = 18 }: { code: string; width?: number }) {
  if (!Object.hasOwn(FLAG_DRAWINGS, code)) return null;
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

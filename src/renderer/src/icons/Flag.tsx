import { FLAG_DRAWINGS } from './flagDrawings.tsx';

/** The flag with this code, such as "DE" or "ES-CT". Renders nothing if there is no drawing for it. */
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

import { ICON_IMAGES } from './iconImages.ts';
import { FILLED_ICON_PATHS, ICON_PATHS } from './iconPaths.ts';

export type IconName = keyof typeof ICON_PATHS | keyof typeof FILLED_ICON_PATHS | keyof typeof ICON_IMAGES;

interface IconProps {
  name: IconName;
  /** Sets the icon's size, and its color through the text color. */
  className?: string;
  /** Only for outline icons. The icon is 24 units wide and high. */
  strokeWidth?: number;
}

const hasKey = <T extends object>(table: T, name: PropertyKey): name is keyof T => Object.hasOwn(table, name);

/** Hidden from screen readers: the control that contains the icon has a label. */
export function Icon({ name, className = 'size-4', strokeWidth = 1.75 }: IconProps) {
  if (hasKey(ICON_IMAGES, name)) {
    const picture = ICON_IMAGES[name];
    return picture ? (
      <img src={picture} alt="" draggable={false} className={`object-contain ${className}`} />
    ) : (
      <span aria-hidden className={`inline-block ${className}`} />
    );
  }
  if (hasKey(FILLED_ICON_PATHS, name)) {
    return (
      <svg viewBox="0 0 24 24" aria-hidden fill="currentColor" className={className}>
        <path d={FILLED_ICON_PATHS[name]} />
      </svg>
    );
  }
  const outline: string | readonly string[] = hasKey(ICON_PATHS, name) ? ICON_PATHS[name] : [];
  return (
    <svg
      viewBox="0 0 24 24"
      aria-hidden
      fill="none"
      stroke="currentColor"
      strokeWidth={strokeWidth}
      strokeLinecap="round"
      strokeLinejoin="round"
      className={className}
    >
      {[outline].flat().map((path) => (
        <path key={path} d={path} />
      ))}
    </svg>
  );
}

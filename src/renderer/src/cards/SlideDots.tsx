import { classes } from '../ui/classes.ts';

interface SlideDotsProps {
  labels: readonly string[];
  index: number;
  onSelect: (index: number) => void;
  className?: string;
}

/**
 * One dot for each slide; the dot of the shown slide is longer. The clickable area is larger than the dot.
 */
export const SlideDots = ({ labels, index: selectedIndex, onSelect, className }: SlideDotsProps) => (
  <div className={classes('flex items-center', className)}>
    {labels.map((label, slideIndex) => (
      <button
        key={label}
        type="button"
        aria-label={label}
        aria-current={slideIndex === selectedIndex}
        onClick={() => onSelect(slideIndex)}
        className="group/dot focus-ring rounded-full px-1 py-2"
      >
        <span
          className={classes(
            'block h-1.5 rounded-full transition-[width,background-color] duration-200',
            slideIndex === selectedIndex ? 'w-6 bg-white' : 'w-1.5 bg-white/35 group-hover/dot:bg-white/70',
          )}
        />
      </button>
    ))}
  </div>
);

import { classes } from '../ui/classes.ts';

interface SlideDotsProps {
  labels: readonly string[];
  index: number;
  onChoose: (index: number) => void;
  className?: string;
}

/** One dot a slide; that of the shown one is long. Each is easier to hit than it looks. */
export const SlideDots = ({ labels, index, onChoose, className }: SlideDotsProps) => (
  <div className={classes('flex items-center', className)}>
    {labels.map((label, slide) => (
      <button
        key={label}
        type="button"
        aria-label={label}
        aria-current={slide === index}
        onClick={() => onChoose(slide)}
        className="group/dot focus-ring rounded-full px-1 py-2"
      >
        <span
          className={classes(
            'block h-1.5 rounded-full transition-[width,background-color] duration-200',
            slide === index ? 'w-6 bg-white' : 'w-1.5 bg-white/35 group-hover/dot:bg-white/70',
          )}
        />
      </button>
    ))}
  </div>
);

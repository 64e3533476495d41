import { classes } from './classes.ts';

interface RangeSliderProps {
  value: number;
  onChange: (value: number) => void;
  min?: number;
  max?: number;
  step?: number;
  /** Accessible name. */
  label?: string;
  className?: string;
}

export function RangeSlider({
  value,
  onChange,
  min = 0,
  max = 100,
  step = 1,
  label,
  className,
}: RangeSliderProps) {
  const fill = max === min ? 0 : ((value - min) / (max - min)) * 100;
  return (
    <input
      type="range"
      value={value}
      min={min}
      max={max}
      step={step}
      aria-label={label}
      onChange={(event) => onChange(Number(event.target.value))}
      className={classes('zl-range', className)}
      style={{ background: `linear-gradient(to right, #fff ${fill}%, rgb(255 255 255 / 0.12) ${fill}%)` }}
    />
  );
}

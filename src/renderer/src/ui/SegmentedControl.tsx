import { useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { classes } from './classes.ts';

const SIZES = { md: 'px-3.5 py-1.5 text-[11px]', sm: 'px-2.5 py-1 text-[10px]' };

interface SegmentedControlProps<Value extends string> {
  value: Value;
  onChange: (value: Value) => void;
  options: readonly { value: Value; label: string }[];
  size?: keyof typeof SIZES;
  disabled?: boolean;
  /** Tooltip and accessible name of the whole strip. */
  title?: string;
  className?: string;
}

interface Pill {
  x: number;
  y: number;
  width: number;
  height: number;
}

const isSame = (one: Pill, other: Pill | undefined) =>
  one.x === other?.x && one.y === other.y && one.width === other.width && one.height === other.height;

export function SegmentedControl<Value extends string>({
  value,
  onChange,
  options,
  size = 'md',
  disabled = false,
  title,
  className,
}: SegmentedControlProps<Value>) {
  const strip = useRef<HTMLDivElement>(null);
  const tabs = useRef(new Map<Value, HTMLButtonElement>());
  const [pill, setPill] = useState<Pill>();

  const placePill = useCallback(() => {
    const tab = tabs.current.get(value);
    if (!tab) return;
    const next = { x: tab.offsetLeft, y: tab.offsetTop, width: tab.offsetWidth, height: tab.offsetHeight };
    setPill((current) => (isSame(next, current) ? current : next));
  }, [value]);

  useLayoutEffect(placePill, [placePill, options, size]);

  useEffect(() => {
    if (!strip.current || typeof ResizeObserver === 'undefined') return;
    const observer = new ResizeObserver(placePill);
    // The tabs too: in a strip as wide as its column they grow alone, as when their font arrives.
    for (const element of [strip.current, ...tabs.current.values()]) observer.observe(element);
    return () => observer.disconnect();
  }, [placePill]);

  return (
    <div
      ref={strip}
      role="tablist"
      aria-disabled={disabled}
      title={title}
      className={classes(
        'relative inline-flex max-w-full flex-wrap gap-0.5 rounded-lg border border-white/10 bg-field p-0.5',
        className,
      )}
    >
      {pill && (
        <span
          aria-hidden
          className={classes(
            'pointer-events-none absolute top-0 left-0 rounded-md bg-white shadow-sm transition-[translate,width,height] duration-180 ease-settle',
            disabled && 'opacity-90',
          )}
          style={{ translate: `${pill.x}px ${pill.y}px`, width: pill.width, height: pill.height }}
        />
      )}
      {options.map((option) => {
        const isSelected = option.value === value;
        return (
          <button
            key={option.value}
            ref={(tab) => {
              if (tab) tabs.current.set(option.value, tab);
              return () => void tabs.current.delete(option.value);
            }}
            type="button"
            role="tab"
            aria-selected={isSelected}
            // It keeps the focus of the keyboard that has just pressed it.
            aria-disabled={disabled}
            onClick={() => disabled || onChange(option.value)}
            className={classes(
              'focus-ring relative max-w-full rounded-md font-bold wrap-anywhere transition-colors aria-disabled:cursor-default',
              SIZES[size],
              isSelected ? 'text-black' : disabled ? 'text-gray-600' : 'text-gray-400 hover:text-white',
            )}
          >
            {option.label}
          </button>
        );
      })}
    </div>
  );
}

import { useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { classes } from './classes.ts';

const SIZES = { md: 'px-3.5 py-1.5 text-[11px]', sm: 'px-2.5 py-1 text-[10px]' };

interface SegmentedControlProps<Value extends string> {
  value: Value;
  onChange: (value: Value) => void;
  options: readonly { value: Value; label: string }[];
  size?: keyof typeof SIZES;
  disabled?: boolean;
  /** Tooltip and accessible name of the whole control. */
  title?: string;
  className?: string;
}

/** The position of the white background behind the selected tab, in pixels. */
interface HighlightBounds {
  x: number;
  y: number;
  width: number;
  height: number;
}

const areSameBounds = (a: HighlightBounds, b: HighlightBounds | undefined) =>
  a.x === b?.x && a.y === b.y && a.width === b.width && a.height === b.height;

export function SegmentedControl<Value extends string>({
  value,
  onChange,
  options,
  size = 'md',
  disabled = false,
  title,
  className,
}: SegmentedControlProps<Value>) {
  const tabListRef = useRef<HTMLDivElement>(null);
  const tabElements = useRef(new Map<Value, HTMLButtonElement>());
  const [highlightBounds, setHighlightBounds] = useState<HighlightBounds>();

  const updateHighlightBounds = useCallback(() => {
    const tab = tabElements.current.get(value);
    if (!tab) return;
    const newBounds = {
      x: tab.offsetLeft,
      y: tab.offsetTop,
      width: tab.offsetWidth,
      height: tab.offsetHeight,
    };
    setHighlightBounds((current) => (areSameBounds(newBounds, current) ? current : newBounds));
  }, [value]);

  useLayoutEffect(updateHighlightBounds, [updateHighlightBounds, options, size]);

  useEffect(() => {
    if (!tabListRef.current || typeof ResizeObserver === 'undefined') return;
    const observer = new ResizeObserver(updateHighlightBounds);
    // Observe the tabs as well: when the font has loaded, they may grow while the control keeps its width.
    for (const element of [tabListRef.current, ...tabElements.current.values()]) observer.observe(element);
    return () => observer.disconnect();
  }, [updateHighlightBounds]);

  return (
    <div
      ref={tabListRef}
      role="tablist"
      aria-disabled={disabled}
      title={title}
      className={classes(
        'relative inline-flex max-w-full flex-wrap gap-0.5 rounded-lg border border-white/10 bg-field p-0.5',
        className,
      )}
    >
      {highlightBounds && (
        <span
          aria-hidden
          className={classes(
            'pointer-events-none absolute top-0 left-0 rounded-md bg-white shadow-sm transition-[translate,width,height] duration-180 ease-settle',
            disabled && 'opacity-90',
          )}
          style={{
            translate: `${highlightBounds.x}px ${highlightBounds.y}px`,
            width: highlightBounds.width,
            height: highlightBounds.height,
          }}
        />
      )}
      {options.map((option) => {
        const isSelected = option.value === value;
        return (
          <button
            key={option.value}
            ref={(tab) => {
              if (tab) tabElements.current.set(option.value, tab);
              return () => void tabElements.current.delete(option.value);
            }}
            type="button"
            role="tab"
            aria-selected={isSelected}
            // With `disabled`, the tab that the streamer has just selected by keyboard would lose the focus.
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

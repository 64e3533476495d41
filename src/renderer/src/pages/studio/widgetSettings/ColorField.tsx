import { useEffect, useEffectEvent, useRef, useState } from 'react';

interface ColorFieldProps {
  /** "#rrggbb" */
  value: string;
  /** Hears of it once, when the picker has closed: each change loads the widget anew on stream. */
  onChange: (color: string) => void;
  /** Accessible name, and tooltip. */
  label: string;
  /** As a field that says its colour, too. */
  showsValue?: boolean;
}

export function ColorField({ value, onChange, label, showsValue = false }: ColorFieldProps) {
  const field = useRef<HTMLInputElement>(null);
  const [tried, setTried] = useState<string>();
  const last = useRef<string>(undefined);
  const settle = useEffectEvent(() => {
    const color = last.current;
    last.current = undefined;
    if (color !== undefined && color !== value) onChange(color);
  });
  useEffect(() => {
    const input = field.current;
    // React's own `onChange` hears of every colour that the pointer passes.
    const close = () => {
      settle();
      setTried(undefined);
    };
    input?.addEventListener('change', close);
    return () => {
      input?.removeEventListener('change', close);
      settle();
    };
  }, []);
  const swatch = (
    <input
      ref={field}
      type="color"
      value={tried ?? value}
      title={label}
      aria-label={label}
      onChange={({ target }) => {
        last.current = target.value;
        setTried(target.value);
      }}
      className="color-swatch focus-ring"
    />
  );
  if (!showsValue) return swatch;
  return (
    <span className="flex w-full items-center gap-2.5 rounded-lg border border-white/10 bg-field p-0.5 text-xs text-gray-300 tabular-nums">
      {swatch}
      {tried ?? value}
    </span>
  );
}

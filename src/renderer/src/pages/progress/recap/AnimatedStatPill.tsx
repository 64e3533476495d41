import { type ReactNode, useEffect, useState } from 'react';
import { prefersReducedMotion } from '../../../cards/prefersReducedMotion.ts';

const DURATION_MS = 900;

/**
 * Counts up from 0 to the value, beginning after `delay` ms. Returns the value at once if the streamer
 * prefers reduced motion.
 */
function useCountUp(value: number, delay = 0, duration = DURATION_MS): number {
  const [hasReducedMotion] = useState(prefersReducedMotion);
  const [shownValue, setShownValue] = useState(0);
  useEffect(() => {
    if (hasReducedMotion) return;
    let frame = 0;
    const timer = setTimeout(() => {
      const startTime = performance.now();
      const step = (now: number) => {
        const progress = Math.min(1, Math.max(0, now - startTime) / duration);
        setShownValue(Math.round(value * (1 - (1 - progress) ** 3)));
        if (progress < 1) frame = requestAnimationFrame(step);
      };
      frame = requestAnimationFrame(step);
    }, delay);
    return () => {
      clearTimeout(timer);
      cancelAnimationFrame(frame);
    };
  }, [hasReducedMotion, value, delay, duration]);
  return hasReducedMotion ? value : shownValue;
}

interface AnimatedStatPillProps {
  label: string;
  value: number;
  prefix?: string;
  icon: ReactNode;
  /** How long to wait before the pill appears, in ms. */
  delay: number;
}

export function AnimatedStatPill({ label, value, prefix = '', icon, delay }: AnimatedStatPillProps) {
  const shownValue = useCountUp(value, delay);
  return (
    <div
      className="flex min-w-24 flex-1 animate-rise-in flex-col-reverse items-center justify-end gap-0.5 rounded-2xl bg-white/5 px-3 py-2.5"
      style={{ animationDelay: `${delay}ms` }}
    >
      <dt className="text-[11px] leading-tight text-gray-400">{label}</dt>
      <dd className="flex items-center gap-1.5 font-display text-xl leading-tight font-bold text-white tabular-nums">
        {icon}
        {prefix}
        {shownValue.toLocaleString()}
      </dd>
    </div>
  );
}

import { type RefObject, useEffect, useEffectEvent, useLayoutEffect, useState } from 'react';
import { letPressThrough } from './letPressThrough.ts';

let shown = 0;

/**
 * For news that lies in a pile. Answers its `order`: the newest lies on top, where it moves none of the others. With
 * `lastsMs` it goes by itself, though never while the pointer or the keyboard is on one of the pile.
 */
export function usePile(
  element: RefObject<HTMLElement | null>,
  lastsMs: number | undefined,
  onDismiss: (() => void) | undefined,
): number {
  const [order] = useState(() => (shown -= 1));
  const leave = useEffectEvent(() => {
    if (!element.current?.parentElement?.matches(':hover, :focus-within')) onDismiss?.();
  });
  useLayoutEffect(() => letPressThrough(element.current), [element]);
  useEffect(() => {
    if (lastsMs === undefined) return;
    const timer = setInterval(() => leave(), lastsMs);
    return () => clearInterval(timer);
  }, [lastsMs]);
  return order;
}

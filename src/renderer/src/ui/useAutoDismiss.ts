import { type RefObject, useEffect, useEffectEvent, useLayoutEffect } from 'react';
import { letPressThrough } from './letPressThrough.ts';

/**
 * For news that comes among others: a press that was on its way doesn't reach it. With `lastsMs` it also goes by itself,
 * though never while the pointer or the keyboard is on one of the pile.
 */
export function usePile(
  element: RefObject<HTMLElement | null>,
  lastsMs: number | undefined,
  onDismiss: (() => void) | undefined,
) {
  const leave = useEffectEvent(() => {
    if (!element.current?.parentElement?.matches(':hover, :focus-within')) onDismiss?.();
  });
  useLayoutEffect(() => letPressThrough(element.current), [element]);
  useEffect(() => {
    if (lastsMs === undefined) return;
    const timer = setInterval(() => leave(), lastsMs);
    return () => clearInterval(timer);
  }, [lastsMs]);
}

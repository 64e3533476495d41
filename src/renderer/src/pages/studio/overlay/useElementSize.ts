import { type RefObject, useLayoutEffect, useState } from 'react';
import type { CanvasSize } from '../../../../../shared/records/studio.ts';

/** Returns the current size of a DOM element. Null until the element is in the document. */
export function useElementSize(elementRef: RefObject<HTMLElement | null>): CanvasSize | null {
  const [size, setSize] = useState<CanvasSize | null>(null);
  useLayoutEffect(() => {
    const { current } = elementRef;
    if (!current) return;
    const measure = () => setSize({ width: current.clientWidth, height: current.clientHeight });
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(current);
    return () => observer.disconnect();
  }, [elementRef]);
  return size;
}

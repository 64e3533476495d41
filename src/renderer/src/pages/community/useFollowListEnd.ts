import { type RefObject, useLayoutEffect, useRef } from 'react';

/**
 * Keeps the field below a growing list in place on the screen, so that the streamer can go on typing. Returns a ref for
 * this field. If the streamer has scrolled up to earlier entries, the list doesn't move.
 *
 * The browser does this by itself (scroll anchoring) if all elements above the field have the style
 * `overflow-anchor: none`. But it only begins when the list has been scrolled. So this hook scrolls to the end when the
 * list gets too long for the window, and also when it opens if `opensAtEnd` is true.
 */
export function useFollowListEnd(
  entryCount: number | undefined,
  opensAtEnd = false,
): RefObject<HTMLDivElement | null> {
  const field = useRef<HTMLDivElement>(null);
  const isFieldVisible = useRef(opensAtEnd);
  // A layout effect runs before the observer can report that the new entry has moved the field.
  useLayoutEffect(() => {
    const { current: element } = field;
    if (!entryCount || !element) return;
    const isScrolled = element.closest('.overflow-y-auto')?.scrollTop !== 0;
    if (isFieldVisible.current && !isScrolled) element.scrollIntoView({ block: 'end' });
    const observer = new IntersectionObserver(([change]) => {
      isFieldVisible.current = change?.isIntersecting === true;
    });
    observer.observe(element);
    return () => observer.disconnect();
  }, [entryCount]);
  return field;
}

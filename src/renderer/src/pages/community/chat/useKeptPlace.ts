import { type RefObject, useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';

/** So near to its end, the list follows what comes. */
const NEAR_END = 80;
/** Rows that are remembered: the first may be deleted while it is read. */
const ANCHORS = 8;

interface Anchor {
  text: Element;
  /** From the upper edge of the list. */
  top: number;
}

interface KeptPlace {
  area: RefObject<HTMLDivElement | null>;
  content: RefObject<HTMLDivElement | null>;
  /** The list follows what comes. */
  isAtEnd: boolean;
  onScroll: () => void;
  goToEnd: (behavior?: ScrollBehavior) => void;
}

/**
 * Keeps what is being read where it is, whatever comes, grows or goes around it, or follows the end of the list. The
 * browser's own anchoring is off: both together would correct twice.
 */
export function useKeptPlace(): KeptPlace {
  const area = useRef<HTMLDivElement>(null);
  const content = useRef<HTMLDivElement>(null);
  const sticks = useRef(true);
  /** How far it was scrolled when we last looked. */
  const from = useRef(0);
  const anchors = useRef<readonly Anchor[]>([]);
  const [isAtEnd, setIsAtEnd] = useState(true);

  const note = useCallback(() => {
    const [list, rows] = [area.current, content.current?.querySelectorAll('[data-text]')];
    if (!list || !rows || sticks.current) return;
    const edge = list.getBoundingClientRect().top;
    const topOf = (index: number) => (rows[index]?.getBoundingClientRect().top ?? edge) - edge;
    let [first, end] = [0, rows.length];
    while (first < end) {
      const middle = (first + end) >> 1;
      if (topOf(middle) < 0) first = middle + 1;
      else end = middle;
    }
    anchors.current = [...rows].slice(first, first + ANCHORS).map((text, index) => ({
      text,
      top: topOf(first + index),
    }));
  }, []);

  const keep = useCallback(() => {
    const list = area.current;
    if (!list) return;
    const anchor = anchors.current.find(({ text }) => text.isConnected);
    if (sticks.current) {
      list.scrollTop = list.scrollHeight;
    } else if (anchor) {
      const moved = anchor.text.getBoundingClientRect().top - list.getBoundingClientRect().top - anchor.top;
      if (Math.abs(moved) >= 0.5) list.scrollTop += moved;
    }
    from.current = list.scrollTop;
  }, []);

  // After each change of the page, before it shows; and whatever grows later, such as a picture.
  useLayoutEffect(keep);
  useEffect(() => {
    const observer = new ResizeObserver(keep);
    if (area.current) observer.observe(area.current);
    if (content.current) observer.observe(content.current);
    return () => observer.disconnect();
  }, [keep]);

  return {
    area,
    content,
    isAtEnd,
    onScroll: useCallback(() => {
      const list = area.current;
      if (!list) return;
      // What has just grown at the end, such as a game's card, leads away from it too: only the streamer scrolls up.
      const isNear = list.scrollHeight - list.clientHeight - list.scrollTop < NEAR_END;
      sticks.current = isNear || (sticks.current && list.scrollTop >= from.current);
      from.current = list.scrollTop;
      setIsAtEnd(sticks.current);
      note();
    }, [note]),
    goToEnd: useCallback((behavior: ScrollBehavior = 'instant') => {
      const list = area.current;
      if (!list) return;
      if (behavior === 'instant') {
        sticks.current = true;
        setIsAtEnd(true);
      }
      list.scrollTo({ top: list.scrollHeight, behavior });
    }, []),
  };
}

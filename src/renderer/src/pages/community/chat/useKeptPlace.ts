import {
  type PointerEvent,
  type RefObject,
  useCallback,
  useEffect,
  useLayoutEffect,
  useReducer,
  useRef,
  useState,
} from 'react';
import { prefersReducedMotion } from '../../../cards/prefersReducedMotion.ts';
import { POINTER_REST_MS } from '../../../ui/pointerRest.ts';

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
  onPointerMove: (event: PointerEvent) => void;
  goToEnd: () => void;
  /** Into the middle of the window. */
  goTo: (row: Element) => void;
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
  /** Where the pointer is, and the message there: until then it stays, though the list follows its end. */
  const aim = useRef<{ pointer: string; until: number; at?: Anchor | undefined }>({ pointer: '', until: 0 });
  const followLater = useRef<ReturnType<typeof setTimeout>>(undefined);
  const [isAtEnd, setIsAtEnd] = useState(true);
  const [, lookAgain] = useReducer((times: number) => times + 1, 0);

  const note = useCallback(() => {
    const list = area.current;
    if (!list) return;
    const edge = list.getBoundingClientRect().top;
    const { at } = aim.current;
    if (at) at.top = at.text.getBoundingClientRect().top - edge;
    if (sticks.current) return;
    // Only what is near the window is laid out: to ask the others would cost it all.
    const stretches = [...(content.current?.querySelectorAll('[data-stretch]') ?? [])];
    const first = stretches.findIndex((stretch) => stretch.getBoundingClientRect().bottom > edge);
    anchors.current = stretches
      .slice(first, first + 2)
      .flatMap((stretch) => [...stretch.querySelectorAll('[data-text]')])
      .map((text) => ({ text, top: text.getBoundingClientRect().top - edge }))
      .filter(({ top }) => top >= 0)
      .slice(0, ANCHORS);
  }, []);

  const keep = useCallback(() => {
    const list = area.current;
    if (!list) return;
    // A message's menu would move with it, and another of its entries come under the pointer.
    const hasMenu = list.querySelector(':popover-open') !== null;
    const aiming = hasMenu ? POINTER_REST_MS : aim.current.until - performance.now();
    const isHeld = sticks.current && aiming > 0;
    const anchor = (isHeld ? [aim.current.at] : anchors.current).find((one) => one?.text.isConnected);
    clearTimeout(followLater.current);
    if (isHeld) followLater.current = setTimeout(lookAgain, aiming);
    if (sticks.current && !isHeld) {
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
    return () => {
      observer.disconnect();
      clearTimeout(followLater.current);
    };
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
    onPointerMove: useCallback(
      ({ clientX, clientY, target }: PointerEvent) => {
        // The browser also tells of a pointer that rests while the list moves under it.
        const pointer = `${clientX} ${clientY}`;
        if (aim.current.pointer === pointer || !(target instanceof Element)) return;
        const text = target.closest('article')?.querySelector('[data-text]');
        aim.current = {
          pointer,
          until: performance.now() + POINTER_REST_MS,
          at: text ? { text, top: 0 } : undefined,
        };
        note();
      },
      [note],
    ),
    goToEnd: useCallback(() => {
      const list = area.current;
      if (!list) return;
      sticks.current = true;
      setIsAtEnd(true);
      list.scrollTop = list.scrollHeight;
      from.current = list.scrollTop;
    }, []),
    goTo: useCallback(
      (row: Element) => {
        const list = area.current;
        if (!list) return;
        sticks.current = false;
        // On a long way, rows that are laid out only then would lead a gentle movement astray.
        const way = row.getBoundingClientRect().top - list.getBoundingClientRect().top;
        const isNear = Math.abs(way) < 2 * list.clientHeight && !prefersReducedMotion();
        row.scrollIntoView({ block: 'center', behavior: isNear ? 'smooth' : 'instant' });
        from.current = list.scrollTop;
        note();
      },
      [note],
    ),
  };
}

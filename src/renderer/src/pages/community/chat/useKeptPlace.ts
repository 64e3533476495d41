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

// Controls the scroll position of the message list:
// - At its end, the list follows new messages.
// - Elsewhere, the message that the streamer is reading stays in place, even if messages above it are loaded,
//   deleted or change their height.
//
// After each scrolling, `rememberPositions` measures the messages at the top of the window. After each change
// of the page, `restorePosition` scrolls by as much as the first of them has moved. The browser's own scroll
// anchoring is switched off, because both together would correct twice.

/** If the end of the list is at most this far away, in px, the list follows new messages. */
const NEAR_END = 80;
/** How many messages are measured. One isn't enough: it may be deleted while the streamer is reading it. */
const ANCHORS = 8;

interface Anchor {
  text: Element;
  /** The distance from the upper edge of the list, in px. */
  top: number;
}

interface KeptPlace {
  area: RefObject<HTMLDivElement | null>;
  content: RefObject<HTMLDivElement | null>;
  /** Whether the list follows new messages. */
  isAtEnd: boolean;
  onScroll: () => void;
  onPointerMove: (event: PointerEvent) => void;
  goToEnd: () => void;
  /** Scrolls to a message, so that it is in the middle of the window. */
  goTo: (row: Element) => void;
}

export function useKeptPlace(): KeptPlace {
  const area = useRef<HTMLDivElement>(null);
  const content = useRef<HTMLDivElement>(null);
  const sticks = useRef(true);
  /** The scroll position after the last scrolling or correction, in px. */
  const from = useRef(0);
  const anchors = useRef<readonly Anchor[]>([]);
  /**
   * The last position of the pointer and the message under it. The streamer may be about to click there, so
   * this message stays in place until the time `until`, even at the end of the list.
   */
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
    // Only measure messages near the window. The browser hasn't laid out the others yet, and measuring would
    // force it to.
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
    // An open menu would move together with its message, and the pointer would be over another entry.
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

  // A layout effect corrects the position before the browser shows the change. The observer handles what
  // grows later, such as a loaded image.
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
      // When something at the end grows, such as the preview of a game, the distance to the end grows too. So
      // only stop following if the streamer has scrolled up.
      const isNear = list.scrollHeight - list.clientHeight - list.scrollTop < NEAR_END;
      sticks.current = isNear || (sticks.current && list.scrollTop >= from.current);
      from.current = list.scrollTop;
      setIsAtEnd(sticks.current);
      note();
    }, [note]),
    onPointerMove: useCallback(
      ({ clientX, clientY, target }: PointerEvent) => {
        // The browser also sends this event when the list moves under a resting pointer.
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
        // Only scroll smoothly over short distances. On a long way, the browser lays out more rows meanwhile,
        // and the animation would end in the wrong place.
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

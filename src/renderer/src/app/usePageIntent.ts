import { type RefObject, useEffect, useEffectEvent, useRef } from 'react';
import { prefersStill } from '../cards/prefersStill.ts';
import { focusFirst } from '../ui/focusFirst.ts';
import { endErrand, type Errand, usePlace } from './navigation.ts';

/** Begins what somebody was led to this page for: once for each time, also when the page was open already. */
export function useErrand<Kind extends keyof Errand>(
  kind: Kind,
  begin: (what: NonNullable<Errand[Kind]>) => void,
) {
  const { errand } = usePlace();
  const take = useEffectEvent(begin);
  useEffect(() => {
    const what = errand?.[kind];
    if (!what) return;
    endErrand();
    take(what);
  }, [errand, kind]);
}

const GLOW = { boxShadow: ['0 0 0 3px rgb(255 255 255 / 0.5)', '0 0 0 3px transparent'] };

/** For the element that `goToPage(page, { section: name })` leads to, also when it comes later than its page. */
export function useSection<Element extends HTMLElement>(
  name: NonNullable<Errand['section']>,
): RefObject<Element | null> {
  const element = useRef<Element>(null);
  const { errand } = usePlace();
  useEffect(() => {
    if (errand?.section !== name || !element.current) return;
    endErrand();
    element.current.scrollIntoView({ block: 'center', behavior: prefersStill() ? 'instant' : 'smooth' });
    focusFirst(element.current);
    element.current.animate(GLOW, { duration: 1_600, easing: 'ease-in' });
  }, [errand, name]);
  return element;
}

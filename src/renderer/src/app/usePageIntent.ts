import { type RefObject, useEffect, useEffectEvent, useRef } from 'react';
import { prefersReducedMotion } from '../cards/prefersReducedMotion.ts';
import { focusFirstControl } from '../ui/focusFirstControl.ts';
import { clearPageIntent, type PageIntent, useNavigationState } from './navigation.ts';

/**
 * Calls `onIntent` once for each `goToPage` that passes an intent of this kind, even if the page was already
 * open.
 */
export function usePageIntent<Kind extends keyof PageIntent>(
  kind: Kind,
  onIntent: (value: NonNullable<PageIntent[Kind]>) => void,
) {
  const { intent } = useNavigationState();
  const handleIntent = useEffectEvent(onIntent);
  useEffect(() => {
    const value = intent?.[kind];
    if (!value) return;
    clearPageIntent();
    handleIntent(value);
  }, [intent, kind]);
}

const HIGHLIGHT_KEYFRAMES = { boxShadow: ['0 0 0 3px rgb(255 255 255 / 0.5)', '0 0 0 3px transparent'] };

/**
 * Returns a ref for the element that `goToPage(page, { section: name })` should scroll to. The element may
 * appear later than the page.
 */
export function useScrollToSectionRef<Element extends HTMLElement>(
  sectionName: NonNullable<PageIntent['section']>,
): RefObject<Element | null> {
  const sectionRef = useRef<Element>(null);
  const { intent } = useNavigationState();
  useEffect(() => {
    if (intent?.section !== sectionName || !sectionRef.current) return;
    clearPageIntent();
    sectionRef.current.scrollIntoView({
      block: 'center',
      behavior: prefersReducedMotion() ? 'instant' : 'smooth',
    });
    focusFirstControl(sectionRef.current);
    sectionRef.current.animate(HIGHLIGHT_KEYFRAMES, { duration: 1_600, easing: 'ease-in' });
  }, [intent, sectionName]);
  return sectionRef;
}

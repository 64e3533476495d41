import { type RefObject, useEffect, useEffectEvent, useRef } from 'react';
import { prefersReducedMotion } from '../cards/prefersReducedMotion.ts';
import { focusFirstControl } from '../ui/focusFirstControl.ts';
import { clearPageOpenRequest, type PageOpenRequest, useNavigationState } from './navigation.ts';

/**
 * Calls `onRequest` once for each `goToPage` that passes a request of this kind, even if the page was already
 * open. Example: after `goToPage('learn', { lesson: 'live-rules' })`, the learn page opens this lesson.
 */
export function useHandlePageOpenRequest<Kind extends keyof PageOpenRequest>(
  kind: Kind,
  onRequest: (value: NonNullable<PageOpenRequest[Kind]>) => void,
) {
  const { openRequest } = useNavigationState();
  const handleRequest = useEffectEvent(onRequest);
  useEffect(() => {
    const value = openRequest?.[kind];
    if (!value) return;
    clearPageOpenRequest();
    handleRequest(value);
  }, [openRequest, kind]);
}

const HIGHLIGHT_KEYFRAMES = { boxShadow: ['0 0 0 3px rgb(255 255 255 / 0.5)', '0 0 0 3px transparent'] };

/**
 * Returns a ref for the element that `goToPage(page, { section: name })` should scroll to. The element may
 * appear later than the page.
 */
export function useScrollToSectionRef<Element extends HTMLElement>(
  sectionName: NonNullable<PageOpenRequest['section']>,
): RefObject<Element | null> {
  const sectionRef = useRef<Element>(null);
  const { openRequest } = useNavigationState();
  useEffect(() => {
    if (openRequest?.section !== sectionName || !sectionRef.current) return;
    clearPageOpenRequest();
    sectionRef.current.scrollIntoView({
      block: 'center',
      behavior: prefersReducedMotion() ? 'instant' : 'smooth',
    });
    focusFirstControl(sectionRef.current);
    sectionRef.current.animate(HIGHLIGHT_KEYFRAMES, { duration: 1_600, easing: 'ease-in' });
  }, [openRequest, sectionName]);
  return sectionRef;
}

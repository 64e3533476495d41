import { type RefObject, useEffect, useEffectEvent, useRef } from 'react';
import { prefersReducedMotion } from '../cards/prefersReducedMotion.ts';
import { focusFirstControl } from '../ui/focusFirstControl.ts';
import { clearRequestedContent, type RequestedPageContent, useNavigationState } from './navigation.ts';

/**
 * Calls `onRequest` once for each `goToPage` that passes a request of this kind, even if the page was already
 * open. Example: after `goToPage('learn', { lesson: 'live-rules' })`, the learn page opens this lesson.
 */
export function useHandleRequestedContent<Kind extends keyof RequestedPageContent>(
  kind: Kind,
  onRequest: (value: NonNullable<RequestedPageContent[Kind]>) => void,
) {
  const { requestedContent } = useNavigationState();
  const handleRequest = useEffectEvent(onRequest);
  useEffect(() => {
    const value = requestedContent?.[kind];
    if (!value) return;
    clearRequestedContent();
    handleRequest(value);
  }, [requestedContent, kind]);
}

const HIGHLIGHT_KEYFRAMES = { boxShadow: ['0 0 0 3px rgb(255 255 255 / 0.5)', '0 0 0 3px transparent'] };

/**
 * Returns a ref for the element that `goToPage(page, { section: name })` should scroll to. The element may
 * appear later than the page.
 */
export function useScrollToSectionRef<Element extends HTMLElement>(
  sectionName: NonNullable<RequestedPageContent['section']>,
): RefObject<Element | null> {
  const sectionRef = useRef<Element>(null);
  const { requestedContent } = useNavigationState();
  useEffect(() => {
    if (requestedContent?.section !== sectionName || !sectionRef.current) return;
    clearRequestedContent();
    sectionRef.current.scrollIntoView({
      block: 'center',
      behavior: prefersReducedMotion() ? 'instant' : 'smooth',
    });
    focusFirstControl(sectionRef.current);
    sectionRef.current.animate(HIGHLIGHT_KEYFRAMES, { duration: 1_600, easing: 'ease-in' });
  }, [requestedContent, sectionName]);
  return sectionRef;
}

import { startTransition, useEffect, useState } from 'react';
import { PAGES, type LauncherPage, type PageId } from './navigation.ts';

/** Enough time to paint the open page first. */
const PRERENDER_DELAY_MS = 300;

/**
 * Returns pages to render in the background. This is only the store, which takes longest to render. When the
 * streamer leaves the store, it is first removed and then rendered anew, so that it starts in its initial
 * state.
 */
export function usePrerenderedStorePage(currentPageId: PageId | undefined): readonly LauncherPage[] {
  const [paintedPageId, setPaintedPageId] = useState<PageId>();
  useEffect(() => {
    const timer = setTimeout(
      () => startTransition(() => setPaintedPageId(currentPageId)),
      PRERENDER_DELAY_MS,
    );
    return () => clearTimeout(timer);
  }, [currentPageId]);
  const storePage = PAGES.get('home');
  return storePage && storePage.id !== currentPageId && paintedPageId === currentPageId ? [storePage] : [];
}

import { startTransition, useEffect, useState } from 'react';
import { PAGES, type LauncherPage, type PageId } from './navigation.ts';

/** By then the shown page is painted. */
const SETTLED_MS = 300;

/**
 * The store has the most to draw. While the streamer is elsewhere it is drawn ahead, to lie hidden until they come. One
 * that they have just left is not kept: it begins anew.
 */
export function usePageAhead(shown: PageId | undefined): readonly LauncherPage[] {
  const [settled, settle] = useState<PageId>();
  useEffect(() => {
    const timer = setTimeout(() => startTransition(() => settle(shown)), SETTLED_MS);
    return () => clearTimeout(timer);
  }, [shown]);
  const store = PAGES.get('home');
  return store && store.id !== shown && settled === shown ? [store] : [];
}

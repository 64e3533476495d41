import { startTransition, useEffect, useState } from 'react';

/** The pictures in the window are painted by then. */
const LATER_MS = 150;

/** For what lies below the window: false at first, so that what the streamer sees comes at once. */
export function useLater(): boolean {
  const [isLater, setLater] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => startTransition(() => setLater(true)), LATER_MS);
    return () => clearTimeout(timer);
  }, []);
  return isLater;
}

import { useEffect, useState } from 'react';

const IDLE_MS = 5_000;

/**
 * Whether the pointer hasn't moved for some seconds. The streamer is then unlikely to click on what is under
 * it.
 */
export function useIsPointerIdle(): boolean {
  const [isIdle, setIsIdle] = useState(false);
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    const restartTimer = () => {
      setIsIdle(false);
      clearTimeout(timer);
      timer = setTimeout(() => setIsIdle(true), IDLE_MS);
    };
    restartTimer();
    document.addEventListener('pointermove', restartTimer, { passive: true });
    return () => {
      clearTimeout(timer);
      document.removeEventListener('pointermove', restartTimer);
    };
  }, []);
  return isIdle;
}

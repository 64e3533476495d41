import { useEffect, useRef, useState } from 'react';

const FLASH_MS = 600;

/**
 * Highlights a button for a moment after a click. Without this, the streamer wouldn't see in Studio that the
 * click had an effect. Returns the `key` of the highlighted button, and the function that highlights one.
 */
export function useFlash<Key>(): [flashingKey: Key | undefined, flash: (key: Key) => void] {
  const [flashingKey, setFlashingKey] = useState<Key>();
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  const flash = (key: Key) => {
    clearTimeout(timer.current);
    setFlashingKey(() => key);
    timer.current = setTimeout(() => setFlashingKey(undefined), FLASH_MS);
  };
  return [flashingKey, flash];
}

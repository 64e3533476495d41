import { useEffect, useState } from 'react';

const LEFT_MS = 5_000;

/** Whether the pointer has lain still for so long that nobody is about to press what is under it. */
export function usePointerLeft(): boolean {
  const [isLeft, setIsLeft] = useState(false);
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    const wait = () => {
      setIsLeft(false);
      clearTimeout(timer);
      timer = setTimeout(() => setIsLeft(true), LEFT_MS);
    };
    wait();
    document.addEventListener('pointermove', wait, { passive: true });
    return () => {
      clearTimeout(timer);
      document.removeEventListener('pointermove', wait);
    };
  }, []);
  return isLeft;
}

const SOON_MS = 3_000;
/** A page that has not even failed by then is not coming. ms */
const LONGEST_MS = 30_000;

export interface FrameLoads {
  /** The frame has got its address. */
  watch(frame: HTMLIFrameElement): void;
  /** Its page has come. It says so with its first script. */
  arrived(frame: HTMLIFrameElement): void;
  /** Also for pages from elsewhere, of which nobody knows. */
  isHere(frame: HTMLIFrameElement): boolean;
  /** Its page has come, but lacks something. */
  failed(frame: HTMLIFrameElement): void;
}

interface Wait {
  timer: number;
  page: 'comes' | 'is here' | 'failed';
  /** For how long it waits after the next failure, ms */
  soon: number;
}

/** Loads a frame again whose page could not be had: after a moment without a line, it would stay empty all evening. */
export const frameLoads = (): FrameLoads => {
  const waits = new WeakMap<HTMLIFrameElement, Wait>();

  const wait = (frame: HTMLIFrameElement, page: Wait['page'], ms: number, soon: number): void => {
    clearTimeout(waits.get(frame)?.timer);
    const again = (): void => {
      // Of a page whose second half was lost, the browser waits for the rest for ever.
      const isHere = waits.get(frame)?.page === 'is here' && frame.contentDocument?.readyState !== 'loading';
      if (isHere || !frame.isConnected) return;
      const { src } = frame;
      frame.src = src;
      wait(frame, 'comes', LONGEST_MS, soon);
    };
    waits.set(frame, { timer: window.setTimeout(again, ms), page, soon });
  };
  const failed = (frame: HTMLIFrameElement): void => {
    const { page, soon } = waits.get(frame) ?? {};
    if (soon !== undefined && page !== 'failed') wait(frame, 'failed', soon, Math.min(LONGEST_MS, 2 * soon));
  };

  return {
    watch(frame) {
      // Pages from elsewhere never say anything.
      if (new URL(frame.src, location.href).origin !== location.origin) return;
      wait(frame, 'comes', LONGEST_MS, SOON_MS);
      // It fires for the browser's own page too, which tells of an error.
      frame.addEventListener('load', () => waits.get(frame)?.page === 'comes' && failed(frame));
    },
    arrived(frame) {
      const known = waits.get(frame);
      if (known) known.page = 'is here';
    },
    isHere: (frame) => (waits.get(frame)?.page ?? 'is here') === 'is here',
    failed,
  };
};

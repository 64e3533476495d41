/** How long to wait after the first failure, in ms. The time doubles with each further one. */
const FIRST_RETRY_MS = 3_000;
/**
 * The longest wait between two attempts, in ms. If a page has neither loaded nor failed after this time, it
 * is loaded again, too.
 */
const MAX_RETRY_MS = 30_000;

/** Loads the pages of frames again if they fail to load. */
export interface FrameReloader {
  /** Call this once the frame has its URL. */
  watch(frame: HTMLIFrameElement): void;
  /** Call this when the page's first script has reported (`ready`). */
  markLoaded(frame: HTMLIFrameElement): void;
  /**
   * Returns whether the page has loaded. Always true for pages of other websites, because they never report.
   */
  hasLoaded(frame: HTMLIFrameElement): boolean;
  /** Call this when the page has reported that one of its files is missing (`incomplete`). */
  markFailed(frame: HTMLIFrameElement): void;
}

interface LoadAttempt {
  /** Reloads the page, unless it has loaded by then. */
  timer: number;
  state: 'loading' | 'loaded' | 'failed';
  /** How long to wait after the next failure, in ms. */
  nextRetryMs: number;
}

/**
 * Needed because a frame would stay empty for the rest of the stream if the connection is lost for a moment.
 */
export const createFrameReloader = (): FrameReloader => {
  const attempts = new WeakMap<HTMLIFrameElement, LoadAttempt>();

  const reloadAfter = (
    frame: HTMLIFrameElement,
    state: LoadAttempt['state'],
    delayMs: number,
    nextRetryMs: number,
  ): void => {
    clearTimeout(attempts.get(frame)?.timer);
    const reload = (): void => {
      // If the connection is lost while a page loads, the browser waits for ever, and `readyState` stays
      // `loading`. Reload such a page, even if its first script has already reported.
      const hasLoaded =
        attempts.get(frame)?.state === 'loaded' && frame.contentDocument?.readyState !== 'loading';
      if (hasLoaded || !frame.isConnected) return;
      const { src } = frame;
      frame.src = src;
      reloadAfter(frame, 'loading', MAX_RETRY_MS, nextRetryMs);
    };
    attempts.set(frame, { timer: window.setTimeout(reload, delayMs), state, nextRetryMs });
  };
  const markFailed = (frame: HTMLIFrameElement): void => {
    const { state, nextRetryMs } = attempts.get(frame) ?? {};
    if (nextRetryMs !== undefined && state !== 'failed')
      reloadAfter(frame, 'failed', nextRetryMs, Math.min(MAX_RETRY_MS, 2 * nextRetryMs));
  };

  return {
    watch(frame) {
      // Pages of other websites never report whether they have loaded.
      if (new URL(frame.src, location.href).origin !== location.origin) return;
      reloadAfter(frame, 'loading', MAX_RETRY_MS, FIRST_RETRY_MS);
      // The browser also fires `load` for its own error page. If it was our page, its first script has
      // already reported, and the state is no longer `loading`.
      frame.addEventListener('load', () => attempts.get(frame)?.state === 'loading' && markFailed(frame));
    },
    markLoaded(frame) {
      const attempt = attempts.get(frame);
      if (attempt) attempt.state = 'loaded';
    },
    hasLoaded: (frame) => (attempts.get(frame)?.state ?? 'loaded') === 'loaded',
    markFailed,
  };
};

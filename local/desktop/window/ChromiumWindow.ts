import type { NewPage } from '../browser/browser.ts';
import { getBrowser } from '../processState.ts';
import type { BrowserWindow } from './BrowserWindow.ts';
import type { Rectangle } from './options.ts';

/** Parses a color in one of the forms that the app uses: `#rrggbb` or `#aarrggbb`. */
const parseColor = (text: string) => {
  const digits = /^#([0-9a-f]{8}|[0-9a-f]{6})$/i.exec(text)?.[1]?.padStart(8, 'f') ?? 'ffffffff';
  const [a, r, g, b] = digits.match(/../g)!.map((pair) => Number.parseInt(pair, 16));
  return { r: r!, g: g!, b: b!, a: a! / 255 };
};

export type WindowState = 'normal' | 'minimized' | 'maximized' | 'fullscreen';

/**
 * Runs in the page, and makes it believe that it has gained or lost the focus. With `changesVisibility`, the
 * page also believes that it has become visible or hidden. While it is hidden, it gets no animation frames.
 */
function simulatePageFocus(isFocused: boolean, changesVisibility: boolean): void {
  const properties = {
    hasFocus: () => isFocused,
    ...(changesVisibility && { visibilityState: isFocused ? 'visible' : 'hidden', hidden: !isFocused }),
  };
  if (changesVisibility && !isFocused) {
    const { requestAnimationFrame } = window;
    const pausedCallbacks: FrameRequestCallback[] = [];
    window.requestAnimationFrame = (callback) => pausedCallbacks.push(callback);
    const resumeDrawing = () => {
      window.requestAnimationFrame = requestAnimationFrame;
      for (const callback of pausedCallbacks) requestAnimationFrame(callback);
    };
    window.addEventListener('focus', resumeDrawing, { once: true });
  }
  for (const [name, value] of Object.entries(properties)) {
    Object.defineProperty(document, name, { value, configurable: true });
  }
  if (changesVisibility) document.dispatchEvent(new Event('visibilitychange', { bubbles: true }));
  window.dispatchEvent(new Event(isFocused ? 'focus' : 'blur'));
}

/**
 * The browser's window for a `BrowserWindow` or a `WebContentsView`. This class is for computers without a
 * display: only the window's size is real. Position and state are simulated.
 */
export class ChromiumWindow {
  readonly pageOpening: Promise<NewPage>;
  /**
   * Whether the page is hidden and stops drawing while its window is minimised. In Electron, only
   * `backgroundThrottling: false` prevents this.
   */
  shouldPauseWhenMinimized = () => true;
  #bounds: Rectangle;
  #background: string;
  #openedPage: NewPage | null = null;
  #isMinimized = false;

  constructor(bounds: Rectangle, background = '#ffffff') {
    this.#bounds = bounds;
    this.#background = background;
    this.pageOpening = getBrowser().openPage(bounds);
  }

  handlePageOpened(page: NewPage): void {
    this.#openedPage = page;
    this.#paintBackground();
  }

  setBounds(bounds: Rectangle): void {
    const { width, height } = this.#bounds;
    this.#bounds = bounds;
    if (width === bounds.width && height === bounds.height) return;
    void this.resize(bounds).catch(() => {});
  }

  /** Places a view over a part of its window. */
  placeAtParentWindow(_parentBounds: Rectangle, viewBounds: Rectangle): void {
    this.setBounds(viewBounds);
  }

  /** `bounds`: the window's bounds in the new state. */
  setState(state: WindowState, bounds: Rectangle): void {
    const isMinimized = state === 'minimized';
    // Without a display, the browser reports to every page that it is visible and focused, even if its window
    // is minimised. So change what the page sees.
    if (isMinimized !== this.#isMinimized) {
      this.#openedPage?.session.post('Runtime.evaluate', {
        expression: `(${String(simulatePageFocus)})(${!isMinimized}, ${this.shouldPauseWhenMinimized()})`,
      });
    }
    this.#isMinimized = isMinimized;
    if (!isMinimized) this.setBounds(bounds);
  }

  setBackground(color: string): void {
    this.#background = color;
    if (this.#openedPage) this.#paintBackground();
  }

  // These methods only do something on a real screen: see `OnScreenChromiumWindow`.
  showTitle(_title: string): void {}
  returnFocusAfterOpening(_previousWindow?: BrowserWindow): void {}
  subscribeToChanges(_listener: (state: WindowState, hasFocus: boolean) => void): void {}

  protected async getWindow() {
    const { targetId } = await this.pageOpening;
    return getBrowser().pipe.rootSession.send('Browser.getWindowForTarget', { targetId });
  }

  protected async resize({ width, height }: Rectangle): Promise<void> {
    const { windowId } = await this.getWindow();
    await getBrowser().pipe.rootSession.send('Browser.setContentsSize', { windowId, width, height });
  }

  #paintBackground(): void {
    if (this.#background === '#ffffff') return;
    this.#openedPage!.session.post('Emulation.setDefaultBackgroundColorOverride', {
      color: parseColor(this.#background),
    });
  }
}

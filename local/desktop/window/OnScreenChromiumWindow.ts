import { setTimeout as sleep } from 'node:timers/promises';
import type { Protocol } from '../browser/protocol.ts';
import { getBrowser } from '../processState.ts';
import type { Rectangle } from './options.ts';
import { type WindowState, ChromiumWindow } from './ChromiumWindow.ts';
import { windows } from './windows.ts';

/** How often the browser is asked for the window's state, in ms. It doesn't report changes by the user. */
const POLL_INTERVAL_MS = 250;

/**
 * Removes the alpha value: "#80ff0000" becomes "#ff0000". Windows on a real screen can't be transparent here,
 * and transparent parts would be white.
 */
const removeAlpha = (color?: string) => color?.replace(/^#..(?=.{6}$)/, '#');

/**
 * A browser window on a real screen. It differs from Electron's windows: it has the system's title bar, can't
 * stay on top of other windows or be hidden from the task bar, and the app can't prevent the user from
 * closing it.
 */
export class OnScreenChromiumWindow extends ChromiumWindow {
  constructor(bounds: Rectangle, background?: string) {
    super(bounds, removeAlpha(background));
    this.setBounds(bounds);
  }

  override setBounds(bounds: Rectangle): void {
    const applyBounds = async () => {
      await this.resize(bounds);
      await this.#setWindowBounds({ left: bounds.x, top: bounds.y });
    };
    void applyBounds().catch(() => {});
  }

  /**
   * Places a view beside its window instead of over it: the window would cover the view as soon as it is
   * clicked.
   */
  override placeAtParentWindow(parentBounds: Rectangle, { y, width, height }: Rectangle): void {
    const xBesideParentWindow = parentBounds.x + parentBounds.width;
    this.setBounds({ x: xBesideParentWindow, y: parentBounds.y + y, width, height });
  }

  override setState(windowState: WindowState): void {
    void this.#setWindowBounds({ windowState }).catch(() => {});
  }

  override setBackground(color: string): void {
    super.setBackground(removeAlpha(color)!);
  }

  /**
   * Changes the page's title, because the system shows the page's title in the window's title bar. Streaming
   * software finds the window by this title.
   */
  override showTitle(title: string): void {
    void this.#evaluate(`document.title = ${JSON.stringify(title)}`).catch(() => {});
  }

  /**
   * Gives the focus back to `previousWindow`. The system focuses each new window when it appears. On a busy
   * computer, this may take many seconds, so wait until the new window has the focus.
   */
  override returnFocusAfterOpening(previousWindow = windows.focusedWindow): void {
    const focusWhenShown = async () => {
      for (let attempt = 0; attempt < 80; attempt++) {
        if (await this.#evaluate('document.hasFocus()')) return previousWindow?.webContents.focus();
        await sleep(POLL_INTERVAL_MS, undefined, { ref: false });
      }
    };
    void focusWhenShown().catch(() => {});
  }

  override subscribeToChanges(listener: (state: WindowState, hasFocus: boolean) => void): void {
    const reportState = async () => {
      const [{ bounds }, hasFocus] = await Promise.all([
        this.getWindow(),
        this.#evaluate('document.hasFocus()'),
      ]);
      listener(bounds.windowState ?? 'normal', hasFocus === true);
    };
    const pollUntilClosed = async () => {
      const { session } = await this.pageOpening;
      while (!session.hasEnded) {
        await reportState().catch(() => {});
        await sleep(POLL_INTERVAL_MS, undefined, { ref: false });
      }
    };
    void pollUntilClosed().catch(() => {});
  }

  async #setWindowBounds(bounds: Protocol.Browser.Bounds): Promise<void> {
    const { windowId } = await this.getWindow();
    await getBrowser().pipe.rootSession.send('Browser.setWindowBounds', { windowId, bounds });
  }

  async #evaluate(expression: string): Promise<unknown> {
    const { session } = await this.pageOpening;
    const { result } = await session.send('Runtime.evaluate', { expression });
    return result.value;
  }
}

export const openChromiumWindow = (bounds: Rectangle, background?: string): ChromiumWindow =>
  new (getBrowser().isHeadless ? ChromiumWindow : OnScreenChromiumWindow)(bounds, background);

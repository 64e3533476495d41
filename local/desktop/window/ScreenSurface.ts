import { setTimeout as sleep } from 'node:timers/promises';
import type { Protocol } from '../browser/protocol.ts';
import { runningBrowser } from '../desktop.ts';
import type { Rectangle } from './options.ts';
import { type State, Surface } from './Surface.ts';
import { windows } from './windows.ts';

/** How often a window is asked what its user has done with it, in ms: the browser doesn't tell by itself. */
const LOOK_EVERY = 250;

/** On a screen nothing shows through a window: what lets all light through would be white. */
const opaque = (color?: string) => color?.replace(/^#..(?=.{6}$)/, '#');

/**
 * A window on a real screen. Other than one of Electron's it has the system's frame around it, can't stay on top of
 * others or off the task bar, and has closed before the app could refuse.
 */
export class ScreenSurface extends Surface {
  constructor(bounds: Rectangle, background?: string) {
    super(bounds, opaque(background));
    this.setBounds(bounds);
  }

  override setBounds(bounds: Rectangle): void {
    const place = async () => {
      await this.resize(bounds);
      await this.#change({ left: bounds.x, top: bounds.y });
    };
    void place().catch(() => {});
  }

  /** Nothing would keep it above: it stands beside, where both are seen. */
  override layOn(window: Rectangle, { y, width, height }: Rectangle): void {
    this.setBounds({ x: window.x + window.width, y: window.y + y, width, height });
  }

  override setState(windowState: State): void {
    void this.#change({ windowState }).catch(() => {});
  }

  override setBackground(color: string): void {
    super.setBackground(opaque(color)!);
  }

  /** The system shows the page's own, and streaming programs find a window by it. */
  override showTitle(title: string): void {
    void this.#run(`document.title = ${JSON.stringify(title)}`).catch(() => {});
  }

  /** The system gives the focus to whatever opens, once that shows: on a busy machine after many seconds. */
  override leaveFocus(to = windows.focused): void {
    const giveBack = async () => {
      for (let look = 0; look < 80; look++) {
        if (await this.#run('document.hasFocus()')) return to?.webContents.focus();
        await sleep(LOOK_EVERY, undefined, { ref: false });
      }
    };
    void giveBack().catch(() => {});
  }

  override follow(told: (state: State, hasFocus: boolean) => void): void {
    const look = async () => {
      const [{ bounds }, hasFocus] = await Promise.all([this.window(), this.#run('document.hasFocus()')]);
      told(bounds.windowState ?? 'normal', hasFocus === true);
    };
    const keepLooking = async () => {
      const { session } = await this.page;
      while (!session.ended) {
        await look().catch(() => {});
        await sleep(LOOK_EVERY, undefined, { ref: false });
      }
    };
    void keepLooking().catch(() => {});
  }

  async #change(bounds: Protocol.Browser.Bounds): Promise<void> {
    const { windowId } = await this.window();
    await runningBrowser().pipe.root.send('Browser.setWindowBounds', { windowId, bounds });
  }

  async #run(expression: string): Promise<unknown> {
    const { session } = await this.page;
    const { result } = await session.send('Runtime.evaluate', { expression });
    return result.value;
  }
}

export const openSurface = (bounds: Rectangle, background?: string): Surface =>
  new (runningBrowser().headless ? Surface : ScreenSurface)(bounds, background);

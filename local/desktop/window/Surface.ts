import type { NewPage } from '../browser/browser.ts';
import { runningBrowser } from '../desktop.ts';
import type { Rectangle } from './options.ts';

/** `#rrggbb`, or `#aarrggbb` as the app writes it. */
const colorOf = (text: string) => {
  const digits = /^#([0-9a-f]{8}|[0-9a-f]{6})$/i.exec(text)?.[1]?.padStart(8, 'f') ?? 'ffffffff';
  const [a, r, g, b] = digits.match(/../g)!.map((pair) => Number.parseInt(pair, 16));
  return { r: r!, g: g!, b: b!, a: a! / 255 };
};

type State = 'normal' | 'minimized' | 'maximized' | 'fullscreen';

/** The browser's own window under one of ours. Its size is real; its place and state only where there is a screen. */
export class Surface {
  readonly page: Promise<NewPage>;
  #bounds: Rectangle;
  #background: string;
  #made: NewPage | null = null;

  constructor(bounds: Rectangle, background = '#ffffff') {
    this.#bounds = bounds;
    this.#background = background;
    this.page = runningBrowser().openPage(bounds);
  }

  prepare(page: NewPage): void {
    this.#made = page;
    this.#paintBackground();
    if (!runningBrowser().headless) void this.#place().catch(() => {});
  }

  setBounds(bounds: Rectangle): void {
    const { width, height } = this.#bounds;
    this.#bounds = bounds;
    if (width === bounds.width && height === bounds.height && runningBrowser().headless) return;
    void this.page.then(() => this.#place()).catch(() => {});
  }

  setState(windowState: State): void {
    const browser = runningBrowser();
    if (browser.headless) return;
    const change = async () => {
      const windowId = await this.#windowId();
      await browser.pipe.root.send('Browser.setWindowBounds', { windowId, bounds: { windowState } });
    };
    void this.page.then(change).catch(() => {});
  }

  setBackground(color: string): void {
    this.#background = color;
    if (this.#made) this.#paintBackground();
  }

  #paintBackground(): void {
    if (this.#background !== '#ffffff') {
      this.#made!.session.post('Emulation.setDefaultBackgroundColorOverride', {
        color: colorOf(this.#background),
      });
    }
  }

  async #windowId(): Promise<number> {
    const { root } = runningBrowser().pipe;
    const { windowId } = await root.send('Browser.getWindowForTarget', { targetId: this.#made!.targetId });
    return windowId;
  }

  async #place(): Promise<void> {
    const { headless, pipe } = runningBrowser();
    const { x, y, width, height } = this.#bounds;
    const windowId = await this.#windowId();
    await pipe.root.send('Browser.setContentsSize', { windowId, width, height });
    if (!headless) await pipe.root.send('Browser.setWindowBounds', { windowId, bounds: { left: x, top: y } });
  }
}

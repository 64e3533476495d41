import type { NewPage } from '../browser/browser.ts';
import { runningBrowser } from '../desktop.ts';
import type { Rectangle, Size } from './options.ts';

/** `#rrggbb`, or `#aarrggbb` as the app writes it. */
const colorOf = (text: string) => {
  const digits = /^#([0-9a-f]{8}|[0-9a-f]{6})$/i.exec(text)?.[1]?.padStart(8, 'f') ?? 'ffffffff';
  const [a, r, g, b] = digits.match(/../g)!.map((pair) => Number.parseInt(pair, 16));
  return { r: r!, g: g!, b: b!, a: a! / 255 };
};

/** The browser's own window under one of ours. Its size is real; its place and state only where there is a screen. */
export class Surface {
  readonly page: Promise<NewPage>;
  #size: Size;
  #background: string;
  #made: NewPage | null = null;

  constructor({ width, height }: Rectangle, background = '#ffffff') {
    this.#size = { width, height };
    this.#background = background;
    this.page = runningBrowser().openPage(this.#size);
  }

  prepare(page: NewPage): void {
    this.#made = page;
    this.#paintBackground();
  }

  setBounds({ width, height }: Rectangle): void {
    if (width === this.#size.width && height === this.#size.height) return;
    this.#size = { width, height };
    void this.page.then(() => this.#resize()).catch(() => {});
  }

  setState(_state: 'normal' | 'minimized' | 'maximized' | 'fullscreen'): void {}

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

  async #resize(): Promise<void> {
    const { root } = runningBrowser().pipe;
    const { windowId } = await root.send('Browser.getWindowForTarget', { targetId: this.#made!.targetId });
    await root.send('Browser.setContentsSize', { windowId, ...this.#size });
  }
}

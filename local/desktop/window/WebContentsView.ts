import { WebContents, type WebPreferences } from '../web/WebContents.ts';
import type { BrowserWindow } from './BrowserWindow.ts';
import type { Rectangle } from './options.ts';
import { openChromiumWindow } from './OnScreenChromiumWindow.ts';

const INITIAL_BOUNDS: Rectangle = { x: 0, y: 0, width: 1, height: 1 };

/**
 * Electron's `WebContentsView`: a page that covers a part of a window. Here, the page is in a browser window
 * of its own, with the same size.
 */
export class WebContentsView {
  readonly webContents: WebContents;
  #parentWindow: BrowserWindow | null = null;
  #chromiumWindow = openChromiumWindow(INITIAL_BOUNDS, '#00000000');
  #bounds = INITIAL_BOUNDS;
  #isVisible = true;

  constructor(options: { webPreferences?: WebPreferences } = {}) {
    this.webContents = new WebContents(
      options.webPreferences ?? {},
      this.#chromiumWindow.pageOpening,
      (page) => this.#chromiumWindow.handlePageOpened(page),
    );
  }

  attachToWindow(window: BrowserWindow): void {
    this.#parentWindow = window;
    this.#chromiumWindow.returnFocusAfterOpening(window);
  }

  getBounds(): Rectangle {
    return { ...this.#bounds };
  }

  setBounds(bounds: Rectangle): void {
    this.#bounds = { ...bounds };
    this.#chromiumWindow.placeAtParentWindow(this.#parentWindow?.getBounds() ?? INITIAL_BOUNDS, bounds);
  }

  getVisible(): boolean {
    return this.#isVisible;
  }

  setVisible(visible: boolean): void {
    this.#isVisible = visible;
  }

  setBackgroundColor(color: string): void {
    this.#chromiumWindow.setBackground(color);
  }

  setBorderRadius(): void {}
}

export interface ContentView {
  readonly children: WebContentsView[];
  addChildView(view: WebContentsView): void;
  removeChildView(view: WebContentsView): void;
  getBounds(): Rectangle;
  hasPage(page: WebContents): boolean;
  closeViews(): void;
}

/**
 * Electron's `window.contentView`: the views that lie on top of the window's page. They are closed with the
 * window.
 */
export const createContentView = (window: BrowserWindow): ContentView => {
  const children: WebContentsView[] = [];
  const remove = (view: WebContentsView) => {
    const index = children.indexOf(view);
    if (index !== -1) children.splice(index, 1);
  };
  return {
    children,
    addChildView(view) {
      remove(view);
      children.push(view);
      view.attachToWindow(window);
    },
    removeChildView: remove,
    getBounds: () => ({ ...window.getBounds(), x: 0, y: 0 }),
    hasPage: (page) => children.some((view) => view.webContents === page),
    closeViews: () => children.forEach((view) => view.webContents.destroy()),
  };
};

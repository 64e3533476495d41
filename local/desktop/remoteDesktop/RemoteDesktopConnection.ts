import type { WebSocket } from 'ws';
import type { Protocol } from '../browser/protocol.ts';
import type { SimulatedNotification } from '../system/SimulatedNotification.ts';
import { type WebContents, webContents } from '../web/WebContents.ts';
import { BrowserWindow } from '../window/BrowserWindow.ts';
import type { Rectangle } from '../window/options.ts';
import { type PointerTarget, setFocusedColorField, describeElementUnderPointer } from './pointerTarget.ts';
import { Screencast } from './Screencast.ts';

/**
 * One of the pages that make up the selected window, with its position in the window. The first layer is the
 * window's own page. The others are the views on top of it.
 */
interface Layer extends Rectangle {
  page: WebContents;
}

/** The messages that the remote desktop page sends. */
type RemoteDesktopRequest =
  | { type: 'window'; id: number }
  | { type: 'notification'; id: number }
  | { type: 'mouse'; page: number; event: Protocol.Input.dispatchMouseEventParameters }
  | { type: 'key'; page: number; event: Protocol.Input.dispatchKeyEventParameters }
  | { type: 'text'; page: number; text: string }
  | { type: 'composition'; page: number; text: string }
  | { type: 'color'; page: number; color: string; isLast: boolean };

const getLayers = (window: BrowserWindow): Layer[] => [
  { page: window.webContents, ...window.getBounds(), x: 0, y: 0 },
  ...window.contentView.children
    .filter((view) => view.getVisible())
    .map((view) => ({ page: view.webContents, ...view.getBounds() })),
];

/**
 * The connection to one open remote desktop page. The page shows one of the app's windows at a time, with the
 * views on top of it, and sends back the user's input.
 */
export class RemoteDesktopConnection {
  #socket: WebSocket;
  #selectedWindowId = 0;
  #newestWindowId = 0;
  #stopScreencastByPage = new Map<WebContents, () => void>();
  #sentNotifications: SimulatedNotification[] = [];
  #lastMouseEvent: { pageId: number; event: Protocol.Input.dispatchMouseEventParameters } | null = null;

  constructor(socket: WebSocket) {
    this.#socket = socket;
    this.sendWindows();
  }

  sendWindows(): void {
    const visibleWindows = BrowserWindow.getAllWindows().filter((window) => window.isVisible());
    const newestWindow = visibleWindows.at(-1);
    // Select a window that has just appeared, as a real desktop would bring it to the front.
    const hasNewWindow = newestWindow !== undefined && newestWindow.id > this.#newestWindowId;
    const selectedWindow =
      (hasNewWindow ? newestWindow : visibleWindows.find(({ id }) => id === this.#selectedWindowId)) ??
      newestWindow;
    this.#newestWindowId = Math.max(this.#newestWindowId, newestWindow?.id ?? 0);
    this.#selectedWindowId = selectedWindow?.id ?? 0;
    const layers = selectedWindow ? getLayers(selectedWindow) : [];
    this.#send({
      type: 'windows',
      chosen: this.#selectedWindowId,
      windows: visibleWindows.map((window) => ({
        id: window.id,
        title: window.getTitle(),
        isMinimized: window.isMinimized(),
      })),
      layers: layers.map(({ page, ...bounds }) => ({ id: page.id, ...bounds })),
    });
    this.#updateScreencasts(layers.map(({ page }) => page));
  }

  sendOpenedAddress(address: string): void {
    this.#send({ type: 'address', address });
  }

  /**
   * Sends a text that one of the app's pages has copied. The remote desktop page copies it to the user's
   * clipboard, because the app's browser has a separate one.
   */
  sendCopiedText(text: string): void {
    this.#send({ type: 'copied', text });
  }

  sendNotification(notification: SimulatedNotification): void {
    const id = this.#sentNotifications.push(notification) - 1;
    this.#send({ type: 'notification', id, title: notification.title, body: notification.body });
  }

  handleRequest(request: RemoteDesktopRequest): void {
    switch (request.type) {
      case 'window':
        this.#selectWindow(request.id);
        return;
      case 'notification':
        this.#sentNotifications[request.id]?.emit('click', {});
        return;
      case 'mouse':
        void this.#sendMouseEvent(request.page, request.event);
        return;
      case 'key':
        this.#sendInput(request.page, 'Input.dispatchKeyEvent', request.event);
        return;
      case 'text':
        this.#sendInput(request.page, 'Input.insertText', { text: request.text });
        return;
      case 'composition':
        this.#sendInput(request.page, 'Input.imeSetComposition', {
          text: request.text,
          selectionStart: request.text.length,
          selectionEnd: request.text.length,
        });
        return;
      case 'color':
        void this.#runInPage(request.page, setFocusedColorField, request.color, request.isLast);
    }
  }

  close(): void {
    this.#updateScreencasts([]);
  }

  #selectWindow(id: number): void {
    const window = BrowserWindow.fromId(id);
    if (!window) return;
    this.#selectedWindowId = id;
    if (window.isMinimized()) window.restore();
    window.focus();
    this.sendWindows();
  }

  #sendInput<
    M extends `Input.${'dispatchMouseEvent' | 'dispatchKeyEvent' | 'insertText' | 'imeSetComposition'}`,
  >(pageId: number, method: M, params: Protocol.CommandParameters[M]): void {
    const session = webContents.fromId(pageId)?.getDevToolsSession();
    session?.then((page) => page.post(method, params)).catch(() => {});
  }

  /** Runs a function in a page and returns its result, or undefined if the page has closed. */
  async #runInPage<Args extends unknown[], Result>(
    pageId: number,
    pageFunction: (...args: Args) => Result,
    ...args: Args
  ): Promise<Result | undefined> {
    const expression = `(${String(pageFunction)})(...${JSON.stringify(args)})`;
    const session = webContents.fromId(pageId)?.getDevToolsSession();
    const reply = await session
      ?.then((page) => page.send('Runtime.evaluate', { expression, returnByValue: true }))
      .catch(() => {});
    return reply?.result.value as Result | undefined;
  }

  async #sendMouseEvent(pageId: number, event: Protocol.Input.dispatchMouseEventParameters): Promise<void> {
    const { type, x, y } = event;
    this.#lastMouseEvent = { pageId, event };
    this.#sendInput(pageId, 'Input.dispatchMouseEvent', event);
    // Ask the page what is at the pointer. The system draws the pointer, tooltips, dragged elements and color
    // pickers, so the pictures of a page don't contain them.
    const target: PointerTarget | undefined = await this.#runInPage(
      pageId,
      describeElementUnderPointer,
      x,
      y,
    );
    if (target) this.#send({ type: 'pointed', page: pageId, ...target, cause: type });
    // Send a move after each release: after a drag, the page believes that the pointer is where the drag
    // began, until the pointer moves.
    if (type === 'mouseReleased' && this.#lastMouseEvent?.event === event) {
      this.#sendInput(pageId, 'Input.dispatchMouseEvent', { type: 'mouseMoved', x, y });
    }
  }

  /**
   * Moves the pointer out of a page that is no longer shown. Otherwise the page would keep its hover styles,
   * and a pressed button would stay pressed.
   */
  #releasePointer(pageId: number): void {
    const lastEvent = this.#lastMouseEvent;
    if (lastEvent?.pageId !== pageId) return;
    this.#lastMouseEvent = null;
    if (lastEvent.event.buttons) {
      this.#sendInput(pageId, 'Input.dispatchMouseEvent', {
        ...lastEvent.event,
        type: 'mouseReleased',
        buttons: 0,
      });
    }
    this.#sendInput(pageId, 'Input.dispatchMouseEvent', { type: 'mouseMoved', x: -1, y: -1 });
  }

  #updateScreencasts(pages: WebContents[]): void {
    for (const [page, stopScreencast] of this.#stopScreencastByPage) {
      if (pages.includes(page)) continue;
      stopScreencast();
      this.#stopScreencastByPage.delete(page);
      this.#releasePointer(page.id);
    }
    for (const [index, page] of pages.entries()) {
      if (this.#stopScreencastByPage.has(page)) continue;
      this.#stopScreencastByPage.set(
        page,
        Screencast.forPage(page, index > 0).subscribe((picture) => this.#sendPicture(page.id, picture)),
      );
    }
  }

  /** Sends a picture: the page's id in four bytes, then the image file. */
  #sendPicture(pageId: number, picture: Buffer): Promise<void> {
    const pageIdBytes = Buffer.alloc(4);
    pageIdBytes.writeUInt32LE(pageId);
    // Resolve even if sending fails because the remote desktop page was closed: the other remote desktop
    // pages still need pictures.
    return new Promise((resolve) =>
      this.#socket.send(Buffer.concat([pageIdBytes, picture]), () => resolve()),
    );
  }

  #send(message: object): void {
    this.#socket.send(JSON.stringify(message));
  }
}

import type { DevToolsSession } from '../browser/DevToolsConnection.ts';
import { toAppSchemeUrl } from '../scheme/schemeUrls.ts';

/**
 * One of the two execution contexts of a frame: the page's own code runs in one, the preload script in the
 * other. Each new document gets new contexts.
 */
export interface ExecutionContext {
  session: DevToolsSession;
  uniqueId: string;
}

/** Electron's `WebFrameMain`: a frame of a page, e.g. `event.senderFrame`. */
export class WebFrame {
  readonly id: string;
  readonly frameTreeNodeId: number;
  readonly parent: WebFrame | null;
  readonly frames: WebFrame[] = [];
  name = '';
  /**
   * The address that the frame has last started to load, in the form that the browser knows:
   * `http://game.zlgame.localhost/` for `zlgame://game/`.
   */
  lastUrl = '';
  detached = false;
  pageContext: ExecutionContext | null = null;
  preloadContext: ExecutionContext | null = null;
  #url = '';
  static #lastId = 0;

  constructor(id: string, parent: WebFrame | null) {
    this.id = id;
    this.parent = parent;
    this.frameTreeNodeId = ++WebFrame.#lastId;
    parent?.frames.push(this);
  }

  get url(): string {
    return this.#url;
  }

  set url(url: string) {
    this.#url = toAppSchemeUrl(url);
  }

  get origin(): string {
    const [, scheme, host] = /^([^:]+):\/\/([^/?#]*)/.exec(this.url) ?? [];
    return scheme ? `${scheme}://${host}` : 'null';
  }

  get top(): WebFrame {
    return this.parent?.top ?? this;
  }

  get framesInSubtree(): WebFrame[] {
    return [this, ...this.frames.flatMap((frame) => frame.framesInSubtree)];
  }

  isDestroyed(): boolean {
    return this.detached;
  }

  async executeJavaScript(code: string, userGesture = false): Promise<unknown> {
    const context = this.pageContext;
    if (!context) throw new Error('Script failed to execute, the frame has no document.');
    const { result, exceptionDetails } = await context.session.send('Runtime.evaluate', {
      expression: code,
      uniqueContextId: context.uniqueId,
      awaitPromise: true,
      returnByValue: true,
      userGesture,
    });
    if (!exceptionDetails) return result.value as unknown;
    throw new Error(exceptionDetails.exception?.description ?? exceptionDetails.text);
  }
}

/** The frames of one page. A frame keeps its `WebFrame` when it moves to another process. */
export class FrameTree {
  readonly main: WebFrame;
  #framesById = new Map<string, WebFrame>();

  constructor(mainId: string) {
    this.main = new WebFrame(mainId, null);
    this.#framesById.set(mainId, this.main);
  }

  get(id: string): WebFrame | undefined {
    return this.#framesById.get(id);
  }

  /**
   * Adds a frame, or returns the existing one. If the parent is unknown, the frame is added below the main
   * frame. A frame without a parent would pass for the page itself, and get its permissions.
   */
  attach(id: string, parentId?: string): WebFrame {
    const knownFrame = this.#framesById.get(id);
    if (knownFrame) return knownFrame;
    const frame = new WebFrame(id, this.#framesById.get(parentId ?? '') ?? this.main);
    this.#framesById.set(id, frame);
    return frame;
  }

  detach(id: string): void {
    const frame = this.#framesById.get(id);
    if (!frame || frame === this.main) return;
    for (const removedFrame of frame.framesInSubtree) {
      removedFrame.detached = true;
      this.#framesById.delete(removedFrame.id);
    }
    frame.parent?.frames.splice(frame.parent.frames.indexOf(frame), 1);
  }
}

import type { BrowserSession } from '../browser/pipe.ts';
import { toAppAddress } from '../scheme/addresses.ts';

/** Where code can run in a frame: its own world, and the preload's. Each new document has new ones. */
export interface FrameWorld {
  session: BrowserSession;
  uniqueId: string;
}

/** A frame of a page, as the app sees it in `event.senderFrame`. */
export class WebFrame {
  readonly id: string;
  readonly frameTreeNodeId: number;
  readonly parent: WebFrame | null;
  readonly frames: WebFrame[] = [];
  name = '';
  /** Where it was last sent to, as the browser knows it. */
  destination = '';
  detached = false;
  pageWorld: FrameWorld | null = null;
  preloadWorld: FrameWorld | null = null;
  #address = '';
  static #count = 0;

  constructor(id: string, parent: WebFrame | null) {
    this.id = id;
    this.parent = parent;
    this.frameTreeNodeId = ++WebFrame.#count;
    parent?.frames.push(this);
  }

  get url(): string {
    return this.#address;
  }

  set url(address: string) {
    this.#address = toAppAddress(address);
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
    const world = this.pageWorld;
    if (!world) throw new Error('Script failed to execute, the frame has no document.');
    const { result, exceptionDetails } = await world.session.send('Runtime.evaluate', {
      expression: code,
      uniqueContextId: world.uniqueId,
      awaitPromise: true,
      returnByValue: true,
      userGesture,
    });
    if (!exceptionDetails) return result.value as unknown;
    throw new Error(exceptionDetails.exception?.description ?? exceptionDetails.text);
  }
}

/** The frames of one page. A frame keeps its identity when it moves to another process. */
export class FrameTree {
  readonly main: WebFrame;
  #byId = new Map<string, WebFrame>();

  constructor(mainId: string) {
    this.main = new WebFrame(mainId, null);
    this.#byId.set(mainId, this.main);
  }

  get(id: string): WebFrame | undefined {
    return this.#byId.get(id);
  }

  /** Only the first frame has no parent: a stranger must never pass for the page itself. */
  attach(id: string, parentId?: string): WebFrame {
    const known = this.#byId.get(id);
    if (known) return known;
    const frame = new WebFrame(id, this.#byId.get(parentId ?? '') ?? this.main);
    this.#byId.set(id, frame);
    return frame;
  }

  detach(id: string): void {
    const frame = this.#byId.get(id);
    if (!frame || frame === this.main) return;
    for (const each of frame.framesInSubtree) {
      each.detached = true;
      this.#byId.delete(each.id);
    }
    frame.parent?.frames.splice(frame.parent.frames.indexOf(frame), 1);
  }
}

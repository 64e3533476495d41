import { runListener } from '../application/events.ts';
import type { NewPage } from '../browser/browser.ts';
import type { BrowserSession } from '../browser/BrowserPipe.ts';
import type { Protocol } from '../browser/protocol.ts';
import { getSchemes } from '../scheme/schemeUrls.ts';
import { createMessageCodec } from '../worlds/messageCodec.ts';
import type { MainMessage, PageMessage } from '../worlds/initPreloadWorld.ts';
import {
  BINDING,
  PRELOAD_WORLD,
  type PreloadOptions,
  RECEIVER,
  createWorldScripts,
} from '../worlds/worldScripts.ts';
import { FrameTree, type FrameWorld, type WebFrame } from './WebFrame.ts';

export interface PageConnectionCallbacks {
  onMessage(frame: WebFrame, message: PageMessage): void;
  /** Called before a document is loaded, and before a file of the app's own schemes is loaded. */
  onRequest(session: BrowserSession, request: Protocol.Fetch.requestPausedPayload): void;
  /** Called with each new session: the page's own, and one for each frame that runs in another process. */
  onSession(session: BrowserSession): void;
}

const codec = createMessageCodec({
  toText: (bytes) => Buffer.from(bytes.buffer, bytes.byteOffset, bytes.byteLength).toString('base64'),
  toBytes: (text) => Buffer.from(text, 'base64'),
});

const RECEIVE_FUNCTION = `function (text) { globalThis[${JSON.stringify(RECEIVER)}]?.(text); }`;

/**
 * The connection to one page. It installs the preload script in every frame before the frame's own code runs,
 * and passes messages in both directions. The browser says which frame has sent a message, so a page can't
 * pretend to be another one.
 */
export class PageConnection {
  readonly targetId: string;
  readonly session: BrowserSession;
  readonly frames: FrameTree;
  #callbacks!: PageConnectionCallbacks;
  #scripts: { page: string; preload: string };
  #queuedMessages = new WeakMap<FrameWorld, unknown[]>();

  constructor(page: NewPage, preload: PreloadOptions) {
    this.targetId = page.targetId;
    this.session = page.session;
    // The main frame has the same id as the page.
    this.frames = new FrameTree(page.targetId);
    this.#scripts = createWorldScripts(preload);
  }

  /**
   * Installs everything in the page, and then lets the page run. Don't load anything before the promise
   * resolves: that document might run without the preload script.
   */
  async open(callbacks: PageConnectionCallbacks): Promise<void> {
    this.#callbacks = callbacks;
    await this.#prepareSession(this.session);
  }

  /**
   * Sends a message to a frame. Messages are collected while the page still handles earlier ones, so that
   * many live events need only a few calls. Does nothing if the frame has no document.
   */
  send(frame: WebFrame, message: MainMessage): void {
    const packedMessage = codec.pack(message);
    const world = frame.preloadWorld;
    if (!world) return;
    const queuedMessages = this.#queuedMessages.get(world);
    if (queuedMessages) {
      queuedMessages.push(packedMessage);
      return;
    }
    this.#queuedMessages.set(world, [packedMessage]);
    setImmediate(() => void this.#sendQueued(world));
  }

  async #sendQueued(world: FrameWorld): Promise<void> {
    for (
      let messages = this.#queuedMessages.get(world);
      messages?.length;
      messages = this.#queuedMessages.get(world)
    ) {
      this.#queuedMessages.set(world, []);
      await world.session
        .send('Runtime.callFunctionOn', {
          functionDeclaration: RECEIVE_FUNCTION,
          uniqueContextId: world.uniqueId,
          arguments: [{ value: JSON.stringify(messages) }],
          silent: true,
        })
        // The document was closed or replaced.
        .catch(() => {});
    }
    this.#queuedMessages.delete(world);
  }

  async #prepareSession(session: BrowserSession): Promise<void> {
    this.#trackFrames(session);
    this.#trackWorlds(session);
    session.on('Fetch.requestPaused', (request) => this.#callbacks.onRequest(session, request));
    session.on('Target.attachedToTarget', ({ sessionId, targetInfo }) => {
      const child = session.getChildSession(sessionId);
      if (targetInfo.type === 'iframe') void this.#prepareSession(child).catch(() => {});
      else child.post('Runtime.runIfWaitingForDebugger');
    });
    this.#callbacks.onSession(session);

    await Promise.all([
      session.send('Page.enable'),
      session.send('Page.setLifecycleEventsEnabled', { enabled: true }),
      session.send('Runtime.enable'),
      session.send('Runtime.addBinding', { name: BINDING, executionContextName: PRELOAD_WORLD }),
      session.send('Page.addScriptToEvaluateOnNewDocument', { source: this.#scripts.page }),
      session.send('Page.addScriptToEvaluateOnNewDocument', {
        source: this.#scripts.preload,
        worldName: PRELOAD_WORLD,
      }),
      session.send('Fetch.enable', {
        patterns: [
          { resourceType: 'Document' },
          ...getSchemes().map((scheme) => ({ urlPattern: `${scheme}:*` })),
        ],
      }),
      session.send('Target.setAutoAttach', { autoAttach: true, waitForDebuggerOnStart: true, flatten: true }),
      session.send('Runtime.runIfWaitingForDebugger'),
    ]);
  }

  #trackFrames(session: BrowserSession): void {
    session.on('Page.frameAttached', ({ frameId, parentFrameId }) => {
      this.frames.attach(frameId, parentFrameId);
    });
    session.on('Page.frameDetached', ({ frameId, reason }) => {
      if (reason === 'remove') this.frames.detach(frameId);
    });
    session.on('Page.frameStartedNavigating', ({ frameId, url }) => {
      const frame = this.frames.get(frameId);
      if (frame) frame.lastUrl = url;
    });
    session.on('Target.detachedFromTarget', ({ targetId = '' }) => {
      const frame = this.frames.get(targetId);
      if (!frame || frame.url) return;
      // Load the frame again: if a second debugger connects, e.g. that of a test, the browser cancels a
      // frame's first load.
      session.post('Page.navigate', { frameId: targetId, url: frame.lastUrl });
    });
    session.on('Page.frameNavigated', ({ frame }) => {
      const webFrame = this.frames.attach(frame.id, frame.parentId);
      webFrame.url = frame.url + (frame.urlFragment ?? '');
      webFrame.name = frame.name ?? '';
    });
    session.on('Page.navigatedWithinDocument', ({ frameId, url }) => {
      const frame = this.frames.get(frameId);
      if (frame) frame.url = url;
    });
  }

  #trackWorlds(session: BrowserSession): void {
    // Ids of execution contexts are only unique within one process. Use them only for the events of this
    // session.
    const preloadFrames = new Map<number, WebFrame>();
    session.on('Runtime.executionContextCreated', ({ context }) => {
      const auxData = context.auxData as { frameId?: string; isDefault?: boolean } | undefined;
      const frame = auxData?.frameId ? this.frames.attach(auxData.frameId) : undefined;
      if (!frame) return;
      const world = { session, uniqueId: context.uniqueId };
      if (auxData?.isDefault) frame.pageWorld = world;
      if (context.name !== PRELOAD_WORLD) return;
      frame.preloadWorld = world;
      preloadFrames.set(context.id, frame);
    });
    session.on('Runtime.executionContextDestroyed', ({ executionContextId, executionContextUniqueId }) => {
      const frame = preloadFrames.get(executionContextId);
      preloadFrames.delete(executionContextId);
      if (frame?.preloadWorld?.uniqueId === executionContextUniqueId) frame.preloadWorld = null;
    });
    session.on('Runtime.executionContextsCleared', () => {
      for (const frame of preloadFrames.values()) {
        if (frame.preloadWorld?.session === session) frame.preloadWorld = null;
      }
      preloadFrames.clear();
    });
    session.on('Runtime.bindingCalled', ({ name, payload, executionContextId }) => {
      const frame = preloadFrames.get(executionContextId);
      if (!frame || name !== BINDING) return;
      for (const message of codec.decode(payload) as PageMessage[]) {
        runListener(() => this.#callbacks.onMessage(frame, message));
      }
    });
  }
}

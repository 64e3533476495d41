import { runListener } from '../application/events.ts';
import type { NewPage } from '../browser/browser.ts';
import type { BrowserSession } from '../browser/pipe.ts';
import type { Protocol } from '../browser/protocol.ts';
import { declaredSchemes } from '../scheme/addresses.ts';
import { createMessageCodec } from '../worlds/codec.ts';
import type { HostMessage, PageMessage } from '../worlds/preloadWorld.ts';
import { BINDING, PRELOAD_WORLD, type PreloadChoice, RECEIVER, worldScripts } from '../worlds/scripts.ts';
import { FrameTree, type FrameWorld, type WebFrame } from './WebFrame.ts';

export interface PageListener {
  message(frame: WebFrame, message: PageMessage): void;
  /** A document is about to be fetched, or a file of the app's own schemes. */
  request(session: BrowserSession, request: Protocol.Fetch.requestPausedPayload): void;
  /** A new source of events: the page, or a frame of it that lives in a process of its own. */
  listen(session: BrowserSession): void;
}

const codec = createMessageCodec({
  toText: (bytes) => Buffer.from(bytes.buffer, bytes.byteOffset, bytes.byteLength).toString('base64'),
  toBytes: (text) => Buffer.from(text, 'base64'),
});

const receive = `function (text) { globalThis[${JSON.stringify(RECEIVER)}]?.(text); }`;

/**
 * The wire to one page: prepares every frame before its code runs, and carries messages both ways. Who sent a
 * message is what the browser says, never what the message says.
 */
export class PageLink {
  readonly targetId: string;
  readonly session: BrowserSession;
  readonly frames: FrameTree;
  #listener!: PageListener;
  #scripts: { page: string; preload: string };
  #outbox = new WeakMap<FrameWorld, unknown[]>();

  constructor(page: NewPage, preload: PreloadChoice) {
    this.targetId = page.targetId;
    this.session = page.session;
    // The main frame carries the id of its page.
    this.frames = new FrameTree(page.targetId);
    this.#scripts = worldScripts(preload);
  }

  /** Sets the page up and lets it run. A load that began before this has settled could escape the preload. */
  async open(listener: PageListener): Promise<void> {
    this.#listener = listener;
    await this.#prepare(this.session);
  }

  /**
   * Whatever is sent while the page is still busy with the last delivery travels together in the next, so a flood
   * of live events costs few calls. A frame without a document hears nothing.
   */
  send(frame: WebFrame, message: HostMessage): void {
    const packed = codec.pack(message);
    const world = frame.preloadWorld;
    if (!world) return;
    const waiting = this.#outbox.get(world);
    if (waiting) {
      waiting.push(packed);
      return;
    }
    this.#outbox.set(world, [packed]);
    setImmediate(() => void this.#deliver(world));
  }

  async #deliver(world: FrameWorld): Promise<void> {
    for (let messages = this.#outbox.get(world); messages?.length; messages = this.#outbox.get(world)) {
      this.#outbox.set(world, []);
      await world.session
        .send('Runtime.callFunctionOn', {
          functionDeclaration: receive,
          uniqueContextId: world.uniqueId,
          arguments: [{ value: JSON.stringify(messages) }],
          silent: true,
        })
        // The document has gone in the meantime.
        .catch(() => {});
    }
    this.#outbox.delete(world);
  }

  async #prepare(session: BrowserSession): Promise<void> {
    this.#followFrames(session);
    this.#followWorlds(session);
    session.on('Fetch.requestPaused', (request) => this.#listener.request(session, request));
    session.on('Target.attachedToTarget', ({ sessionId, targetInfo }) => {
      const child = session.child(sessionId);
      if (targetInfo.type === 'iframe') void this.#prepare(child).catch(() => {});
      else child.post('Runtime.runIfWaitingForDebugger');
    });
    this.#listener.listen(session);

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
          ...declaredSchemes().map((scheme) => ({ urlPattern: `${scheme}:*` })),
        ],
      }),
      session.send('Target.setAutoAttach', { autoAttach: true, waitForDebuggerOnStart: true, flatten: true }),
      session.send('Runtime.runIfWaitingForDebugger'),
    ]);
  }

  #followFrames(session: BrowserSession): void {
    session.on('Page.frameAttached', ({ frameId, parentFrameId }) => {
      this.frames.attach(frameId, parentFrameId);
    });
    session.on('Page.frameDetached', ({ frameId, reason }) => {
      if (reason === 'remove') this.frames.detach(frameId);
    });
    session.on('Page.frameStartedNavigating', ({ frameId, url }) => {
      const frame = this.frames.get(frameId);
      if (frame) frame.destination = url;
    });
    session.on('Target.detachedFromTarget', ({ targetId = '' }) => {
      const frame = this.frames.get(targetId);
      if (!frame || frame.url) return;
      // A second debugger that joins, such as a test's, breaks off frames on their first way: they set out again.
      session.post('Page.navigate', { frameId: targetId, url: frame.destination });
    });
    session.on('Page.frameNavigated', ({ frame }) => {
      const known = this.frames.attach(frame.id, frame.parentId);
      known.url = frame.url + (frame.urlFragment ?? '');
      known.name = frame.name ?? '';
    });
    session.on('Page.navigatedWithinDocument', ({ frameId, url }) => {
      const frame = this.frames.get(frameId);
      if (frame) frame.url = url;
    });
  }

  #followWorlds(session: BrowserSession): void {
    // Numbers repeat after a change of process, so they only serve to read this session's events in order.
    const preloadFrames = new Map<number, WebFrame>();
    session.on('Runtime.executionContextCreated', ({ context }) => {
      const about = context.auxData as { frameId?: string; isDefault?: boolean } | undefined;
      const frame = about?.frameId ? this.frames.attach(about.frameId) : undefined;
      if (!frame) return;
      const world = { session, uniqueId: context.uniqueId };
      if (about?.isDefault) frame.pageWorld = world;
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
        runListener(() => this.#listener.message(frame, message));
      }
    });
  }
}

import { runWithDeferredErrors } from '../application/events.ts';
import type { NewPage } from '../browser/browser.ts';
import type { DevToolsSession } from '../browser/DevToolsConnection.ts';
import type { Protocol } from '../browser/protocol.ts';
import { getAppSchemes } from '../scheme/schemeUrls.ts';
import { createMessageCodec } from '../pageScripts/messageCodec.ts';
import type { MainMessage, PageMessage } from '../pageScripts/runPreloadScript.ts';
import {
  SEND_FUNCTION_NAME,
  PRELOAD_WORLD_NAME,
  type PreloadOptions,
  RECEIVE_FUNCTION_NAME,
  createInjectedScripts,
} from '../pageScripts/createInjectedScripts.ts';
import { FrameTree, type ExecutionContext, type WebFrame } from './WebFrame.ts';

export interface DevToolsPageCallbacks {
  onMessage(frame: WebFrame, message: PageMessage): void;
  /** The browser wants to load a document, or a file with one of the app's own schemes, and waits. */
  onPausedRequest(session: DevToolsSession, request: Protocol.Fetch.requestPausedPayload): void;
  /** Called with the page's own session, and with a session for each frame that runs in another process. */
  onNewSession(session: DevToolsSession): void;
}

const codec = createMessageCodec({
  toText: (bytes) => Buffer.from(bytes.buffer, bytes.byteOffset, bytes.byteLength).toString('base64'),
  toBytes: (text) => Buffer.from(text, 'base64'),
});

const CALL_RECEIVER_CODE = `function (text) { globalThis[${JSON.stringify(RECEIVE_FUNCTION_NAME)}]?.(text); }`;

/**
 * The connection to one page. It installs the preload script in every frame before the frame's own code runs,
 * and passes messages in both directions. The browser says which frame has sent a message, so a page can't
 * pretend to be another one.
 */
export class DevToolsPageConnection {
  readonly targetId: string;
  readonly session: DevToolsSession;
  readonly frames: FrameTree;
  #callbacks!: DevToolsPageCallbacks;
  #injectedScripts: { pageScript: string; preloadScript: string };
  #queuedMessagesByContext = new WeakMap<ExecutionContext, unknown[]>();

  constructor(page: NewPage, preload: PreloadOptions) {
    this.targetId = page.targetId;
    this.session = page.session;
    // The main frame has the same id as the page.
    this.frames = new FrameTree(page.targetId);
    this.#injectedScripts = createInjectedScripts(preload);
  }

  /**
   * Installs everything in the page, and then lets the page run. Don't load anything before the promise
   * resolves: that document might run without the preload script.
   */
  async open(callbacks: DevToolsPageCallbacks): Promise<void> {
    this.#callbacks = callbacks;
    await this.#prepareSession(this.session);
  }

  /**
   * Sends a message to a frame. Messages are collected while the page still handles earlier ones, so that
   * many live events need only a few calls. Does nothing if the frame has no document.
   */
  send(frame: WebFrame, message: MainMessage): void {
    const packedMessage = codec.toJsonValue(message);
    const context = frame.preloadContext;
    if (!context) return;
    const queuedMessages = this.#queuedMessagesByContext.get(context);
    if (queuedMessages) {
      queuedMessages.push(packedMessage);
      return;
    }
    this.#queuedMessagesByContext.set(context, [packedMessage]);
    setImmediate(() => void this.#sendQueued(context));
  }

  async #sendQueued(context: ExecutionContext): Promise<void> {
    for (
      let messages = this.#queuedMessagesByContext.get(context);
      messages?.length;
      messages = this.#queuedMessagesByContext.get(context)
    ) {
      this.#queuedMessagesByContext.set(context, []);
      await context.session
        .send('Runtime.callFunctionOn', {
          functionDeclaration: CALL_RECEIVER_CODE,
          uniqueContextId: context.uniqueId,
          arguments: [{ value: JSON.stringify(messages) }],
          silent: true,
        })
        // Ignore the error: the document was closed or replaced.
        .catch(() => {});
    }
    this.#queuedMessagesByContext.delete(context);
  }

  async #prepareSession(session: DevToolsSession): Promise<void> {
    this.#trackFrames(session);
    this.#trackExecutionContexts(session);
    session.on('Fetch.requestPaused', (request) => this.#callbacks.onPausedRequest(session, request));
    session.on('Target.attachedToTarget', ({ sessionId, targetInfo }) => {
      const child = session.getChildSession(sessionId);
      if (targetInfo.type === 'iframe') void this.#prepareSession(child).catch(() => {});
      else child.post('Runtime.runIfWaitingForDebugger');
    });
    this.#callbacks.onNewSession(session);

    await Promise.all([
      session.send('Page.enable'),
      session.send('Page.setLifecycleEventsEnabled', { enabled: true }),
      session.send('Runtime.enable'),
      session.send('Runtime.addBinding', {
        name: SEND_FUNCTION_NAME,
        executionContextName: PRELOAD_WORLD_NAME,
      }),
      session.send('Page.addScriptToEvaluateOnNewDocument', { source: this.#injectedScripts.pageScript }),
      session.send('Page.addScriptToEvaluateOnNewDocument', {
        source: this.#injectedScripts.preloadScript,
        worldName: PRELOAD_WORLD_NAME,
      }),
      session.send('Fetch.enable', {
        patterns: [
          { resourceType: 'Document' },
          ...getAppSchemes().map((scheme) => ({ urlPattern: `${scheme}:*` })),
        ],
      }),
      session.send('Target.setAutoAttach', { autoAttach: true, waitForDebuggerOnStart: true, flatten: true }),
      session.send('Runtime.runIfWaitingForDebugger'),
    ]);
  }

  #trackFrames(session: DevToolsSession): void {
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
      // Load the frame again. Its first load was cancelled: the browser does this if a second debugger
      // connects, e.g. that of a test.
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

  #trackExecutionContexts(session: DevToolsSession): void {
    // Ids of execution contexts are only unique within one process. Use them only for the events of this
    // session.
    const framesByContextId = new Map<number, WebFrame>();
    session.on('Runtime.executionContextCreated', ({ context }) => {
      const auxData = context.auxData as { frameId?: string; isDefault?: boolean } | undefined;
      const frame = auxData?.frameId ? this.frames.attach(auxData.frameId) : undefined;
      if (!frame) return;
      const frameContext = { session, uniqueId: context.uniqueId };
      if (auxData?.isDefault) frame.pageContext = frameContext;
      if (context.name !== PRELOAD_WORLD_NAME) return;
      frame.preloadContext = frameContext;
      framesByContextId.set(context.id, frame);
    });
    session.on('Runtime.executionContextDestroyed', ({ executionContextId, executionContextUniqueId }) => {
      const frame = framesByContextId.get(executionContextId);
      framesByContextId.delete(executionContextId);
      if (frame?.preloadContext?.uniqueId === executionContextUniqueId) frame.preloadContext = null;
    });
    session.on('Runtime.executionContextsCleared', () => {
      for (const frame of framesByContextId.values()) {
        if (frame.preloadContext?.session === session) frame.preloadContext = null;
      }
      framesByContextId.clear();
    });
    session.on('Runtime.bindingCalled', ({ name, payload, executionContextId }) => {
      const frame = framesByContextId.get(executionContextId);
      if (!frame || name !== SEND_FUNCTION_NAME) return;
      for (const message of codec.decode(payload) as PageMessage[]) {
        runWithDeferredErrors(() => this.#callbacks.onMessage(frame, message));
      }
    });
  }
}

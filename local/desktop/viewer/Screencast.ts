import type { BrowserSession } from '../browser/pipe.ts';
import type { WebContents } from '../web/WebContents.ts';

/** Settles when the picture is on its way, so that a slow viewer gets fewer of them and not a queue. */
type Watcher = (picture: Buffer) => Promise<void>;

/** Pictures of one page, taken only while somebody looks. */
export class Screencast {
  #watchers = new Set<Watcher>();
  #session: Promise<BrowserSession>;
  /** A page that stands still sends no new picture to somebody who joins. */
  #last: Buffer | null = null;
  static #ofPage = new WeakMap<WebContents, Screencast>();

  constructor(page: WebContents) {
    this.#session = page.browserSession().then((session) => {
      session.on('Page.screencastFrame', ({ data, sessionId }) => {
        const picture = Buffer.from(data, 'base64');
        this.#last = picture;
        const sent = [...this.#watchers].map((watcher) => watcher(picture));
        void Promise.all(sent).then(() => session.post('Page.screencastFrameAck', { sessionId }));
      });
      return session;
    });
    this.#session.catch(() => {});
  }

  static of(page: WebContents): Screencast {
    const screencast = Screencast.#ofPage.get(page) ?? new Screencast(page);
    Screencast.#ofPage.set(page, screencast);
    return screencast;
  }

  /** Answers with the way to stop. */
  watch(watcher: Watcher): () => void {
    this.#watchers.add(watcher);
    if (this.#last) void watcher(this.#last);
    if (this.#watchers.size === 1) this.#tell('Page.startScreencast');
    return () => {
      this.#watchers.delete(watcher);
      if (this.#watchers.size === 0) this.#tell('Page.stopScreencast');
    };
  }

  #tell(method: 'Page.startScreencast' | 'Page.stopScreencast'): void {
    const options = { format: 'jpeg' as const, quality: 90 };
    void this.#session
      .then((session) => session.post(method, method === 'Page.startScreencast' ? options : undefined))
      .catch(() => {});
  }
}

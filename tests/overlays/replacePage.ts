// These functions imitate how a widget's page is replaced by its next page, for example when the streamer
// changes a setting. The next page continues from the state of the old one.
// `src/shared/scenes/frameMessages.ts` describes the messages.
import type { FrameMessage, HostMessage } from '../../src/shared/scenes/frameMessages.ts';
import type { WidgetPage } from './openWidgetBrowser.ts';

/**
 * `JSON.stringify` and `JSON.parse` call these functions for each value, so that Maps and Sets can be passed
 * from one browser page to another.
 */
const encodeCollections = (_: string, value: unknown): unknown => {
  if (value instanceof Map) return { '#map': [...value] };
  return value instanceof Set ? { '#set': [...value] } : value;
};
const decodeCollections = (
  _: string,
  value: { '#map'?: [unknown, unknown][]; '#set'?: unknown[] } | null,
): unknown => (value?.['#map'] ? new Map(value['#map']) : value?.['#set'] ? new Set(value['#set']) : value);

/** Resolves when the page has received the message. */
const postMessageTo = ({ page }: WidgetPage, message: HostMessage | string): Promise<void> =>
  page.evaluate(
    ([data, reviver]) =>
      new Promise<void>((finish) => {
        addEventListener('message', () => finish(), { once: true });
        // eslint-disable-next-line no-eval
        postMessage(typeof data === 'string' ? JSON.parse(data, eval(`(${reviver})`)) : data);
      }),
    [message, String(decodeCollections)] as const,
  );

/**
 * Returns the message that passes the widget's state to its next page, as JSON. If `leaves` is true, the
 * widget is being replaced: from now on, it plays no sound and requests no action.
 */
const requestState = ({ page }: WidgetPage, leaves: boolean): Promise<string> =>
  page.evaluate(
    ([replacer, leaves]) =>
      new Promise<string>((finish) => {
        addEventListener('message', ({ data }: MessageEvent<FrameMessage>) => {
          if (data.__zl === 'totals')
            // eslint-disable-next-line no-eval
            finish(JSON.stringify({ ...data, __zl: 'goOn' }, eval(`(${replacer})`)));
        });
        postMessage({ __zl: 'askTotals', leaves });
      }),
    [String(encodeCollections), leaves] as const,
  );
/** Requests the state of a page that is being replaced. */
const requestFinalState = (widget: WidgetPage): Promise<string> => requestState(widget, true);

/** `nextPage` opens after the launcher has crashed, and continues from the last backup of `oldPage`. */
export const restoreAfterCrash = async (oldPage: WidgetPage, nextPage: WidgetPage): Promise<void> => {
  await postMessageTo(nextPage, await requestState(oldPage, false));
  await postMessageTo(nextPage, { __zl: 'askDrawn' });
};

/**
 * `nextPage` replaces `oldPage`, as after a changed setting. `sendMissedEvents` should send `nextPage` the
 * events that came in between.
 */
export const replacePage = async (
  oldPage: WidgetPage,
  nextPage: WidgetPage,
  sendMissedEvents = async (): Promise<void> => {},
): Promise<void> => {
  const stateMessage = await requestFinalState(oldPage);
  const [oldTime = 0, nextTime = 0] = await Promise.all(
    [oldPage, nextPage].map(({ page }) => page.evaluate(() => Date.now())),
  );
  // Both clocks must show the same time, because the state may contain the end of a countdown as a time of
  // day.
  await nextPage.advanceTime(Math.max(0, oldTime - nextTime));
  await postMessageTo(nextPage, stateMessage);
  await sendMissedEvents();
  await postMessageTo(nextPage, { __zl: 'askDrawn' });
};

type RestorePage = (nextPage: WidgetPage, sendMissedEvents: () => Promise<void>) => Promise<void>;
const createRestore =
  (stateMessage: string): RestorePage =>
  async (nextPage, sendMissedEvents) => {
    await postMessageTo(nextPage, stateMessage);
    await sendMissedEvents();
    await postMessageTo(nextPage, { __zl: 'askDrawn' });
  };

/**
 * Hides a widget. Returns a function that shows it again on another page. Its full state is restored,
 * including a vote that is still running.
 */
export const hideWidget = async (oldPage: WidgetPage): Promise<RestorePage> =>
  createRestore(await requestFinalState(oldPage));

/**
 * Makes a backup of a widget, as right before a game ends. Returns a function that restores it on a page of
 * the next game.
 */
export const backUpWidget = async (oldPage: WidgetPage): Promise<RestorePage> =>
  createRestore(await requestState(oldPage, false));

/**
 * `nextPage` replaces `oldPage` when another evening begins. So it doesn't continue from what viewers gave on
 * `oldPage`.
 */
export const startNextEvening = async (oldPage: WidgetPage, nextPage: WidgetPage): Promise<void> => {
  const stateMessage = JSON.parse(await requestFinalState(oldPage)) as object;
  await postMessageTo(nextPage, JSON.stringify({ ...stateMessage, isOver: true }));
  await postMessageTo(nextPage, { __zl: 'askDrawn' });
};

// These functions imitate how a new page of a widget replaces the old one, for example when the streamer
// changes a setting. The new page continues from the state of the old one.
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

/** Ends the messages to a new page. The page then replies when it can be shown. */
const REPORT_WHEN_DRAWN: HostMessage = { __zl: 'askDrawn' };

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
 * Returns the message that passes the widget's state to the new page, as JSON. If `isBeingReplaced` is true,
 * the old page plays no sound and requests no action from now on.
 */
const requestState = ({ page }: WidgetPage, isBeingReplaced: boolean): Promise<string> =>
  page.evaluate(
    ([replacer, isReplaced]) =>
      new Promise<string>((finish) => {
        addEventListener('message', ({ data }: MessageEvent<FrameMessage>) => {
          if (data.__zl === 'totals')
            // eslint-disable-next-line no-eval
            finish(JSON.stringify({ ...data, __zl: 'goOn' }, eval(`(${replacer})`)));
        });
        postMessage({ __zl: 'askTotals', leaves: isReplaced });
      }),
    [String(encodeCollections), isBeingReplaced] as const,
  );
/** Requests the state of a page that is being replaced. */
const requestFinalState = (widget: WidgetPage): Promise<string> => requestState(widget, true);
/** Requests the state of a page that continues to run. */
const requestBackup = (widget: WidgetPage): Promise<string> => requestState(widget, false);

/** `newPage` opens after the launcher has crashed, and continues from the last backup of `oldPage`. */
export const restoreBackupOnNewPage = async (oldPage: WidgetPage, newPage: WidgetPage): Promise<void> => {
  await postMessageTo(newPage, await requestBackup(oldPage));
  await postMessageTo(newPage, REPORT_WHEN_DRAWN);
};

/**
 * `newPage` replaces `oldPage`, as after a changed setting. `sendMissedEvents` should send `newPage` the
 * events that came in between.
 */
export const moveStateToNewPage = async (
  oldPage: WidgetPage,
  newPage: WidgetPage,
  sendMissedEvents = async (): Promise<void> => {},
): Promise<void> => {
  const stateMessage = await requestFinalState(oldPage);
  const [oldTime = 0, newTime = 0] = await Promise.all(
    [oldPage, newPage].map(({ page }) => page.evaluate(() => Date.now())),
  );
  // Both clocks must show the same time, because the state may contain the end of a countdown as a time of
  // day.
  await newPage.advanceTime(Math.max(0, oldTime - newTime));
  await postMessageTo(newPage, stateMessage);
  await sendMissedEvents();
  await postMessageTo(newPage, REPORT_WHEN_DRAWN);
};

type RestoreOnNewPage = (newPage: WidgetPage, sendMissedEvents: () => Promise<void>) => Promise<void>;
const createRestoreFunction =
  (stateMessage: string): RestoreOnNewPage =>
  async (newPage, sendMissedEvents) => {
    await postMessageTo(newPage, stateMessage);
    await sendMissedEvents();
    await postMessageTo(newPage, REPORT_WHEN_DRAWN);
  };

/**
 * Hides a widget. Returns a function that shows it again on another page. Its full state is restored,
 * including a vote that is still running.
 */
export const prepareRestoreFromFinalState = async (oldPage: WidgetPage): Promise<RestoreOnNewPage> =>
  createRestoreFunction(await requestFinalState(oldPage));

/**
 * Requests a widget's backup while its page is still open, as the launcher does right before a game ends.
 * Returns a function that restores the backup on a page of the next game.
 */
export const prepareRestoreFromBackup = async (oldPage: WidgetPage): Promise<RestoreOnNewPage> =>
  createRestoreFunction(await requestBackup(oldPage));

/**
 * `newPage` replaces `oldPage` when another evening begins. So it doesn't continue from what viewers gave on
 * `oldPage`.
 */
export const moveStateToPageOfNextStream = async (
  oldPage: WidgetPage,
  newPage: WidgetPage,
): Promise<void> => {
  const stateMessage = JSON.parse(await requestFinalState(oldPage)) as object;
  const stateOfPastStream = JSON.stringify({ ...stateMessage, isOver: true });
  await postMessageTo(newPage, stateOfPastStream);
  await postMessageTo(newPage, REPORT_WHEN_DRAWN);
};

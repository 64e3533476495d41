import type { FrameMessage, HostMessage } from '../../src/shared/scenes/frameMessages.ts';
import type { WidgetPage } from './openWidgetBrowser.ts';

/** Between two browser pages, Maps and Sets travel as text. */
const encodeCollections = (_: string, value: unknown): unknown => {
  if (value instanceof Map) return { '#map': [...value] };
  return value instanceof Set ? { '#set': [...value] } : value;
};
const decodeCollections = (_: string, value: { '#map'?: [unknown, unknown][]; '#set'?: unknown[] } | null): unknown =>
  value?.['#map'] ? new Map(value['#map']) : value?.['#set'] ? new Set(value['#set']) : value;

/** Ends once the page has heard it. */
const postMessageTo = ({ page }: WidgetPage, message: HostMessage | string): Promise<void> =>
  page.evaluate(
    ([sentMessage, reviver]) =>
      new Promise<void>((finish) => {
        addEventListener('message', () => finish(), { once: true });
        // eslint-disable-next-line no-eval
        postMessage(typeof sentMessage === 'string' ? JSON.parse(sentMessage, eval(`(${reviver})`)) : sentMessage);
      }),
    [message, String(decodeCollections)] as const,
  );

/** Answers, as text, from where the next page is to go on. */
const requestState = ({ page }: WidgetPage, leaves: boolean): Promise<string> =>
  page.evaluate(
    ([replacer, leaves]) =>
      new Promise<string>((finish) => {
        addEventListener('message', ({ data }: MessageEvent<FrameMessage>) => {
          // eslint-disable-next-line no-eval
          if (data.__zl === 'totals') finish(JSON.stringify({ ...data, __zl: 'goOn' }, eval(`(${replacer})`)));
        });
        postMessage({ __zl: 'askTotals', leaves });
      }),
    [String(encodeCollections), leaves] as const,
  );
const endPage = (widget: WidgetPage): Promise<string> => requestState(widget, true);

/** The launcher was killed with `old`, and opens `next`. */
export const reopen = async (oldPage: WidgetPage, nextPage: WidgetPage): Promise<void> => {
  await postMessageTo(nextPage, await requestState(oldPage, false));
  await postMessageTo(nextPage, { __zl: 'askDrawn' });
};

/**
 * `next` takes the place of `old`, as when a setting changes on a surface. What comes `meanwhile` has waited for it: say it
 * to `next` there.
 */
export const replacePage = async (
  oldPage: WidgetPage,
  nextPage: WidgetPage,
  sendMissedEvents = async (): Promise<void> => {},
): Promise<void> => {
  const stateMessage = await endPage(oldPage);
  const [oldTime = 0, nextTime = 0] = await Promise.all(
    [oldPage, nextPage].map(({ page }) => page.evaluate(() => Date.now())),
  );
  // Whatever has an end says when, by the time of day.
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

/** The streamer hides the widget. Answers how it comes back as `next`, before the time is over for which it waits. */
export const hide = async (oldPage: WidgetPage): Promise<RestorePage> => createRestore(await endPage(oldPage));

/** The last copy before the game ends. Answers how the next game goes on from it. */
export const copy = async (oldPage: WidgetPage): Promise<RestorePage> => createRestore(await requestState(oldPage, false));

/** The next evening begins: what viewers gave to `old` isn't for `next`. */
export const startNextEvening = async (oldPage: WidgetPage, nextPage: WidgetPage): Promise<void> => {
  const stateMessage = JSON.parse(await endPage(oldPage)) as object;
  await postMessageTo(nextPage, JSON.stringify({ ...stateMessage, isOver: true }));
  await postMessageTo(nextPage, { __zl: 'askDrawn' });
};

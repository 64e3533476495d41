import { afterAll, beforeAll, expect, test } from 'vitest';
import { connectWidgetsToSimulatedGame } from './connectWidgetsToSimulatedGame.ts';
import { gift, streak } from './gifts.ts';
import { moveStateToNewPage } from './moveStateToNewPage.ts';
import { sendGiftImages } from './sendGiftImages.ts';
import {
  openWidgetBrowser,
  type WidgetBrowser,
  type WidgetPageOptions,
  type WidgetPage,
} from './openWidgetBrowser.ts';

let widgetBrowser: WidgetBrowser;
beforeAll(async () => {
  widgetBrowser = await openWidgetBrowser('duel_save');
});
afterAll(() => widgetBrowser.close());

const openWidget = (query: WidgetPageOptions['query'] = {}, options: WidgetPageOptions = {}) =>
  widgetBrowser.open('duel_save', { width: 900, height: 300, query, ...options });
/** Returns the text of each half of the widget, or "" while that half is hidden. */
const readHalves = ({ page }: WidgetPage) =>
  page.evaluate(() =>
    [...document.querySelectorAll<HTMLElement>('.half')].map((half) =>
      half.offsetWidth > 0
        ? (half.querySelector<HTMLElement>('.line')?.innerText ?? '').replace(/\s+/g, '')
        : '',
    ),
  );
/** The game sends this event when the tower of a team has been nuked. Viewers can save the tower with a gift. */
const createNukeEvent = (side: 0 | 1, fields = {}) => ({
  side,
  height: 90,
  teams: ['RED', 'BLUE'],
  ...fields,
});

test('a streak of ten gifts requests one rescue from the game, and all copies celebrate the game’s reply', async () => {
  const copies = [await openWidget(), await openWidget()];
  const game = connectWidgetsToSimulatedGame('ollies-stack-versus', copies);
  const readAllHalves = () => Promise.all(copies.map(readHalves));
  await game.sendEvent('onDuelNuked', createNukeEvent(0, { gift: 5655 }));
  await game.advanceTime(2100);
  expect(await readAllHalves()).toEqual([
    ['SAVE58?', ''],
    ['SAVE58?', ''],
  ]);
  await game.sendEvent('onTiktokGift', gift({ giftId: 8913 }));
  await game.sendEvent('onTiktokGift', gift({ giftId: 5655, test: true }));
  await game.advanceTime(100);
  expect(game.messagesToGame).toEqual([]);
  for (const event of streak(10, { giftId: 5655 })) {
    await game.sendEvent('onTiktokGift', event);
    await game.advanceTime(100);
  }
  expect(game.messagesToGame).toEqual([['duel:save', { side: 0 }]]);
  await game.sendEvent('onDuelSaved', { side: 0, restored: 90 });
  await game.sendEvent('onDuelSaveOff', { side: -1 });
  expect(await readAllHalves()).toEqual([
    ['SAVED!', ''],
    ['SAVED!', ''],
  ]);
  await game.advanceTime(4300);
  expect(await readAllHalves()).toEqual([
    ['', ''],
    ['', ''],
  ]);
  expect(copies.flatMap(({ errors }) => errors)).toEqual([]);
  expect(await copies[0]?.countFramesAndAnimations(5000)).toEqual({ frames: 0, endlessAnimations: 0 });
});

test('after a changed setting, the new page continues the offer and counts the gift that came in between', async () => {
  const pages = [await openWidget(), await openWidget({ names: 0 }), await openWidget({ names: 1 })];
  const [oldPage, nextPage, thirdPage] = pages as [WidgetPage, WidgetPage, WidgetPage];
  await oldPage.sendEvent('onDuelNuked', createNukeEvent(1, { gift: 5655 }));
  await oldPage.advanceTime(10_100);
  await moveStateToNewPage(oldPage, nextPage, () =>
    nextPage.sendEvent('onTiktokGift', gift({ giftId: 5655 })),
  );
  expect(await readHalves(nextPage)).toEqual(['', 'SAVE50?']);
  expect([await oldPage.getSentMessages(), await nextPage.getSentMessages()]).toEqual([
    [],
    [['duelSave', { side: 1 }]],
  ]);
  await moveStateToNewPage(nextPage, thirdPage, () =>
    thirdPage.sendEvent('onDuelSaved', { side: 1, restored: 90 }),
  );
  expect(await readHalves(thirdPage)).toEqual(['', 'SAVED!']);
  expect(await thirdPage.getSentMessages()).toEqual([]);
  expect(pages.flatMap(({ errors }) => errors)).toEqual([]);
});

test('a rescue is celebrated even if the game’s reply is lost, but not if the game refuses it', async () => {
  const widget = await openWidget({ ga: 7, gb: 7 });
  for (const side of [0, 1] as const) await widget.sendEvent('onDuelNuked', createNukeEvent(side));
  await widget.sendEvent('onTiktokGift', gift({ giftId: 7 }));
  expect(await widget.getSentMessages()).toEqual([
    ['duelSave', { side: 0 }],
    ['duelSave', { side: 1 }],
  ]);
  await widget.sendEvent('onDuelSaved', { side: 1, restored: 0 });
  expect(await readHalves(widget)).toEqual(['SAVE60?', '']);
  await widget.advanceTime(6000);
  expect(await readHalves(widget)).toEqual(['SAVED!', '']);
});

test('an offer shows the gift that the game names, with the picture that the launcher has sent before', async () => {
  const widget = await openWidget();
  await sendGiftImages(widget);
  await widget.sendEvent('onDuelNuked', createNukeEvent(0, { gift: 5655 }));
  expect(await widget.page.locator('.half.on .picture').innerHTML()).toContain('gifts/rose');
});

test('a rescue is only offered if there is a gift for it and a tower to save', async () => {
  const widget = await openWidget({ ga: 0, secs: 5 });
  await widget.sendEvent('onDuelNuked', createNukeEvent(0));
  await widget.sendEvent('onDuelNuked', createNukeEvent(1, { height: 0 }));
  expect(await readHalves(widget)).toEqual(['', '']);
  await widget.sendEvent('onDuelNuked', createNukeEvent(1));
  expect(await readHalves(widget)).toEqual(['', 'SAVE5?']);
  await widget.sendEvent('onDuelNuked', createNukeEvent(1, { gift: 0 }));
  expect(await readHalves(widget)).toEqual(['', '']);
  await widget.sendEvent('onDuelNuked', createNukeEvent(1, { gift: 9 }));
  await widget.advanceTime(5100);
  expect(await readHalves(widget)).toEqual(['', '']);
});

test('a preview repeats its sample, ignores gifts, and shows a real offer at once', async () => {
  const widget = await openWidget({ secs: 5 });
  await widget.sendEvent('onFraming', { on: true });
  await widget.advanceTime(6100);
  expect(await readHalves(widget)).toEqual(['SAVE4?', 'SAVE4?']);
  await widget.sendEvent('onTiktokGift', gift({ giftId: 8913 }));
  expect(await widget.getSentMessages()).toEqual([]);
  await widget.sendEvent('onDuelNuked', createNukeEvent(0));
  await widget.sendEvent('onTiktokGift', gift({ giftId: 8913 }));
  expect(await widget.getSentMessages()).toEqual([['duelSave', { side: 0 }]]);
});

import { afterAll, beforeAll, expect, test } from 'vitest';
import { gift, streak } from './gifts.ts';
import { openWidgetBrowser, type WidgetBrowser, type WidgetPage } from './openWidgetBrowser.ts';

let widgetBrowser: WidgetBrowser;
beforeAll(async () => {
  widgetBrowser = await openWidgetBrowser('event_feed');
});
afterAll(() => widgetBrowser.close());

const readRows = ({ page }: WidgetPage) =>
  page
    .locator('.row')
    .evaluateAll((rows) => rows.map((row) => (row as HTMLElement).innerText.replace(/\s+/g, ' ').trim()));

test.each([
  ['with animations', false],
  ['with reduced motion', true],
])('one row counts a whole streak while newer events appear above it, %s', async (_, hasReducedMotion) => {
  const widget = await widgetBrowser.open('event_feed', {
    width: 420,
    height: 380,
    query: { frame: 1, rows: 3 },
    hasReducedMotion,
  });
  const sendFollow = (sender: string) =>
    widget.sendEvent('onTiktokFollow', { sender, nickname: '', profilePicture: '' });
  expect(await readRows(widget)).toEqual([
    '@your_top_fan Heart Me ×12',
    '@new_friend followed',
    '@comet.watcher Gem Gun',
  ]);
  for (const event of streak(10)) {
    await widget.sendEvent('onTiktokGift', event);
    if (event.count === 4) await sendFollow('mia');
  }
  await widget.advanceTime(1000);
  expect(await readRows(widget)).toEqual(['@mia followed', '@kayla Rose ×10']);
  await widget.sendEvent('onTiktokGift', gift({ rawName: '<b>Rosa</b>' }));
  await sendFollow('lou');
  await widget.advanceTime(1000);
  expect(await readRows(widget)).toEqual(['@lou followed', '@kayla <b>Rosa</b>', '@mia followed']);
  expect(await widget.countFramesAndAnimations(5000)).toEqual({ frames: 0, endlessAnimations: 0 });
  expect(widget.errors).toEqual([]);
});

test('all likes of a viewer are added up in one row', async () => {
  const widget = await widgetBrowser.open('event_feed', { width: 420, height: 380, query: { likes: 'on' } });
  const sendLikes = (count: number) =>
    widget.sendEvent('onTiktokLike', { sender: 'mia', count, totalLikeCount: 0 });
  await sendLikes(1);
  expect(await readRows(widget)).toEqual(['@mia ×1 like']);
  await sendLikes(2);
  expect(await readRows(widget)).toEqual(['@mia ×3 likes']);
});

test('in a rush of gifts, only the rows that remain are drawn', async () => {
  const widget = await widgetBrowser.open('event_feed', { width: 420, height: 380, query: { rows: 3 } });
  for (let n = 1; n <= 40; n++) await widget.sendEvent('onTiktokGift', gift({ sender: `fan${n}` }));
  await widget.advanceTime(130);
  expect(await widget.page.locator('.row').count()).toBeLessThan(7);
  await widget.advanceTime(1000);
  expect(await readRows(widget)).toEqual(['@fan40 Rose', '@fan39 Rose', '@fan38 Rose']);
});

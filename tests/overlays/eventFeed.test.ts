import { afterAll, beforeAll, expect, test } from 'vitest';
import { gift, streak } from './gifts.ts';
import { openOverlays, type Overlays, type WidgetPage } from './openOverlays.ts';

let overlays: Overlays;
beforeAll(async () => {
  overlays = await openOverlays('event_feed');
});
afterAll(() => overlays.close());

const rows = ({ page }: WidgetPage) =>
  page
    .locator('.row')
    .evaluateAll((all) => all.map((row) => (row as HTMLElement).innerText.replace(/\s+/g, ' ').trim()));

test.each([
  ['in motion', false],
  ['with less motion', true],
])('one row counts a whole streak while others land above it, %s', async (_, isStill) => {
  const widget = await overlays.open('event_feed', {
    width: 420,
    height: 380,
    query: { frame: 1, rows: 3 },
    isStill,
  });
  const follow = (sender: string) =>
    widget.say('onTiktokFollow', { sender, nickname: '', profilePicture: '' });
  expect(await rows(widget)).toEqual([
    '@your_top_fan Heart Me ×12',
    '@new_friend followed',
    '@comet.watcher Gem Gun',
  ]);
  for (const event of streak(10)) {
    await widget.say('onTiktokGift', event);
    if (event.count === 4) await follow('mia');
  }
  await widget.pass(1000);
  expect(await rows(widget)).toEqual(['@mia followed', '@kayla Rose ×10']);
  await widget.say('onTiktokGift', gift({ rawName: '<b>Rosa</b>' }));
  await follow('lou');
  await widget.pass(1000);
  expect(await rows(widget)).toEqual(['@lou followed', '@kayla <b>Rosa</b>', '@mia followed']);
  expect(await widget.costOf(5000)).toEqual({ frames: 0, loops: 0 });
  expect(widget.errors).toEqual([]);
});

test('likes of one viewer count in their row, from a single one on', async () => {
  const widget = await overlays.open('event_feed', { width: 420, height: 380, query: { likes: 'on' } });
  const like = (count: number) => widget.say('onTiktokLike', { sender: 'mia', count, totalLikeCount: 0 });
  await like(1);
  expect(await rows(widget)).toEqual(['@mia ×1 like']);
  await like(2);
  expect(await rows(widget)).toEqual(['@mia ×3 likes']);
});

test('a rush of gifts draws only those that stay', async () => {
  const widget = await overlays.open('event_feed', { width: 420, height: 380, query: { rows: 3 } });
  for (let n = 1; n <= 40; n++) await widget.say('onTiktokGift', gift({ sender: `fan${n}` }));
  await widget.pass(130);
  expect(await widget.page.locator('.row').count()).toBeLessThan(7);
  await widget.pass(1000);
  expect(await rows(widget)).toEqual(['@fan40 Rose', '@fan39 Rose', '@fan38 Rose']);
});

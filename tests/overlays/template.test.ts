import { afterAll, beforeAll, expect, test } from 'vitest';
import { gift, streak } from './gifts.ts';
import { openOnStream } from './onStream.ts';
import { openOverlays, type Overlays, type WidgetPage } from './openOverlays.ts';

let overlays: Overlays;
beforeAll(async () => {
  overlays = await openOverlays('_template');
});
afterAll(() => overlays.close());

const frame = { width: 420, height: 300 };

const look = ({ page }: WidgetPage) =>
  page.evaluate(() => ({
    rows: [...document.querySelectorAll<HTMLElement>('.row')].map((row) =>
      row.innerText.replace(/\s+/g, ' ').trim(),
    ),
    isInGame: document.querySelector('.wk-ingame')?.classList.contains('on'),
  }));

test('two surfaces show one winner, and the game runs one action', async () => {
  const stream = await openOnStream(overlays, '_template', {
    ...frame,
    query: { secs: 10, wg: 'ollies-stack', act: 'tnt' },
  });
  await stream.give(streak(10));
  await stream.give([gift({ sender: 'mia', coins: 4 }), gift({ sender: 'lou', coins: 12 })]);
  await stream.pass(10_000);
  const results = await Promise.all(stream.surfaces.map(look));
  expect(results).toEqual([
    { rows: ['@lou 12', '@kayla 10', '@mia 4'], isInGame: true },
    { rows: ['@lou 12', '@kayla 10', '@mia 4'], isInGame: true },
  ]);
  expect(stream.ran.map(({ actionId, sender }) => [actionId, sender])).toEqual([['tnt', 'lou']]);

  // A gift while the winner is up belongs to the next round.
  await stream.give([gift({ sender: 'mia', test: true })]);
  await stream.pass(6000);
  expect(await look(stream.surfaces[0] as WidgetPage)).toEqual({ rows: ['@mia 1'], isInGame: false });
  await stream.pass(10_000);
  expect(stream.ran).toHaveLength(1);
  expect(stream.errors()).toEqual([]);
});

test('between its moments it asks for no frame', async () => {
  const { say, pass, costOf } = await overlays.open('_template', frame);
  await say('onTiktokGift', gift());
  await pass(5000);
  expect(await costOf(5000)).toEqual({ frames: 0, loops: 0 });
});

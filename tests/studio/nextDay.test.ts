import type { Page } from 'playwright-core';
import { afterEach, expect, test } from 'vitest';
import { frameOf } from './frameOf.ts';
import { type OnBadLines, openOnBadLines } from './openOnBadLines.ts';

let stream: OnBadLines | undefined;
afterEach(async () => {
  await stream?.close();
  stream = undefined;
});

const MINUTE = 60_000;
const SCENE = {
  goal: 'source=gifts&goal=5&act=goal',
  gift_leaderboard: '',
  // Ten hours, and one more for each rose.
  sub_timer: 'start=36000&coin=3600',
};
const PARTS = { goal: '.round,.count', gift_leaderboard: '.row bdi,.score', sub_timer: '.clock' };
/** "SUBATHON" and the hours, whose digits stand on two halves of a card each */
const HOURS = 12;

const look = async (surface: Page) => {
  const texts = Object.entries(PARTS).map(async ([kind, part]) =>
    (await frameOf(surface, `${kind}.html`)).evaluate(
      (selector) =>
        [...document.querySelectorAll<HTMLElement>(selector)]
          .filter((element) => !element.hidden)
          .map(({ innerText }) => innerText.replaceAll(/\s/g, ''))
          .join(' '),
      part,
    ),
  );
  const [goal, board, clock = ''] = await Promise.all(texts);
  return [goal, board, clock.slice(0, HOURS)];
};

test('the next day begins with new boards wherever they show, and a subathon goes on; after a short pause all does', async () => {
  stream = await openOnBadLines(SCENE);
  const { journey, lines, ran, connect } = stream;
  const { control } = journey.services;
  const surfaces = [
    await stream.openCapture(),
    await stream.openSource('local'),
    await stream.openSource('web'),
  ];
  const show = async (...texts: string[]) => {
    for (const surface of surfaces) await expect.poll(() => look(surface)).toEqual(texts);
  };
  /** The launcher's clock. */
  const pass = (ms: number) =>
    journey.launcher.app.evaluate((_electron, later) => {
      const now = Date.now.bind(Date);
      Date.now = () => now() + later;
    }, ms);

  await connect();
  for (const surface of surfaces) await look(surface);
  control.actInRoom({ do: 'gift', gift: 5655, from: 'rui.pt', count: 7 });
  await show('ROUND2 2/5', '@rui.pt 7', 'SUBATHON1166');
  await expect.poll(() => ran(['goal'])).toEqual({ goal: 1 });

  const status = () => journey.page.evaluate(() => window.desktop?.ipc.invoke('tiktok:get-status'));
  const isOver = () => expect.poll(status).toMatchObject({ status: 'disconnected' });
  await journey.page.evaluate(() => window.gameAPI?.tiktokDisconnect());
  await isOver();
  await pass(3 * MINUTE);
  await connect();
  control.actInRoom({ do: 'gift', gift: 5655, from: 'wei.wei', count: 2 });
  await show('ROUND2 4/5', '@rui.pt 7 @wei.wei 2', 'SUBATHON1188');

  control.actInRoom({ do: 'end' });
  await isOver();
  await pass(20 * 60 * MINUTE);
  control.actInRoom({ do: 'start' });
  // One source's line is down when the day begins.
  lines[1]?.cut();
  await connect();
  lines[1]?.mend();
  await show('0/5', '', 'SUBATHON1188');
  control.actInRoom({ do: 'gift', gift: 5655, from: 'wei.wei', count: 6 });
  await show('ROUND2 1/5', '@wei.wei 6', 'SUBATHON2244');
  await expect.poll(() => ran(['goal'])).toEqual({ goal: 2 });
});

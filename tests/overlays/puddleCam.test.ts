import { afterAll, expect, test } from 'vitest';
import { closePages } from '../browser.ts';
import { openOverlays } from './openOverlays.ts';

afterAll(() => closePages());

test('whoever is chosen comes, is loaded once however often the service speaks, and gives way to Puddle when missing', async () => {
  const overlays = await openOverlays('puddle_cam');
  const { page, say, pass, errors } = await overlays.open('puddle_cam', { width: 200, height: 270 });
  const asked: string[] = [];
  page.on('request', (request) => {
    if (request.url().endsWith('.glb')) asked.push(request.url().split('/').at(-1) ?? '');
  });
  for (let state = 0; state < 5; state++) {
    await say('onHostState', { on: true, host: 'leo' });
    await pass(20);
  }
  const isPerson = async () => {
    await pass(20);
    return (await page.locator('.host-human').count()) > 0;
  };
  await expect.poll(isPerson).toBe(true);
  expect(asked).toEqual(['leo.glb']);

  // Chosen and dropped again before she is there
  await say('onHostState', { on: true, host: 'hana' });
  await say('onHostState', { on: true, host: 'puddle' });
  await expect.poll(isPerson).toBe(false);
  await page.route('**/maya.glb', (route) => route.abort());
  await say('onHostLine', { id: '1', text: 'Hello', host: 'maya', durMs: 300 });
  await page.locator('.cap.shown').waitFor();
  expect(await isPerson()).toBe(false);
  expect(errors).toEqual([]);
});

test('whoever is on screen speaks for somebody who never comes, and waits for them only once', async () => {
  const overlays = await openOverlays('puddle_cam');
  const { page, say, pass, sent } = await overlays.open('puddle_cam', { width: 200, height: 270 });
  await page.route('**/hana.glb', () => {});
  for (const [id, ms] of Object.entries({ first: 5_000, second: 2_000 })) {
    await say('onHostLine', { id, text: 'Hello', host: 'hana', durMs: 300 });
    await pass(ms);
    expect(await sent()).toContainEqual(['hostDone', id]);
  }
});

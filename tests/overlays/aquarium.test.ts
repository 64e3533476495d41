import { afterAll, beforeAll, expect, test } from 'vitest';
import { LANGUAGE_CODES } from '../../src/shared/languages.ts';
import { CHEST_BOUNDS, SPECIES } from '../../src/overlays/widgets/aquarium/species.ts';
import { gift, streak } from './gifts.ts';
import { openOverlays, type Overlays, type WidgetPage } from './openOverlays.ts';

let overlays: Overlays;
beforeAll(async () => {
  overlays = await openOverlays('aquarium');
});
afterAll(() => overlays.close());

const frame = { width: 720, height: 520 };

const look = ({ page }: WidgetPage) =>
  page.evaluate(() => ({
    hint: !document.querySelector('.hint.off'),
    chest: document.querySelector('.cnt')?.textContent,
    pops: [...document.querySelectorAll<HTMLElement>('.pops > *')].map(({ innerText }) =>
      innerText.replace(/\s+/g, ' ').trim(),
    ),
  }));

test('every animal fills its box of the picture', async () => {
  const { page } = await overlays.open('aquarium', frame);
  const boxes = [...SPECIES.map(({ id, bb }) => [id, bb] as const), ['chest', CHEST_BOUNDS] as const];
  for (const [id, bb] of boxes) {
    const drawn = await page.evaluate(async (file) => {
      const picture = new Image();
      picture.src = file;
      await picture.decode();
      const canvas = Object.assign(document.createElement('canvas'), {
        width: picture.width,
        height: picture.height,
      });
      const pen = canvas.getContext('2d')!;
      pen.drawImage(picture, 0, 0);
      const { data } = pen.getImageData(0, 0, canvas.width, canvas.height);
      const seen = Array.from({ length: data.length / 4 }, (_, i) => i).filter((i) => data[i * 4 + 3]! > 24);
      const [xs, ys] = [seen.map((i) => i % canvas.width), seen.map((i) => Math.floor(i / canvas.width))];
      const sides = [Math.min(...xs), Math.min(...ys), Math.max(...xs) + 1, Math.max(...ys) + 1];
      return [canvas.width, canvas.height, ...sides];
    }, `art/sea/${id}.webp`);
    expect(drawn.slice(0, 2)).toEqual([256, 256]);
    for (const [i, edge] of bb.entries()) {
      const side = bb[(i % 2) + 2]! - bb[i % 2]!;
      expect(Math.abs(drawn[i + 2]! - edge), `${id}: ${drawn.join()}`).toBeLessThanOrEqual(0.02 * side);
    }
  }
});

test('a gifter joins, grows and pays into the chest', async () => {
  const tank = await overlays.open('aquarium', frame);
  expect(await look(tank)).toEqual({ hint: true, chest: '0', pops: [] });
  for (const event of streak(10)) await tank.say('onTiktokGift', event);
  await tank.pass(60);
  expect(await look(tank)).toEqual({ hint: false, chest: '0', pops: ['@kayla EVOLVED! YELLOW TANG'] });
  await tank.pass(2000);
  expect(await look(tank)).toEqual({ hint: false, chest: '10', pops: [] });
  // One that falls in pays later than the next gift of somebody who swims: the chest never counts back.
  await tank.say('onTiktokGift', gift({ sender: 'lou', coins: 100 }));
  await tank.say('onTiktokGift', gift({ coins: 5000 }));
  await tank.pass(1400);
  expect((await look(tank)).chest).toBe('5,110');
  await tank.say('onTiktokGift', gift({ coins: 9000, test: true }));
  await tank.pass(2500);
  expect((await look(tank)).chest).toBe('5,110');
  expect([await tank.fires(), tank.errors]).toEqual([[], []]);
});

test('a rush shows at most six names at once, and one for each viewer', async () => {
  const tank = await overlays.open('aquarium', { ...frame, isBare: true, query: { names: '' } });
  for (const coins of [1, 20, 300]) {
    for (let i = 0; i < 9; i++) await tank.say('onTiktokGift', gift({ sender: `viewer${i}`, coins }));
    await tank.pass(50);
  }
  expect((await look(tank)).pops).toEqual(Array(6).fill('EVOLVED! OCTOPUS'));
  expect(tank.errors).toEqual([]);
});

test('the preview is a busy tank, whose pops stay inside in every language', async () => {
  for (const lang of LANGUAGE_CODES) {
    const tank = await overlays.open('aquarium', { width: 180, height: 130, query: { frame: 1, lang } });
    const names = ['<b>lou</b>', '__proto__', '🦄🦄', 'لیلی', 'a_name_that_has_thirty_letters'];
    for (const coins of [1, 600]) {
      for (const sender of names) await tank.say('onTiktokGift', gift({ sender, nickname: '', coins }));
      await tank.pass(200);
    }
    const outside = await tank.page.evaluate(
      () =>
        [...document.querySelectorAll<HTMLElement>('.evo')].filter(
          ({ offsetLeft, offsetWidth }) => offsetLeft < offsetWidth / 2 || offsetLeft + offsetWidth / 2 > 720,
        ).length,
    );
    expect([lang, outside, (await look(tank)).pops.length]).toEqual([lang, 0, 5]);
    expect(tank.errors).toEqual([]);
    await tank.close();
  }
});

test.each([
  [1, 1],
  [200, 900],
  [1080, 1920],
])('the tank swims in a frame of %i × %i', async (width, height) => {
  const tank = await overlays.open('aquarium', { width, height, query: { frame: 1, title: 'Ocean 🌊' } });
  await tank.say('onTiktokGift', gift({ coins: 5000 }));
  await tank.say('onTiktokLike', { sender: 'mia', count: 50, totalLikeCount: 0 });
  await tank.pass(1500);
  const cost = await tank.page.evaluate(
    () => (window as unknown as { __aqPerf: { frames: number } }).__aqPerf,
  );
  expect(cost.frames).toBeGreaterThan(60);
  expect(tank.errors).toEqual([]);
});

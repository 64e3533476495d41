import { afterAll, beforeAll, expect, test } from 'vitest';
import { LANGUAGE_CODES } from '../../src/shared/languages.ts';
import { CHEST_BOUNDS, SPECIES } from '../../src/overlays/widgets/aquarium/species.ts';
import { gift, streak } from './gifts.ts';
import { openWidgetBrowser, type WidgetBrowser, type WidgetPage } from './openWidgetBrowser.ts';

let widgetBrowser: WidgetBrowser;
beforeAll(async () => {
  widgetBrowser = await openWidgetBrowser('aquarium');
});
afterAll(() => widgetBrowser.close());

const frameSize = { width: 720, height: 520 };

const readDisplay = ({ page }: WidgetPage) =>
  page.evaluate(() => ({
    hasHint: !document.querySelector('.hint.off'),
    chest: document.querySelector('.cnt')?.textContent,
    pops: [...document.querySelectorAll<HTMLElement>('.pops > *')].map(({ innerText }) =>
      innerText.replace(/\s+/g, ' ').trim(),
    ),
  }));

test('the bounds of each animal match its picture', async () => {
  const { page } = await widgetBrowser.open('aquarium', frameSize);
  const boundsById = [...SPECIES.map(({ id, bb }) => [id, bb] as const), ['chest', CHEST_BOUNDS] as const];
  for (const [id, bounds] of boundsById) {
    const measurements = await page.evaluate(async (file) => {
      const picture = new Image();
      picture.src = file;
      await picture.decode();
      const canvas = Object.assign(document.createElement('canvas'), {
        width: picture.width,
        height: picture.height,
      });
      const context = canvas.getContext('2d')!;
      context.drawImage(picture, 0, 0);
      const { data } = context.getImageData(0, 0, canvas.width, canvas.height);
      const visiblePixels = Array.from({ length: data.length / 4 }, (_, i) => i).filter(
        (i) => data[i * 4 + 3]! > 24,
      );
      const [xPositions, yPositions] = [
        visiblePixels.map((i) => i % canvas.width),
        visiblePixels.map((i) => Math.floor(i / canvas.width)),
      ];
      const sides = [
        Math.min(...xPositions),
        Math.min(...yPositions),
        Math.max(...xPositions) + 1,
        Math.max(...yPositions) + 1,
      ];
      return [canvas.width, canvas.height, ...sides];
    }, `art/sea/${id}.webp`);
    expect(measurements.slice(0, 2)).toEqual([256, 256]);
    for (const [i, edge] of bounds.entries()) {
      const side = bounds[(i % 2) + 2]! - bounds[i % 2]!;
      expect(Math.abs(measurements[i + 2]! - edge), `${id}: ${measurements.join()}`).toBeLessThanOrEqual(
        0.02 * side,
      );
    }
  }
});

test('a gift adds the viewer’s animal, lets it grow, and pays into the chest', async () => {
  const tank = await widgetBrowser.open('aquarium', frameSize);
  expect(await readDisplay(tank)).toEqual({ hasHint: true, chest: '0', pops: [] });
  for (const event of streak(10)) await tank.sendEvent('onTiktokGift', event);
  await tank.advanceTime(60);
  expect(await readDisplay(tank)).toEqual({
    hasHint: false,
    chest: '0',
    pops: ['@kayla EVOLVED! YELLOW TANG'],
  });
  await tank.advanceTime(2000);
  expect(await readDisplay(tank)).toEqual({ hasHint: false, chest: '10', pops: [] });
  // Lou's coins are added to the chest when the entrance of Lou's new animal is over. Kayla's animal is
  // already there, so the coins of Kayla's next gift are added earlier. The total must never fall.
  await tank.sendEvent('onTiktokGift', gift({ sender: 'lou', coins: 100 }));
  await tank.sendEvent('onTiktokGift', gift({ coins: 5000 }));
  await tank.advanceTime(1400);
  expect((await readDisplay(tank)).chest).toBe('5,110');
  await tank.sendEvent('onTiktokGift', gift({ coins: 9000, test: true }));
  await tank.advanceTime(2500);
  expect((await readDisplay(tank)).chest).toBe('5,110');
  expect([await tank.getActionRequests(), tank.errors]).toEqual([[], []]);
});

test('in a rush of gifts, at most six names are shown at the same time, and one for each viewer', async () => {
  const tank = await widgetBrowser.open('aquarium', {
    ...frameSize,
    areMediaFilesMissing: true,
    query: { names: '' },
  });
  for (const coins of [1, 20, 300]) {
    for (let i = 0; i < 9; i++) await tank.sendEvent('onTiktokGift', gift({ sender: `viewer${i}`, coins }));
    await tank.advanceTime(50);
  }
  expect((await readDisplay(tank)).pops).toEqual(Array(6).fill('EVOLVED! OCTOPUS'));
  expect(tank.errors).toEqual([]);
});

test('the preview shows many animals, and its texts stay inside the frame in every language', async () => {
  for (const lang of LANGUAGE_CODES) {
    const tank = await widgetBrowser.open('aquarium', { width: 180, height: 130, query: { frame: 1, lang } });
    const names = ['<b>lou</b>', '__proto__', '🦄🦄', 'لیلی', 'a_name_that_has_thirty_letters'];
    for (const coins of [1, 600]) {
      for (const sender of names) await tank.sendEvent('onTiktokGift', gift({ sender, nickname: '', coins }));
      await tank.advanceTime(200);
    }
    const outsideCount = await tank.page.evaluate(
      () =>
        [...document.querySelectorAll<HTMLElement>('.evo')].filter(
          ({ offsetLeft, offsetWidth }) => offsetLeft < offsetWidth / 2 || offsetLeft + offsetWidth / 2 > 720,
        ).length,
    );
    expect([lang, outsideCount, (await readDisplay(tank)).pops.length]).toEqual([lang, 0, 5]);
    expect(tank.errors).toEqual([]);
    await tank.close();
  }
});

test.each([
  [1, 1],
  [200, 900],
  [1080, 1920],
])('the animals swim in a frame of %i × %i px', async (width, height) => {
  const tank = await widgetBrowser.open('aquarium', {
    width,
    height,
    query: { frame: 1, title: 'Ocean 🌊' },
  });
  await tank.sendEvent('onTiktokGift', gift({ coins: 5000 }));
  await tank.sendEvent('onTiktokLike', { sender: 'mia', count: 50, totalLikeCount: 0 });
  await tank.advanceTime(1500);
  const performanceCounters = await tank.page.evaluate(
    () => (window as unknown as { __aqPerf: { frames: number } }).__aqPerf,
  );
  expect(performanceCounters.frames).toBeGreaterThan(60);
  expect(tank.errors).toEqual([]);
});

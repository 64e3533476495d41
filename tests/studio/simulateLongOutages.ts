import { setTimeout as wait } from 'node:timers/promises';
import { expect } from 'vitest';
import { createSeededRandom } from '../../local/room/random.ts';
import { findWidgetFrame } from '../findWidgetFrame.ts';
import type { StreamWithOutages, WidgetQueries } from './streamWithOutages.ts';
import { SPIN_TIMEOUT } from './simulateRandomOutages.ts';

const WHEEL_GIFT = 5269;
/**
 * The time between two gifts that turn the wheel. A spin must end before the next gift: with the wheel's
 * entrance, it takes about five seconds.
 */
const GIFT_INTERVAL_MS = 7000;
export const WHEEL_WIDGET: WidgetQueries = {
  wheel: `gift=${WHEEL_GIFT}&spin=1500&hold=1500&n=2&a1=prize&a2=prize`,
};

type SpinCount = number;

/**
 * Opens two web sources without a capture window, and interrupts the connection of each several times. In the
 * end, the prize of every spin must have fired once.
 */
export async function simulateLongOutages(
  {
    launcherWithServices,
    breakableProxies,
    openWebSource,
    connectToRoom,
    countFiredActions,
  }: StreamWithOutages,
  {
    outagesPerSource,
    minOutageS,
    maxOutageS,
    seed,
  }: { outagesPerSource: number; minOutageS: number; maxOutageS: number; seed: number },
): Promise<SpinCount> {
  const random = createSeededRandom(seed);
  const webSources = [await openWebSource('local'), await openWebSource('local')];
  for (const webSource of webSources) await findWidgetFrame(webSource, 'wheel.html');
  await connectToRoom();

  const [, ...sourceProxies] = breakableProxies;
  let interruptedSourceCount = sourceProxies.length;
  const interruptConnection = async (proxy: (typeof breakableProxies)[number]) => {
    for (let outage = 0; outage < outagesPerSource; outage++) {
      await wait(random.integer(1000, 8000));
      proxy.interrupt();
      await wait(random.integer(1000 * minOutageS, 1000 * maxOutageS));
      proxy.restore();
    }
    interruptedSourceCount--;
  };
  let spinCount = 0;
  const sendGifts = async () => {
    for (; interruptedSourceCount > 0; spinCount++) {
      launcherWithServices.services.testControls.actInRoom({
        do: 'gift',
        gift: WHEEL_GIFT,
        from: random.pick(['rui.pt', 'wei.wei']),
      });
      await wait(GIFT_INTERVAL_MS);
    }
  };
  await Promise.all([sendGifts(), ...sourceProxies.map(interruptConnection)]);
  await expect.poll(() => countFiredActions(['prize']), SPIN_TIMEOUT).toEqual({ prize: spinCount });
  // Make sure that no action fires later.
  await wait(5000);
  expect(await countFiredActions(['prize'])).toEqual({ prize: spinCount });
  return spinCount;
}

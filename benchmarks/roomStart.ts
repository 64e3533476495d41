// Measures whether the streamer's room delays the launcher's home page. The baseline is the home page with
// rooms switched off.
import { startServicesForTestComputers, signIn } from '../tests/startServicesForTestComputers.ts';
import '../tests/setup.ts';

const ROUNDS = 9;
const MAX_RATIO = 1.1;
const EMAIL = 'mia@example.com';

const getMedian = (times: number[]) => times.toSorted((a, b) => a - b)[times.length >> 1] ?? NaN;

const computers = await startServicesForTestComputers();
try {
  await computers.signUp(EMAIL);
  const launcher = await computers.openLauncher('pc');
  const { page } = launcher;
  await signIn(launcher, EMAIL);
  await page.getByRole('navigation').waitFor();
  await page.addInitScript(() => {
    const observer = new MutationObserver(() => {
      if (!document.querySelector('main h2')) return;
      observer.disconnect();
      requestAnimationFrame(() => setTimeout(() => Object.assign(window, { shownAt: performance.now() })));
    });
    observer.observe(document, { subtree: true, childList: true });
  });
  /** The time from the start of loading until the home page is drawn, in ms. */
  const measureStart = async (hasRooms: boolean): Promise<number> => {
    computers.services.testControls.setFlag('rooms', hasRooms);
    await page.reload();
    const shown = await page.waitForFunction(() => (window as unknown as { shownAt?: number }).shownAt);
    return Number(await shown.jsonValue());
  };
  const [withRooms, withoutRooms] = [[] as number[], [] as number[]];
  for (let round = 0; round < ROUNDS; round++) {
    // Measure both in turns, because the computer's load changes.
    withoutRooms.push(await measureStart(false));
    withRooms.push(await measureStart(true));
  }
  const [withRoomsMs, withoutRoomsMs] = [getMedian(withRooms), getMedian(withoutRooms)];
  console.log(
    `roomStart: the home page is drawn after ${withRoomsMs.toFixed(0)} ms with rooms, and after ${withoutRoomsMs.toFixed(0)} ms without them. Ratio: ${(withRoomsMs / withoutRoomsMs).toFixed(2)} (limit: ${MAX_RATIO})`,
  );
  if (withRoomsMs > withoutRoomsMs * MAX_RATIO) process.exitCode = 1;
} finally {
  await computers.close();
}

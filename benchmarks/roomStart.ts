// Measures whether the streamer's room delays the launcher's home page. The baseline is the home page with
// rooms switched off.
import { startServicesForTestComputers, signIn } from '../tests/startServicesForTestComputers.ts';
import '../tests/setup.ts';
import { reportResult } from './measure/reportResult.ts';

const ROUNDS = 9;
const EMAIL = 'mia@example.com';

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
  // The best times count: other programs can only make them slower.
  const [withRoomsMs, withoutRoomsMs] = [Math.min(...withRooms), Math.min(...withoutRooms)];
  reportResult('roomStart: with rooms, the home page is drawn after', {
    value: withRoomsMs,
    // Nobody notices 50 ms, the time of three frames.
    limit: withoutRoomsMs + 50,
    baseline: { 'without rooms': withoutRoomsMs },
  });
} finally {
  await computers.close();
}

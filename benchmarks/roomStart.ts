import { createComputers, signIn } from '../tests/createComputers.ts';
import '../tests/setup.ts';

const ROUNDS = 9;
const MOST = 1.1;
const EMAIL = 'mia@example.com';

const median = (times: number[]) => times.toSorted((a, b) => a - b)[times.length >> 1] ?? NaN;

const computers = await createComputers();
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
  /** From the moment at which the page begins to load until the home page is seen, in ms. */
  const start = async (hasRooms: boolean): Promise<number> => {
    computers.services.control.setFlag('rooms', hasRooms);
    await page.reload();
    const shown = await page.waitForFunction(() => (window as unknown as { shownAt?: number }).shownAt);
    return Number(await shown.jsonValue());
  };
  const [withRooms, without] = [[] as number[], [] as number[]];
  for (let round = 0; round < ROUNDS; round++) {
    // Taking turns, because the machine's load changes under them.
    without.push(await start(false));
    withRooms.push(await start(true));
  }
  const [ours, bare] = [median(withRooms), median(without)];
  console.log(
    `start: the home page is seen after ${ours.toFixed(0)} ms with rooms, after ${bare.toFixed(0)} ms without: ${(ours / bare).toFixed(2)} times`,
  );
  if (ours > bare * MOST) process.exitCode = 1;
} finally {
  await computers.close();
}

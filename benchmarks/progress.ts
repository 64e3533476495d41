import { createComputers, signIn } from '../tests/createComputers.ts';
import '../tests/setup.ts';

/** The page and its bare elements are drawn this often, in turns; the middle counts. */
const ROUNDS = 9;
const MOST_TIMES = 1.5;
const EMAIL = 'mia@example.com';

const middle = (times: number[]) => times.toSorted((a, b) => a - b)[Math.floor(times.length / 2)]!;

const computers = await createComputers();
try {
  await computers.signUp(EMAIL);
  computers.services.control.addYear(EMAIL);
  computers.services.control.proveHandle(EMAIL, 'mia.plays');
  const launcher = await computers.openLauncher('pc');
  const { page } = launcher;
  await page.emulateMedia({ reducedMotion: 'reduce' });
  await signIn(launcher, EMAIL);
  const tabs = page.locator('header').first().getByRole('tab');
  await page.getByRole('button', { name: /^Your streak/ }).click();
  await tabs.nth(1).waitFor();

  /** From the press until the frame after the tab's elements are there, in ms. */
  const open = (tab: number) =>
    page.evaluate(async (index) => {
      const frame = () => new Promise(requestAnimationFrame);
      const start = performance.now();
      document.querySelectorAll<HTMLElement>('header [role=tab]')[index]?.click();
      await frame();
      await frame();
      return performance.now() - start;
    }, tab);
  /** The same elements without anything behind them. */
  const drawBare = () =>
    page.evaluate(async () => {
      const frame = () => new Promise(requestAnimationFrame);
      const area = document.querySelector('main')!;
      const html = area.innerHTML;
      const copy = area.cloneNode() as HTMLElement;
      area.after(copy);
      area.style.display = 'none';
      await frame();
      const start = performance.now();
      copy.innerHTML = html;
      await frame();
      await frame();
      const took = performance.now() - start;
      copy.remove();
      area.style.display = '';
      await frame();
      return took;
    });

  for (const [tab, name] of ['streak', 'league'].entries()) {
    const times = { page: [] as number[], bare: [] as number[] };
    for (let round = 0; round < ROUNDS; round++) {
      await open(1 - tab);
      times.page.push(await open(tab));
      times.bare.push(await drawBare());
    }
    const [own, bare] = [middle(times.page), middle(times.bare)];
    console.log(
      `progress: the ${name} with a year of streams is drawn after ${own.toFixed(0)} ms, its elements alone after ${bare.toFixed(0)} ms: ${(own / bare).toFixed(2)} times (target ${MOST_TIMES})`,
    );
    if (own > bare * MOST_TIMES) process.exitCode = 1;
  }

  const browser = await page.context().newCDPSession(page);
  await browser.send('Performance.enable');
  const drawn = async () => {
    const { metrics } = await browser.send('Performance.getMetrics');
    const of = (name: string) => metrics.find((metric) => metric.name === name)?.value ?? 0;
    return of('LayoutCount') + of('RecalcStyleCount');
  };
  // Its last card asks each time: with that answer, all others are there.
  await Promise.all([page.waitForResponse(/tiktok\/verify/), open(0)]);
  await page.evaluate(() => new Promise((next) => setTimeout(next, 500)));
  const answered = page.waitForResponse(/tiktok\/verify/);
  const before = await drawn();
  await page.evaluate(() => void window.dispatchEvent(new Event('focus')));
  await answered;
  await page.evaluate(() => new Promise(requestAnimationFrame));
  const times = (await drawn()) - before;
  console.log(`progress: coming back to the window draws the page ${times} times again (target 0)`);
  if (times > 0) process.exitCode = 1;
} finally {
  await computers.close();
}

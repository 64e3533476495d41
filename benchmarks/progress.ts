// Measures how fast the page with the streamer's streak and league opens, and whether it is drawn again
// without need. The baseline is the same HTML without React behind it.
import { startServicesForTestComputers, signIn } from '../tests/startServicesForTestComputers.ts';
import '../tests/setup.ts';
import { reportResult } from './measure/reportResult.ts';

/** How often the page and the baseline are measured, in turns. The median counts. */
const ROUNDS = 9;
const MAX_RATIO = 1.5;
const EMAIL = 'mia@example.com';

const getMedian = (times: number[]) => times.toSorted((a, b) => a - b)[Math.floor(times.length / 2)]!;

const computers = await startServicesForTestComputers();
try {
  await computers.signUp(EMAIL);
  computers.services.testControls.addPastYear(EMAIL);
  computers.services.testControls.verifyHandle(EMAIL, 'mia.plays');
  const launcher = await computers.openLauncher('pc');
  const { page } = launcher;
  await page.emulateMedia({ reducedMotion: 'reduce' });
  await signIn(launcher, EMAIL);
  const tabs = page.locator('header').first().getByRole('tab');
  await page.getByRole('button', { name: /^Your streak/ }).click();
  await tabs.nth(1).waitFor();

  /** The time from the click on a tab until its content is drawn, in ms. */
  const measureTab = (tab: number) =>
    page.evaluate(async (index) => {
      const frame = () => new Promise(requestAnimationFrame);
      const start = performance.now();
      document.querySelectorAll<HTMLElement>('header [role=tab]')[index]?.click();
      await frame();
      await frame();
      return performance.now() - start;
    }, tab);
  /** The time to draw the same HTML, in ms. */
  const measureBaseline = () =>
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
      const durationMs = performance.now() - start;
      copy.remove();
      area.style.display = '';
      await frame();
      return durationMs;
    });

  for (const [tab, name] of ['streak', 'league'].entries()) {
    const times = { page: [] as number[], baseline: [] as number[] };
    for (let round = 0; round < ROUNDS; round++) {
      await measureTab(1 - tab);
      times.page.push(await measureTab(tab));
      times.baseline.push(await measureBaseline());
    }
    const [measuredMs, baseline] = [getMedian(times.page), getMedian(times.baseline)];
    reportResult(`progress: the ${name} of a year is drawn after`, {
      value: measuredMs,
      limit: MAX_RATIO * baseline,
      baseline: { 'the same HTML without React': baseline },
    });
  }

  const session = await page.context().newCDPSession(page);
  await session.send('Performance.enable');
  const countDrawings = async () => {
    const { metrics } = await session.send('Performance.getMetrics');
    const readMetric = (name: string) => metrics.find((metric) => metric.name === name)?.value ?? 0;
    return readMetric('LayoutCount') + readMetric('RecalcStyleCount');
  };
  // Wait for the response to this request: the last card on the page sends it whenever the tab is opened.
  // After that, nothing changes anymore.
  await Promise.all([page.waitForResponse(/tiktok\/verify/), measureTab(0)]);
  await page.evaluate(() => new Promise((next) => setTimeout(next, 500)));
  const responded = page.waitForResponse(/tiktok\/verify/);
  const drawingsBefore = await countDrawings();
  await page.evaluate(() => void window.dispatchEvent(new Event('focus')));
  await responded;
  await page.evaluate(() => new Promise(requestAnimationFrame));
  reportResult('progress: when the window gets the focus again, the page is drawn again', {
    value: (await countDrawings()) - drawingsBefore,
    limit: 0,
    unit: 'times',
  });
} finally {
  await computers.close();
}

// Measures the widgets' shared code, the kit: its particles, its size and start, and whether a hidden widget
// stops drawing. The baseline is the library canvas-confetti.
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { chromium, type Page } from 'playwright-core';
import { findBrowser } from '../scripts/browser.mjs';
import { buildOverlays } from '../scripts/build/overlays.mjs';
import type * as Kit from '../src/overlays/kit/kit.ts';
import { reportResult } from './measure/reportResult.ts';

/**
 * Both globals exist only in the browser page. The functions that use them are sent there as
 * source text, so they get the particle count as an argument and can't read this module's
 * constants.
 */
declare const WKFX: typeof Kit;
declare const confetti: {
  create(canvas: HTMLCanvasElement, options: object): (burst: object) => Promise<void> | null;
};

const PARTICLES = 700;
const PAGE_SIZE = 720;
const MEASURED_FRAMES = 120;
/**
 * The path is relative to the working directory, so the benchmark has to start in the folder that
 * contains node_modules.
 */
const LIBRARY_FILE = 'node_modules/canvas-confetti/dist/confetti.browser.js';

const folder = mkdtempSync(join(tmpdir(), 'zanderloop-bench-'));
// Only one widget is built. `measureKitStart` later reads the kit's own scripts from the same
// folder.
await buildOverlays(folder, (kind) => kind === 'text_label');
/**
 * Chromium doesn't start as root with its sandbox on. `getuid` doesn't exist on Windows, hence the
 * optional call.
 */
const browser = await chromium.launch({
  executablePath: findBrowser({ display: false }),
  args: process.getuid?.() === 0 ? ['--no-sandbox'] : [],
});

const openWidget = async (query = ''): Promise<Page> => {
  const page = await browser.newPage({ viewport: { width: PAGE_SIZE, height: PAGE_SIZE } });
  await page.goto(`${pathToFileURL(folder).href}/text_label.html${query}`);
  return page;
};

/**
 * Returns the time that the scripts need for each frame, in ms (the median). The first 20 frames don't count,
 * because the JavaScript engine is still compiling.
 */
const measureFrameTime = async (page: Page, start: (count: number) => void): Promise<number> => {
  await page.evaluate(() => {
    document.body.innerHTML =
      '<canvas style="position:fixed;left:0;top:0;width:720px;height:720px"></canvas>';
    const costs: number[] = [];
    const requestFrame = window.requestAnimationFrame.bind(window);
    // The wrapper has to be in place before `start` runs, or the first callbacks would go untimed.
    // It adds one entry per callback and measures the script alone, not the painting that follows.
    window.requestAnimationFrame = (step) =>
      requestFrame((now) => {
        const startedAt = performance.now();
        step(now);
        costs.push(performance.now() - startedAt);
      });
    Object.assign(window, { costs });
  });
  await page.evaluate(start, PARTICLES);
  await page.waitForFunction(
    (frames) => (window as unknown as { costs: number[] }).costs.length > frames,
    MEASURED_FRAMES,
  );
  const costs = await page.evaluate(() => (window as unknown as { costs: number[] }).costs);
  // Entries 20 to 119 remain, which is 100 times, and index 50 picks the 51st smallest. If there
  // were none, `Infinity` would miss any limit.
  const countedTimes = costs.slice(20, MEASURED_FRAMES).toSorted((a, b) => a - b);
  return countedTimes[countedTimes.length >> 1] ?? Infinity;
};

const showPaper = (count: number): void => {
  const canvas = document.querySelector('canvas') as HTMLCanvasElement;
  // 360, 360 is the middle of the 720-pixel canvas.
  WKFX.particles(canvas).burst(360, 360, { count, gravity: 0, speed: [50, 600], drag: 0.94, life: 60_000 });
};

/**
 * Stars get the same count and motion as the paper, so the two results differ only by the shape
 * and size of the pieces.
 */
const showStars = (count: number): void => {
  const canvas = document.querySelector('canvas') as HTMLCanvasElement;
  const burst = {
    kind: 'star',
    size: [8, 16],
    gravity: 0,
    speed: [50, 600],
    drag: 0.94,
    life: 60_000,
  } as const;
  WKFX.particles(canvas).burst(360, 360, { count, ...burst });
};

const showLibraryConfetti = (count: number): void => {
  const canvas = document.querySelector('canvas') as HTMLCanvasElement;
  // With `resize: false` the library leaves the canvas size alone, so without these two lines it
  // would draw on the default 300 by 150 pixels. `useWorker: false` keeps its work on the page's
  // thread, where the wrapped `requestAnimationFrame` can time it.
  canvas.width = 720;
  canvas.height = 720;
  void confetti.create(canvas, { resize: false, useWorker: false })({
    particleCount: count,
    spread: 360,
    startVelocity: 30,
    gravity: 0,
    ticks: 3600,
    origin: { x: 0.5, y: 0.5 },
  });
};

const measureParticles = async () => {
  const bursts = { library: showLibraryConfetti, paper: showPaper, stars: showStars };
  const costs = { library: Infinity, paper: Infinity, stars: Infinity };
  // Measure them in turns, because the computer's load changes.
  for (let round = 0; round < 3; round++) {
    for (const name of ['library', 'paper', 'stars'] as const) {
      // Each measurement gets a new page, so no earlier burst or wrapper adds to its times.
      const page = await openWidget();
      if (name === 'library') await page.addScriptTag({ content: readFileSync(LIBRARY_FILE, 'utf8') });
      // The lowest of the three medians counts: 3.1, 2.8 and 3.4 ms give 2.8.
      costs[name] = Math.min(costs[name], await measureFrameTime(page, bursts[name]));
      await page.close();
    }
  }
  return costs;
};

/** How much processor time a page needs to load the scripts, in ms. Other programs don't count. */
const measureStart = async (name: string, scripts: Record<string, string>): Promise<number> => {
  // The tags keep the order of the object's keys, and the browser runs such scripts in that order:
  // catalogue.js before kit.js.
  const tags = Object.keys(scripts).map((file) => `<script src="${file}"></script>`);
  for (const [file, code] of Object.entries(scripts)) writeFileSync(join(folder, file), code);
  writeFileSync(
    join(folder, `${name}.html`),
    `<!doctype html><meta charset="utf-8"><body>${tags.join('')}</body>`,
  );
  let bestMs = Infinity;
  for (let round = 0; round < 25; round++) {
    const page = await browser.newPage();
    const session = await page.context().newCDPSession(page);
    // The metrics are enabled before the navigation, so that loading the scripts falls into the
    // counted time.
    await session.send('Performance.enable', { timeDomain: 'threadTicks' });
    await page.goto(`${pathToFileURL(folder).href}/${name}.html`);
    const { metrics } = await session.send('Performance.getMetrics');
    // The metric is in seconds: 0.004 becomes 4 ms. A missing metric counts as `Infinity` and
    // can't become the best time.
    bestMs = Math.min(
      bestMs,
      (metrics.find((metric) => metric.name === 'ScriptDuration')?.value ?? Infinity) * 1000,
    );
    await page.close();
  }
  return bestMs;
};

const measureKitStart = async () => {
  const kit = {
    'catalogue.js': readFileSync(join(folder, '_i18n.js'), 'utf8'),
    'kit.js': readFileSync(join(folder, '_wkfx.js'), 'utf8'),
  };
  // Bytes are counted as UTF-8, in which a letter such as "é" takes two, so the sum can exceed the
  // number of characters.
  return {
    bytes: Object.values(kit).reduce((sum, code) => sum + Buffer.byteLength(code), 0),
    ms: await measureStart('kit', kit),
    library: await measureStart('library', { 'library.js': readFileSync(LIBRARY_FILE, 'utf8') }),
  };
};

/** How many frames a widget requests in five seconds while it is hidden. */
const countIdleFrames = async (): Promise<number> => {
  const page = await openWidget('?auto=on');
  await page.evaluate(() => {
    const canvas = document.createElement('canvas');
    document.body.append(canvas);
    const widgetStage = WKFX.stage(document.body);
    const particles = WKFX.particles(canvas);
    const counter = WKFX.counter(document.createElement('b'));
    widgetStage.show(() => {
      particles.burst(50, 50, { life: 300 });
      counter(500);
      setTimeout(() => widgetStage.hide(), 600);
    });
  });
  // The burst, the counter and the hiding at 600 ms get two seconds to finish, so that their
  // frames aren't counted as idle ones.
  await page.waitForTimeout(2000);
  await page.evaluate(() => {
    const frames = { requested: 0 };
    const requestFrame = window.requestAnimationFrame.bind(window);
    // Counting starts only here. A loop that is still running asks for its next frame through this
    // function and so shows up in the count.
    window.requestAnimationFrame = (step) => {
      frames.requested++;
      return requestFrame(step);
    };
    Object.assign(window, { frames });
  });
  await page.waitForTimeout(5000);
  const { requested } = await page.evaluate(
    () => (window as unknown as { frames: { requested: number } }).frames,
  );
  await page.close();
  return requested;
};

try {
  const { library, paper, stars } = await measureParticles();
  const baseline = { 'canvas-confetti': library };
  // The paper has to meet both bounds: if the library takes 2.5 ms, the limit is 2.5, and if it
  // takes 6 ms, the limit stays at 4.
  reportResult(`overlays: with ${PARTICLES} pieces of confetti, the scripts of each frame take`, {
    value: paper,
    limit: Math.min(4, library),
    baseline,
  });
  reportResult(`overlays: with ${PARTICLES} stars, the scripts of each frame take`, {
    value: stars,
    limit: 4,
    baseline,
  });
  const { bytes, ms: startMs, library: libraryStartMs } = await measureKitStart();
  // A KB is 1,000 bytes here, so the limit is 150,000 bytes.
  reportResult('overlays: the kit and its texts have', { value: bytes / 1000, limit: 150, unit: 'KB' });
  reportResult('overlays: the kit and its texts start in', {
    value: startMs,
    limit: 5,
    baseline: { 'canvas-confetti': libraryStartMs },
  });
  // With a limit of 0, a single requested frame fails the benchmark.
  reportResult('overlays: in 5 s, a hidden widget requests', {
    value: await countIdleFrames(),
    limit: 0,
    unit: 'frames',
  });
} finally {
  await browser.close();
  rmSync(folder, { recursive: true, force: true });
}

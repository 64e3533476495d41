import { existsSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { chromium, type Page } from 'playwright-core';
import { findBrowser } from '../scripts/browser.mjs';
import { buildOverlays } from '../scripts/build/overlays.mjs';
import type * as Kit from '../src/overlays/kit/kit.ts';
import { LANGUAGE_CODES } from '../src/shared/languages.ts';

declare const WKFX: typeof Kit;
declare const confetti: {
  create(canvas: HTMLCanvasElement, options: object): (burst: object) => Promise<void> | null;
};

const COUNT = 700;
const SIDE = 720;
const FRAMES = 120;
const TEXTS = 'src/overlays/kit/texts';
const LIBRARY = 'node_modules/canvas-confetti/dist/confetti.browser.js';

const folder = mkdtempSync(join(tmpdir(), 'zanderloop-bench-'));
await buildOverlays(folder, (kind) => kind === 'text_label');
const browser = await chromium.launch({
  executablePath: findBrowser({ display: false }),
  args: process.getuid?.() === 0 ? ['--no-sandbox'] : [],
});

const openWidget = async (query = ''): Promise<Page> => {
  const page = await browser.newPage({ viewport: { width: SIDE, height: SIDE } });
  await page.goto(`${pathToFileURL(folder).href}/text_label.html${query}`);
  return page;
};

/** Times the script of each display frame, from the 20th on: by then the engine has compiled what is hot. */
const frameCost = async (page: Page, start: (count: number) => void): Promise<number> => {
  await page.evaluate(() => {
    document.body.innerHTML =
      '<canvas style="position:fixed;left:0;top:0;width:720px;height:720px"></canvas>';
    const costs: number[] = [];
    const ask = window.requestAnimationFrame.bind(window);
    window.requestAnimationFrame = (step) =>
      ask((now) => {
        const began = performance.now();
        step(now);
        costs.push(performance.now() - began);
      });
    Object.assign(window, { costs });
  });
  await page.evaluate(start, COUNT);
  await page.waitForFunction(
    (frames) => (window as unknown as { costs: number[] }).costs.length > frames,
    FRAMES,
  );
  const costs = await page.evaluate(() => (window as unknown as { costs: number[] }).costs);
  const steady = costs.slice(20, FRAMES).toSorted((a, b) => a - b);
  return steady[steady.length >> 1] ?? Infinity;
};

const paperBurst = (count: number): void => {
  const canvas = document.querySelector('canvas') as HTMLCanvasElement;
  WKFX.particles(canvas).burst(360, 360, { count, gravity: 0, speed: [50, 600], drag: 0.94, life: 60_000 });
};

const starBurst = (count: number): void => {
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

const libraryBurst = (count: number): void => {
  const canvas = document.querySelector('canvas') as HTMLCanvasElement;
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

const particleCosts = async () => {
  const bursts = { library: libraryBurst, paper: paperBurst, stars: starBurst };
  const costs = { library: Infinity, paper: Infinity, stars: Infinity };
  // Taking turns, because the machine's load changes under them.
  for (let round = 0; round < 3; round++) {
    for (const name of ['library', 'paper', 'stars'] as const) {
      const page = await openWidget();
      if (name === 'library') await page.addScriptTag({ content: readFileSync(LIBRARY, 'utf8') });
      costs[name] = Math.min(costs[name], await frameCost(page, bursts[name]));
      await page.close();
    }
  }
  return costs;
};

/** Russian-sized stand-ins take the place of languages that nobody has written yet. */
const fullCatalogue = (script: string): string => {
  const english = /en:(`[^`]*`)/.exec(script)?.[1] ?? '';
  const standIn = english.replaceAll(/[a-zA-Z]/g, 'Ж');
  const missing = LANGUAGE_CODES.filter((code) => !existsSync(join(TEXTS, `${code}.json`)));
  return script.replace(`en:${english}`, (own) =>
    [own, ...missing.map((code) => `${code}:${standIn}`)].join(','),
  );
};

/** What a page's scripts cost its thread before its own begins. Processor time: other programs don't count. */
const startCost = async (name: string, scripts: Record<string, string>): Promise<number> => {
  const tags = Object.keys(scripts).map((file) => `<script src="${file}"></script>`);
  for (const [file, code] of Object.entries(scripts)) writeFileSync(join(folder, file), code);
  writeFileSync(
    join(folder, `${name}.html`),
    `<!doctype html><meta charset="utf-8"><body>${tags.join('')}</body>`,
  );
  let best = Infinity;
  for (let round = 0; round < 25; round++) {
    const page = await browser.newPage();
    const session = await page.context().newCDPSession(page);
    await session.send('Performance.enable', { timeDomain: 'threadTicks' });
    await page.goto(`${pathToFileURL(folder).href}/${name}.html`);
    const { metrics } = await session.send('Performance.getMetrics');
    best = Math.min(
      best,
      (metrics.find((metric) => metric.name === 'ScriptDuration')?.value ?? Infinity) * 1000,
    );
    await page.close();
  }
  return best;
};

const startTime = async () => {
  const kit = {
    'catalogue.js': fullCatalogue(readFileSync(join(folder, '_i18n.js'), 'utf8')),
    'kit.js': readFileSync(join(folder, '_wkfx.js'), 'utf8'),
  };
  return {
    bytes: Object.values(kit).reduce((sum, code) => sum + Buffer.byteLength(code), 0),
    ms: await startCost('kit', kit),
    library: await startCost('library', { 'library.js': readFileSync(LIBRARY, 'utf8') }),
  };
};

/** Display frames that a page asks for in five real seconds between its moments. */
const idleFrames = async (): Promise<number> => {
  const page = await openWidget('?auto=on');
  await page.evaluate(() => {
    const canvas = document.createElement('canvas');
    document.body.append(canvas);
    const show = WKFX.stage(document.body);
    const field = WKFX.particles(canvas);
    const count = WKFX.counter(document.createElement('b'));
    show.show(() => {
      field.burst(50, 50, { life: 300 });
      count(500);
      setTimeout(() => show.hide(), 600);
    });
  });
  await page.waitForTimeout(2000);
  await page.evaluate(() => {
    const frames = { asked: 0 };
    const ask = window.requestAnimationFrame.bind(window);
    window.requestAnimationFrame = (step) => {
      frames.asked++;
      return ask(step);
    };
    Object.assign(window, { frames });
  });
  await page.waitForTimeout(5000);
  const { asked } = await page.evaluate(() => (window as unknown as { frames: { asked: number } }).frames);
  await page.close();
  return asked;
};

try {
  const { library, paper, stars } = await particleCosts();
  console.log(
    `overlays: ${COUNT} particles on ${SIDE} × ${SIDE}: ${paper.toFixed(2)} ms of script a frame as confetti, ${stars.toFixed(2)} ms as stars; canvas-confetti ${library.toFixed(2)} ms: ${(paper / library).toFixed(2)} times`,
  );
  const { bytes, ms, library: other } = await startTime();
  console.log(
    `overlays: kit and catalogue ${(bytes / 1000).toFixed(0)} KB, started in ${ms.toFixed(1)} ms; canvas-confetti in ${other.toFixed(1)} ms`,
  );
  const frames = await idleFrames();
  console.log(`overlays: a hidden widget asked for ${frames} display frames in 5 s`);
  if (paper > 4 || stars > 4 || paper > library || bytes > 150_000 || ms > 5 || frames > 0)
    process.exitCode = 1;
} finally {
  await browser.close();
  rmSync(folder, { recursive: true, force: true });
}

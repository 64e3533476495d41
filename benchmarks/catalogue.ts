// Measures the translations: the launcher page's first frame with all languages, the time to look up texts,
// and the check `npm run catalogue -- --check`.
import { spawnSync } from 'node:child_process';
import { cpSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { extname, join } from 'node:path';
import react from '@vitejs/plugin-react';
import { chromium } from 'playwright-core';
import { build } from 'vite';
import { findBrowser } from '../scripts/browser.mjs';
import { translationsPlugin } from '../scripts/build/translationsPlugin.mjs';
import {
  TRANSLATIONS_FOLDER,
  listNamespaces,
  SOURCE_LOCALE,
} from '../scripts/catalogue/translationFiles.mjs';
import type { measureTextLookups } from './catalogue/main.tsx';
import { reportResult } from './measure/reportResult.ts';

const ROUNDS = 15;
const LOOKUPS = 1_000_000;
/**
 * Measure Russian, which is slowest to load: its texts are as long as the English ones, but each letter takes
 * two bytes.
 */
const TESTED_LOCALE = 'ru';

/** Returns the keys of all texts that contain this placeholder and no other. */
function findKeysWithPlaceholder(placeholder: string): string[] {
  const listTexts = (value: unknown, key: string): [key: string, text: string][] =>
    typeof value === 'object' && value !== null
      ? Object.entries(value).flatMap(([name, inner]) => listTexts(inner, `${key}.${name}`))
      : [[key, String(value)]];
  return listNamespaces(TRANSLATIONS_FOLDER, SOURCE_LOCALE)
    .flatMap((name) =>
      listTexts(
        JSON.parse(readFileSync(join(TRANSLATIONS_FOLDER, SOURCE_LOCALE, `${name}.json`), 'utf8')),
        name,
      ),
    )
    .filter(([, text]) => (text.match(/\{\w+\}/g) ?? []).join('') === placeholder)
    .map(([key]) => key);
}

async function buildPage(catalogues: string, outDir: string): Promise<void> {
  await build({
    configFile: false,
    logLevel: 'error',
    root: 'benchmarks/catalogue',
    base: './',
    plugins: [react(), translationsPlugin(catalogues)],
    build: { outDir, emptyOutDir: true, target: 'chrome140' },
  });
}

const TYPES: Record<string, string> = { '.html': 'text/html', '.js': 'text/javascript' };

async function serve(folder: string): Promise<{ address: string; stop: () => void }> {
  const server = createServer((request, response) => {
    const path = new URL(request.url ?? '/', 'http://localhost').pathname;
    try {
      const body = readFileSync(join(folder, path));
      response.writeHead(200, { 'content-type': TYPES[extname(path)] ?? 'text/plain' }).end(body);
    } catch {
      response.writeHead(404).end();
    }
  });
  await new Promise<void>((listening) => server.listen(0, '127.0.0.1', listening));
  const { port } = server.address() as AddressInfo;
  return { address: `http://127.0.0.1:${port}`, stop: () => server.close() };
}

// Vite runs this file in development mode, in which React is much slower.
process.env.NODE_ENV = 'production';
const folder = mkdtempSync(join(tmpdir(), 'zanderloop-bench-'));
const englishFolder = join(folder, 'english');
cpSync(join(TRANSLATIONS_FOLDER, SOURCE_LOCALE), join(englishFolder, SOURCE_LOCALE), { recursive: true });
const pages = join(folder, 'pages');
await buildPage(TRANSLATIONS_FOLDER, join(pages, 'allLanguages'));
await buildPage(englishFolder, join(pages, 'englishOnly'));

const { address, stop } = await serve(pages);
const browser = await chromium.launch({
  executablePath: findBrowser({ display: false }),
  args: process.getuid?.() === 0 ? ['--no-sandbox'] : [],
});

/** Opens the page in a new browser context, so that nothing is cached. */
async function openPage(kind: string, locale: string) {
  const context = await browser.newContext();
  await context.addInitScript((code) => localStorage.setItem('zl-locale', code), locale);
  const page = await context.newPage();
  await page.goto(`${address}/${kind}/index.html`);
  const firstFrame = await page.evaluate(
    () =>
      new Promise<number>((resolve) =>
        new PerformanceObserver((list) => {
          const paint = list.getEntriesByName('first-contentful-paint')[0];
          if (paint) resolve(paint.startTime);
        }).observe({ type: 'paint', buffered: true }),
      ),
  );
  return { page, firstFrame, close: () => context.close() };
}

try {
  // Measure both in turns, because the computer's load changes.
  const bestTimes = { englishOnly: Infinity, allLanguages: Infinity };
  for (let round = 0; round < ROUNDS; round++) {
    for (const [kind, locale] of [
      ['englishOnly', 'en'],
      ['allLanguages', TESTED_LOCALE],
    ] as const) {
      const { firstFrame, close } = await openPage(kind, locale);
      bestTimes[kind] = Math.min(bestTimes[kind], firstFrame);
      await close();
    }
  }
  const { englishOnly, allLanguages } = bestTimes;
  reportResult('catalogue: with all languages, the first frame is drawn after', {
    value: allLanguages,
    limit: englishOnly + 60,
    baseline: { 'with English only': englishOnly },
  });

  const { page, close } = await openPage('allLanguages', TESTED_LOCALE);
  const { measured, baseline } = await page.evaluate(
    ([names, count]) =>
      (window as unknown as { measureTextLookups: typeof measureTextLookups }).measureTextLookups(
        names,
        count,
      ),
    [findKeysWithPlaceholder('{count}'), LOOKUPS] as const,
  );
  await close();
  reportResult(`catalogue: looking up and filling in ${LOOKUPS} texts takes`, {
    value: measured,
    limit: 1000,
    baseline: { 'only filling them in': baseline },
  });

  const startedAt = performance.now();
  const { status } = spawnSync(process.execPath, ['scripts/catalogue.mjs', '--check']);
  const checkMs = performance.now() - startedAt;
  if (status !== 0) throw new Error('`npm run catalogue -- --check` has failed');
  const nodeStartedAt = performance.now();
  spawnSync(process.execPath, ['-e', '0']);
  const nodeMs = performance.now() - nodeStartedAt;
  reportResult('catalogue: the check of all texts takes', {
    value: checkMs,
    limit: 3000,
    baseline: { 'the start of Node': nodeMs },
  });
} finally {
  await browser.close();
  stop();
  rmSync(folder, { recursive: true, force: true });
}

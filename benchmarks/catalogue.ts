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
import { cataloguePlugin } from '../scripts/build/catalogue.mjs';
import { CATALOGUE, namespacesOf, SOURCE } from '../scripts/catalogue/tree.mjs';
import type { timeLookups } from './catalogue/main.tsx';

const ROUNDS = 15;
const LOOKUPS = 1_000_000;
/** Russian is the heaviest to start in: as long as English, and two bytes a letter. */
const CHOSEN = 'ru';

/** The keys of all texts that have this placeholder and no other. */
function keysWith(placeholder: string): string[] {
  const textsIn = (value: unknown, key: string): [key: string, text: string][] =>
    typeof value === 'object' && value !== null
      ? Object.entries(value).flatMap(([name, inner]) => textsIn(inner, `${key}.${name}`))
      : [[key, String(value)]];
  return namespacesOf(CATALOGUE, SOURCE)
    .flatMap((name) =>
      textsIn(JSON.parse(readFileSync(join(CATALOGUE, SOURCE, `${name}.json`), 'utf8')), name),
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
    plugins: [react(), cataloguePlugin(catalogues)],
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

// What runs this file has chosen React's much slower development build.
process.env.NODE_ENV = 'production';
const folder = mkdtempSync(join(tmpdir(), 'zanderloop-bench-'));
const english = join(folder, 'english');
cpSync(join(CATALOGUE, SOURCE), join(english, SOURCE), { recursive: true });
const pages = join(folder, 'pages');
await buildPage(CATALOGUE, join(pages, 'twelve'));
await buildPage(english, join(pages, 'one'));

const { address, stop } = await serve(pages);
const browser = await chromium.launch({
  executablePath: findBrowser({ display: false }),
  args: process.getuid?.() === 0 ? ['--no-sandbox'] : [],
});

/** Each start has a fresh context, so that nothing comes out of a cache. */
async function open(kind: string, locale: string) {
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
  // Taking turns, because the machine's load changes under them.
  const best = { one: Infinity, twelve: Infinity };
  for (let round = 0; round < ROUNDS; round++) {
    for (const [kind, locale] of [
      ['one', 'en'],
      ['twelve', CHOSEN],
    ] as const) {
      const { firstFrame, close } = await open(kind, locale);
      best[kind] = Math.min(best[kind], firstFrame);
      await close();
    }
  }
  const { one, twelve } = best;
  console.log(
    `catalogue: first frame after ${twelve.toFixed(0)} ms with twelve languages, ${one.toFixed(0)} ms with English alone: ${(twelve - one).toFixed(0)} ms more`,
  );

  const { page, close } = await open('twelve', CHOSEN);
  const { ours, bare } = await page.evaluate(
    ([names, count]) => (window as unknown as { timeLookups: typeof timeLookups }).timeLookups(names, count),
    [keysWith('{count}'), LOOKUPS] as const,
  );
  await close();
  console.log(
    `catalogue: ${LOOKUPS} look-ups with a placeholder in ${ours.toFixed(0)} ms, filling alone ${bare.toFixed(0)} ms: ${(ours / bare).toFixed(1)} times`,
  );

  const began = performance.now();
  const { status } = spawnSync(process.execPath, ['scripts/catalogue.mjs', '--check']);
  const check = performance.now() - began;
  const bareStart = performance.now();
  spawnSync(process.execPath, ['-e', '0']);
  const node = performance.now() - bareStart;
  console.log(`catalogue: checked in ${check.toFixed(0)} ms, of which Node's start is ${node.toFixed(0)} ms`);
  if (twelve - one > 60 || ours > 1000 || check > 3000 || status !== 0) process.exitCode = 1;
} finally {
  await browser.close();
  stop();
  rmSync(folder, { recursive: true, force: true });
}

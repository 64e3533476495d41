// Measures how smoothly Studio works with a scene of 40 elements, and how fast it opens. The baseline for its
// start is the launcher page.
import { existsSync } from 'node:fs';
import type { Page } from 'playwright-core';
import type { SceneElement } from '../src/shared/records/studio.ts';
import { startLauncherWithServices, signInAsStreamer } from '../tests/startLauncherWithServices.ts';
import '../tests/setup.ts';
import { reportResult } from './measure/reportResult.ts';

const ELEMENTS = 40;
/** How many of the elements are animated widgets. The others are texts. */
const ANIMATED_ELEMENTS = 12;
const FRAMES = 120;
const TURNS = 3;
const STARTS = 5;
/** How long the widgets need to load, in ms. */
const SETTLE_MS = 3000;
const PAUSE_MS = 500;

const launcherWithServices = await startLauncherWithServices({ isPackaged: true });
const { page, launcher } = launcherWithServices;

/** The longest frame that is allowed, in ms. */
const MAX_FRAME_MS = 32;

interface FrameStats {
  longest: number;
  /** The median duration of all frames, in ms. */
  medianFrame: number;
  /** The median time from a movement of the pointer to the frame that shows it, in ms. */
  pointerDelay: number;
}

/** Measures the duration of frames, and how fast they follow the pointer. */
const measureFrames = (studio: Page): Promise<FrameStats> =>
  studio.evaluate(async (count) => {
    const getMedian = (times: number[]) => times.toSorted((a, b) => a - b)[Math.floor(times.length / 2)] ?? 0;
    const frames: number[] = [];
    const delays: number[] = [];
    // A frame is on the screen when the next one begins. So wait for two.
    const recordDelay = ({ timeStamp }: Event) =>
      requestAnimationFrame(() => requestAnimationFrame((now) => delays.push(now - timeStamp)));
    window.addEventListener('pointermove', recordDelay, true);
    let last = await new Promise<number>(requestAnimationFrame);
    for (let frame = 0; frame < count; frame++) {
      const now = await new Promise<number>(requestAnimationFrame);
      frames.push(now - last);
      last = now;
    }
    window.removeEventListener('pointermove', recordDelay, true);
    return { longest: Math.max(...frames), medianFrame: getMedian(frames), pointerDelay: getMedian(delays) };
  }, FRAMES);

/** The best values of several rounds: other programs can only make them worse. */
const getBestStats = (turns: readonly FrameStats[]): FrameStats => ({
  longest: Math.min(...turns.map(({ longest }) => longest)),
  medianFrame: Math.min(...turns.map(({ medianFrame }) => medianFrame)),
  pointerDelay: Math.min(...turns.map(({ pointerDelay }) => pointerDelay)),
});

/** Drags an element in circles, and measures the frames meanwhile. */
async function measureDrag(studio: Page, target: string) {
  const box = await studio.locator(target).first().boundingBox();
  if (!box) throw new Error('The element is not visible');
  const [x, y] = [box.x + box.width / 2, box.y + box.height / 2];
  await studio.mouse.move(x, y);
  await studio.mouse.down();
  let isFinished = false;
  const watched = measureFrames(studio).finally(() => (isFinished = true));
  for (let step = 0; !isFinished; step++) {
    await studio.mouse.move(x + 60 * Math.sin(step / 20), y + 90 * Math.cos(step / 15));
  }
  await studio.mouse.move(x, y);
  await studio.mouse.up();
  return watched;
}

/** The time from the start of loading until the element `selector` is drawn, in ms. */
async function measureStart(window: Page, selector: string) {
  // Remove the widgets first: a window that has just been opened doesn't have to close any.
  await window.evaluate(() => document.querySelectorAll('iframe').forEach((frame) => frame.remove()));
  await window.waitForTimeout(PAUSE_MS);
  await window.reload({ waitUntil: 'commit' });
  return window.evaluate(async (selector) => {
    const frame = () => new Promise(requestAnimationFrame);
    while (!document.querySelector(selector)) await frame();
    await frame();
    return performance.now();
  }, selector);
}

try {
  await signInAsStreamer(launcherWithServices);
  const library = await page.evaluate(() => window.desktop?.ipc.invoke('studio:get-asset-library'));
  const isBuilt = (kind = '') => existsSync(`out/renderer/overlays/${kind}.html`);
  const widgets = (library ?? []).filter(({ kind, group }) => isBuilt(kind) && group !== 'text');
  const text = library?.find(({ kind }) => kind === 'text_label');
  const layout = Array.from({ length: ELEMENTS }, (_, index): SceneElement => {
    const { name, url, width, height } =
      (index < ANIMATED_ELEMENTS && widgets[index % widgets.length]) || text!;
    const scale = 0.4;
    return {
      id: `bench-${index}`,
      name,
      url,
      x: 30 + (index % 4) * 260,
      y: 40 + Math.floor(index / 4) * 185,
      width: Math.round(width * scale),
      height: Math.round(height * scale),
      nativeWidth: width,
      nativeHeight: height,
    };
  });
  await page.evaluate((request) => window.desktop?.ipc.send('studio:save-overlay-layout', request), {
    gameId: 'custom',
    mode: 'window' as const,
    canvas: { width: 1080, height: 1920 },
    layout,
  });
  const opened = launcher.app.waitForEvent('window');
  await page.evaluate(() => window.desktop?.ipc.send('launch-studio', {}));
  const studio = await opened;
  await studio
    .locator('[data-element]')
    .nth(ELEMENTS - 1)
    .waitFor();
  await studio.waitForTimeout(SETTLE_MS);

  await studio.getByRole('button', { name: 'Grid view' }).click();
  const measureScrolling = async () => {
    const watched = measureFrames(studio);
    await studio.evaluate(async (count) => {
      const area = document.querySelector('aside .overflow-y-auto')!;
      for (let frame = 0, offset = 40; frame < count; frame++) {
        const before = area.scrollTop;
        area.scrollTop += offset;
        if (area.scrollTop === before) offset = -offset;
        await new Promise(requestAnimationFrame);
      }
    }, FRAMES);
    return watched;
  };
  /** The duration of the frame that shows the library, in ms. */
  const measureLibraryOpening = () =>
    studio.getByRole('button', { name: 'Library', exact: true }).evaluate(async (button: HTMLElement) => {
      const frame = () => new Promise<number>(requestAnimationFrame);
      button.click();
      await frame();
      await frame();
      const start = await frame();
      button.click();
      return (await frame()) - start;
    });
  const turns = {
    idle: [] as FrameStats[],
    drag: [] as FrameStats[],
    scroll: [] as FrameStats[],
    open: [] as number[],
  };
  for (let turn = 0; turn < TURNS; turn++) {
    turns.idle.push(await measureFrames(studio));
    turns.drag.push(await measureDrag(studio, '[data-element="bench-39"]'));
    turns.scroll.push(await measureScrolling());
    turns.open.push(await measureLibraryOpening());
  }
  const [idle, dragged, scrolled] = [turns.idle, turns.drag, turns.scroll].map(getBestStats) as [
    FrameStats,
    FrameStats,
    FrameStats,
  ];

  const starts = { studio: [] as number[], launcher: [] as number[] };
  for (let start = 0; start < STARTS; start++) {
    starts.studio.push(await measureStart(studio, '[data-element]'));
    starts.launcher.push(await measureStart(page, 'nav'));
  }

  const [studioMs, launcherMs] = [Math.min(...starts.studio), Math.min(...starts.launcher)];
  // Without a graphics card, the widgets alone may need more than `MAX_FRAME_MS`. So frames during a drag may
  // always take 1.5 times as long as frames without a drag.
  const limit = Math.max(MAX_FRAME_MS, 1.5 * idle.longest);
  const baseline = { 'while nothing moves': idle.longest };
  reportResult(`studio: while one of ${ELEMENTS} elements is dragged, the longest frame takes`, {
    value: dragged.longest,
    limit,
    baseline,
  });
  reportResult('studio: a dragged element follows the pointer after', {
    value: dragged.pointerDelay / dragged.medianFrame,
    limit: 2.5,
    unit: 'frames',
  });
  reportResult('studio: the library opens within', { value: Math.min(...turns.open), limit, baseline });
  reportResult('studio: while the library scrolls, the longest frame takes', {
    value: scrolled.longest,
    limit,
    baseline,
  });
  reportResult('studio: Studio shows its scene after', {
    value: studioMs,
    limit: 1.5 * launcherMs,
    baseline: { 'the pages of the launcher': launcherMs },
  });
} finally {
  await launcherWithServices.close();
}

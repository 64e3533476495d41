import { existsSync } from 'node:fs';
import type { Page } from 'playwright-core';
import type { SceneElement } from '../src/shared/records/studio.ts';
import { startJourney, signInAsStreamer } from '../tests/startJourney.ts';
import '../tests/setup.ts';

const ELEMENTS = 40;
/** Of them, those that move or count; the others are texts. */
const LIVE = 12;
const FRAMES = 120;
const TURNS = 3;
const STARTS = 5;
/** Until all widgets have loaded what they show. */
const SETTLE_MS = 3000;
const EMPTY_MS = 500;

const journey = await startJourney({ isPackaged: true });
const { page, launcher } = journey;

/** The most frames that one drag, one scroll or one opening may skip. */
const LONGEST_MS = 32;
const failed: string[] = [];
const report = (line: string, isMet: boolean) => {
  console.log(line);
  if (!isMet) failed.push(line);
};
const ms = (time: number) => `${time.toFixed(0)} ms`;

interface Watched {
  longest: number;
  /** The middle one of all frames. */
  frame: number;
  /** From the middle one of all moves of the pointer to the frame that shows it. */
  delay: number;
}

/** Notes how long each frame takes, and how soon it follows the pointer. */
const watchFrames = (studio: Page): Promise<Watched> =>
  studio.evaluate(async (count) => {
    const middle = (times: number[]) => times.toSorted((a, b) => a - b)[Math.floor(times.length / 2)] ?? 0;
    const frames: number[] = [];
    const delays: number[] = [];
    // The frame after the next one begins when the next one is on the screen.
    const note = ({ timeStamp }: Event) =>
      requestAnimationFrame(() => requestAnimationFrame((now) => delays.push(now - timeStamp)));
    window.addEventListener('pointermove', note, true);
    let last = await new Promise<number>(requestAnimationFrame);
    for (let frame = 0; frame < count; frame++) {
      const now = await new Promise<number>(requestAnimationFrame);
      frames.push(now - last);
      last = now;
    }
    window.removeEventListener('pointermove', note, true);
    return { longest: Math.max(...frames), frame: middle(frames), delay: middle(delays) };
  }, FRAMES);

/** Of several turns the calmest: other work on the machine only adds to it. */
const calmest = (turns: readonly Watched[]): Watched => ({
  longest: Math.min(...turns.map(({ longest }) => longest)),
  frame: Math.min(...turns.map(({ frame }) => frame)),
  delay: Math.min(...turns.map(({ delay }) => delay)),
});

/** Drags an element about while frames are watched. */
async function drag(studio: Page, target: string) {
  const box = await studio.locator(target).first().boundingBox();
  if (!box) throw new Error('There is nothing to drag.');
  const [x, y] = [box.x + box.width / 2, box.y + box.height / 2];
  await studio.mouse.move(x, y);
  await studio.mouse.down();
  let isOver = false;
  const watched = watchFrames(studio).finally(() => (isOver = true));
  for (let step = 0; !isOver; step++) {
    await studio.mouse.move(x + 60 * Math.sin(step / 20), y + 90 * Math.cos(step / 15));
  }
  await studio.mouse.move(x, y);
  await studio.mouse.up();
  return watched;
}

/** From the moment at which the window begins to load until what it is for can be seen. */
async function firstUseful(window: Page, sign: string) {
  // A window that opens has no widgets to take down first.
  await window.evaluate(() => document.querySelectorAll('iframe').forEach((frame) => frame.remove()));
  await window.waitForTimeout(EMPTY_MS);
  await window.reload({ waitUntil: 'commit' });
  return window.evaluate(async (selector) => {
    const frame = () => new Promise(requestAnimationFrame);
    while (!document.querySelector(selector)) await frame();
    await frame();
    return performance.now();
  }, sign);
}

try {
  await signInAsStreamer(journey);
  const library = await page.evaluate(() => window.desktop?.ipc.invoke('studio:get-asset-library'));
  const stands = (kind = '') => existsSync(`out/renderer/overlays/${kind}.html`);
  const widgets = (library ?? []).filter(({ kind, group }) => stands(kind) && group !== 'text');
  const text = library?.find(({ kind }) => kind === 'text_label');
  const layout = Array.from({ length: ELEMENTS }, (_, index): SceneElement => {
    const { name, url, width, height } = (index < LIVE && widgets[index % widgets.length]) || text!;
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
  const scroll = async () => {
    const watched = watchFrames(studio);
    await studio.evaluate(async (count) => {
      const area = document.querySelector('aside .overflow-y-auto')!;
      for (let frame = 0, way = 40; frame < count; frame++) {
        const before = area.scrollTop;
        area.scrollTop += way;
        if (area.scrollTop === before) way = -way;
        await new Promise(requestAnimationFrame);
      }
    }, FRAMES);
    return watched;
  };
  /** How long the frame takes that shows it: the next one begins when it is on the screen. */
  const open = () =>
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
    idle: [] as Watched[],
    drag: [] as Watched[],
    scroll: [] as Watched[],
    open: [] as number[],
  };
  for (let turn = 0; turn < TURNS; turn++) {
    turns.idle.push(await watchFrames(studio));
    turns.drag.push(await drag(studio, '[data-element="bench-39"]'));
    turns.scroll.push(await scroll());
    turns.open.push(await open());
  }
  const [idle, dragged, scrolled] = [turns.idle, turns.drag, turns.scroll].map(calmest) as [
    Watched,
    Watched,
    Watched,
  ];
  const shown = Math.min(...turns.open);

  const starts = { studio: [] as number[], launcher: [] as number[] };
  for (let start = 0; start < STARTS; start++) {
    starts.studio.push(await firstUseful(studio, '[data-element]'));
    starts.launcher.push(await firstUseful(page, 'nav'));
  }

  const [ours, theirs] = [Math.min(...starts.studio), Math.min(...starts.launcher)];
  // Without a graphics card the widgets alone may take longer than that.
  const longest = Math.max(LONGEST_MS, 1.5 * idle.longest);
  report(
    `Longest frame while one of ${ELEMENTS} elements is dragged, ${LIVE} of them live: ${ms(dragged.longest)}, while they only play ${ms(idle.longest)} (target ${ms(LONGEST_MS)})`,
    dragged.longest <= longest,
  );
  const frames = dragged.delay / dragged.frame;
  report(`From the pointer to the picture: ${frames.toFixed(1)} frames (target 2)`, frames <= 2.5);
  report(`The library opens within ${ms(shown)} (target ${ms(LONGEST_MS)})`, shown <= longest);
  report(
    `Longest frame while the library scrolls: ${ms(scrolled.longest)}, while nobody scrolls ${ms(idle.longest)} (target ${ms(LONGEST_MS)})`,
    scrolled.longest <= longest,
  );
  report(
    `Studio shows its scene after ${ms(ours)}, the launcher its pages after ${ms(theirs)}: ${(ours / theirs).toFixed(2)} times (target 1.5)`,
    ours <= 1.5 * theirs,
  );
  if (failed.length > 0) process.exitCode = 1;
} finally {
  await journey.close();
}

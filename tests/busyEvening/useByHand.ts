import type { JSHandle, Page } from 'playwright-core';
import type { Eyes } from './createEyes.ts';

const SENTENCE = 'Good evening!';
const MAX_FIELDS = 2;
const CLICK_COUNT = 5;
/** How long the streamer needs from seeing a control to clicking on it. */
const REACTION_MS = 250;

type ScrollDistance = ReturnType<Eyes['measureScrolling']>;

/**
 * Does by hand what a streamer does on a page or in a dialog: types, scrolls, drags and clicks. Calls `pass` while
 * time passes between her movements. Returns what went wrong.
 */
export async function useByHand(
  page: Page,
  eyes: JSHandle<Eyes>,
  pass: (ms: number) => Promise<unknown>,
): Promise<string[]> {
  const { keyboard, mouse } = page;
  const faults: string[] = [];

  const fields = await eyes.evaluate((see) => see.findTextFields());
  for (const { x, y, previousText, maxLength } of fields.slice(0, MAX_FIELDS)) {
    await mouse.click(x, y);
    await keyboard.press('Control+A');
    for (const letter of SENTENCE) await Promise.all([keyboard.type(letter), pass(100)]);
    const text = await eyes.evaluate((see) => see.readFocusedText());
    if (text !== SENTENCE.slice(0, maxLength)) faults.push(`typed: ${text}`);
    await keyboard.press('Control+A');
    await (previousText ? keyboard.insertText(previousText) : keyboard.press('Delete'));
  }

  const scrollPoints = await eyes.evaluate((see) => see.startScrolling());
  if (scrollPoints) {
    const { wheelPoint, emptyPoint } = scrollPoints;
    const scroll = async (name: string, move: () => Promise<unknown>, isDone: (distance: ScrollDistance) => boolean) => {
      await eyes.evaluate((see) => see.rememberScrollPosition());
      await move();
      // The browser scrolls smoothly.
      const deadline = Date.now() + 10_000;
      while (!isDone(await eyes.evaluate((see) => see.measureScrolling())) && Date.now() < deadline) await pass(50);
      await pass(50);
      const distance = await eyes.evaluate((see) => see.measureScrolling());
      if (!isDone(distance)) faults.push(`${name}: ${JSON.stringify(distance)}`);
    };
    await mouse.move(wheelPoint.x, wheelPoint.y);
    const turnWheel = async () => {
      for (let step = 0; step < 5; step++) await Promise.all([mouse.wheel(0, 40), pass(100)]);
    };
    await scroll('slow scrolling', turnWheel, ({ px, isAtEnd }) => px === 200 || isAtEnd);
    if (emptyPoint) await mouse.click(emptyPoint.x, emptyPoint.y);
    if (await eyes.evaluate((see) => see.hasScrollAreaFocus())) {
    await scroll('PageDown', () => keyboard.press('PageDown'), ({ pages, isAtEnd }) => pages > 0.6 || isAtEnd);
    await scroll('End', () => keyboard.press('End'), ({ isAtEnd }) => isAtEnd);
    }
    await eyes.evaluate((see) => see.startScrolling());
  }

  const draggable = await eyes.evaluate((see) => see.findDraggable());
  if (draggable) {
    const { x, y } = draggable;
    await mouse.move(x, y);
    const start = await eyes.evaluate((see, point) => see.locateOnDragged(point), draggable);
    await mouse.down();
    for (let step = 1; step <= 4; step++) await Promise.all([mouse.move(x + step * 10, y + step * 2), pass(100)]);
    const end = await eyes.evaluate((see, point) => see.locateOnDragged(point), { x: x + 40, y: y + 8 });
    await mouse.up();
    if (end !== start && end !== 'on the thumb') faults.push(`dragged: ${start} -> ${end}`);
  }

  for (let click = 0; click < CLICK_COUNT; click++) {
    const controls = await eyes.evaluate((see) => see.findControls());
    const point = controls[Math.floor((controls.length * (click + 0.5)) / CLICK_COUNT)];
    if (!point) break;
    await mouse.move(point.x, point.y);
    await eyes.evaluate((see, seenPoint) => see.lookAt(seenPoint), point);
    const arrivals = await pass(REACTION_MS);
    // As the browser does after a moment: tell the page what is under the resting pointer now.
    await mouse.move(point.x, point.y);
    await mouse.click(point.x, point.y);
    const fault = await eyes.evaluate((see) => see.findClickFault());
    if (fault) faults.push(`${fault} after: ${arrivals}`);
  }
  return faults;
}

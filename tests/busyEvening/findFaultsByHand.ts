import type { JSHandle, Page } from 'playwright-core';
import type { Eyes } from './createEyes.ts';

const SENTENCE = 'Good evening!';
const MAX_FIELDS = 2;
const CLICK_COUNT = 5;
/** How long the streamer needs from seeing a control to clicking on it. */
const REACTION_MS = 250;
/** Sliders have steps, and widgets snap to others. */
const MAX_DRAG_ERROR_PX = 10;
const MAX_SCROLLING_MS = 800;
const SCROLL_TIMEOUT_MS = 10_000;

type ScrollDistance = ReturnType<Eyes['measureScrolling']>;
/** Banners that appear afterwards may hide the last lines. */
const isAtEnd = ({ pxToEnd }: ScrollDistance) => pxToEnd < 200;

/**
 * Does by hand what a streamer does on a page or in a dialog: types, scrolls, drags and clicks. Calls `pass` to let time
 * pass between her movements. It returns the names of the events that have arrived meanwhile.
 *
 * Returns what went wrong.
 */
export async function findFaultsByHand(
  page: Page,
  eyes: JSHandle<Eyes>,
  pass: (ms: number) => Promise<string>,
): Promise<string[]> {
  const { keyboard, mouse } = page;
  const faults: string[] = [];
  let pointer = await eyes.evaluate((see) => see.findCenter());
  const moveTo = (point: typeof pointer) => mouse.move((pointer = point).x, point.y);
  /** Moves the pointer a little. So the streamer is using the mouse while she looks for something on the page. */
  const moveSlightly = () => moveTo({ x: pointer.x ^ 1, y: pointer.y });

  for (let index = 0; index < MAX_FIELDS; index++) {
    await moveSlightly();
    const field = await eyes.evaluate((see, fieldIndex) => see.findTextFields()[fieldIndex], index);
    if (!field) break;
    await moveTo(field);
    await mouse.click(field.x, field.y);
    await keyboard.press('Control+A');
    for (const letter of SENTENCE) await Promise.all([keyboard.type(letter), pass(100)]);
    const text = await eyes.evaluate((see) => see.readFocusedText());
    if (text !== SENTENCE.slice(0, field.maxLength)) faults.push(`typed "${SENTENCE}", result: ${text}`);
    await keyboard.press('Control+A');
    await (field.text ? keyboard.insertText(field.text) : keyboard.press('Delete'));
  }

  await moveSlightly();
  const scrollPoints = await eyes.evaluate((see) => see.startScrolling());
  if (scrollPoints) {
    const scroll = async (
      name: string,
      moveHand: () => Promise<unknown>,
      hasArrived: (distance: ScrollDistance) => boolean,
    ) => {
      await eyes.evaluate((see) => see.rememberScrollPosition());
      await moveHand();
      // The browser scrolls smoothly, and in real time. If the page's clock ran ahead, banners would no longer wait
      // until the streamer has finished.
      let passedMs = 0;
      const measure = () => eyes.evaluate((see) => see.measureScrolling());
      const deadline = Date.now() + SCROLL_TIMEOUT_MS;
      let previousDistance: ScrollDistance;
      let distance = await measure();
      do {
        previousDistance = distance;
        await Promise.all([(passedMs += 50) < MAX_SCROLLING_MS && pass(50), page.waitForTimeout(50)]);
        distance = await measure();
      } while ((!hasArrived(distance) || distance.px !== previousDistance.px) && Date.now() < deadline);
      if (!hasArrived(distance)) faults.push(`${name}: ${JSON.stringify(distance)}`);
    };
    const { wheelPoint, emptyPoint } = scrollPoints;
    await moveTo(wheelPoint);
    const turnWheel = async () => {
      for (let step = 0; step < 5; step++) await Promise.all([mouse.wheel(0, 40), pass(100)]);
    };
    await scroll('mouse wheel', turnWheel, (distance) => distance.px === 200 || isAtEnd(distance));
    if (emptyPoint) {
      await moveTo(emptyPoint);
      await mouse.click(emptyPoint.x, emptyPoint.y);
    }
    if (await eyes.evaluate((see) => see.isScrollerFocused())) {
      const isOnNextPage = (distance: ScrollDistance) => distance.pages > 0.6 || isAtEnd(distance);
      await scroll('PageDown', () => keyboard.press('PageDown'), isOnNextPage);
      await scroll('End', () => keyboard.press('End'), isAtEnd);
    }
    await eyes.evaluate((see) => see.startScrolling());
  }

  await moveSlightly();
  const start = await eyes.evaluate((see) => see.findDraggable());
  if (start) {
    const measureDistance = () => eyes.evaluate((see, point) => see.measureDistanceToDragged(point), pointer);
    await moveTo(start);
    await mouse.down();
    const distanceAtStart = await measureDistance();
    for (let step = 0; step < 4; step++)
      await Promise.all([moveTo({ x: pointer.x + 10, y: pointer.y }), pass(100)]);
    const distance = await measureDistance();
    await mouse.up();
    if (Math.abs(distance - distanceAtStart) > MAX_DRAG_ERROR_PX)
      faults.push(
        `dragged: the pointer was ${distanceAtStart} px from the element's edge, now ${distance} px`,
      );
  }

  for (let click = 0; click < CLICK_COUNT; click++) {
    await moveSlightly();
    const controls = await eyes.evaluate((see) => see.findControls());
    const control = controls[Math.floor((controls.length * (click + 0.5)) / CLICK_COUNT)];
    if (!control) break;
    await moveTo(control);
    await eyes.evaluate((see, point) => see.lookAt(point), control);
    const arrivals = await pass(REACTION_MS);
    // Like the browser after a moment, tell the page what is under the resting pointer now.
    await moveTo(control);
    await mouse.click(control.x, control.y);
    const fault = await eyes.evaluate((see) => see.findClickFault());
    if (fault) faults.push(`${fault}, after: ${arrivals}`);
  }
  return faults;
}

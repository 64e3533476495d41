import type { Locator, Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Protocol } from '../../local/desktop/browser/protocol.ts';
import { type Computers, createComputers, signIn } from '../createComputers.ts';

const EMAIL = 'mia@example.com';

let computers: Computers;
let page: Page;
let studio: Page;
beforeAll(async () => {
  computers = await createComputers();
  await computers.signUp(EMAIL);
  computers.services.control.addYear(EMAIL);
  const launcher = await computers.openLauncher('desk');
  page = launcher.page;
  await signIn(launcher, EMAIL);
  await page.getByRole('navigation').waitFor();
  const opened = launcher.app.waitForEvent('window');
  await page.evaluate(() => window.desktop?.ipc.send('launch-studio', { gameId: '' }));
  studio = await opened;
  await studio.getByRole('heading', { name: 'Elements' }).waitFor();
});
afterAll(() => computers.close());

/** Once a press there reaches it: what has come with a tap lets the next one through at first. */
const centreOf = async (target: Locator) => {
  const find = () =>
    target.evaluate((element) => {
      const { x, y, width, height } = element.getBoundingClientRect();
      const centre = { x: Math.round(x + width / 2), y: Math.round(y + height / 2) };
      return element.contains(document.elementFromPoint(centre.x, centre.y)) ? centre : null;
    });
  await expect.poll(find).not.toBeNull();
  return (await find())!;
};

/** A finger beside the mouse. The engine makes of it what it makes of a real one: clicks, long presses and drags. */
async function fingerOn(view: Page) {
  await view.clock.install();
  const engine = await view.context().newCDPSession(view);
  await engine.send('Emulation.setEmitTouchEventsForMouse', { enabled: true, configuration: 'desktop' });
  await engine.send('Input.setInterceptDrags', { enabled: true });
  const touch = (type: 'mousePressed' | 'mouseReleased', at: { x: number; y: number }) =>
    engine.send('Input.emulateTouchFromMouseEvent', { type, ...at, button: 'left', clickCount: 1 });
  /** From now on; what it answers waits for it. */
  const hear = async (event: string) => {
    const heard = await view.evaluateHandle(
      (type) => ({
        it: new Promise((done) => window.addEventListener(type, done, { capture: true, once: true })),
      }),
      event,
    );
    return () => heard.evaluate(({ it }) => it.then(() => {}));
  };
  return {
    /** With all that comes or goes a moment later. */
    async tap(target: Locator) {
      const at = await centreOf(target);
      const clicked = await hear('click');
      // Together: a finger that a busy computer lifts late presses long.
      await Promise.all([touch('mousePressed', at), touch('mouseReleased', at)]);
      await clicked();
      await view.clock.runFor(1_000);
    },
    /** Until the engine takes it for a long press. */
    async hold(target: Locator) {
      const at = await centreOf(target);
      const isLong = await hear('contextmenu');
      await touch('mousePressed', at);
      await isLong();
      return () => touch('mouseReleased', at);
    },
    async drag(target: Locator, onto: Locator) {
      const [from, to] = [await centreOf(target), await centreOf(onto)];
      const lifted = new Promise<Protocol.Input.dragInterceptedPayload>((done) =>
        engine.once('Input.dragIntercepted', done),
      );
      await touch('mousePressed', from);
      const { data } = await lifted;
      for (const type of ['dragEnter', 'dragOver', 'drop'] as const)
        await engine.send('Input.dispatchDragEvent', { type, ...to, data });
      await touch('mouseReleased', to);
    },
  };
}

test('what a finger taps in the launcher shows its own, the second time too', async () => {
  const finger = await fingerOn(page);
  const chart = page.getByRole('slider', { name: 'Diamonds' });
  const message = page.getByRole('article').filter({ hasText: 'Drink water.' });
  for (const { on, tapped, shown } of [
    { on: 'Analytics', tapped: chart, shown: page.getByText(/^[\d,]+ diamonds?$/) },
    { on: 'Community', tapped: message, shown: message.getByRole('button', { name: 'Message options' }) },
  ]) {
    // A key finds them wherever they are: news above the page may move the rail away from under a finger.
    await page.getByRole('navigation').first().getByRole('button', { name: on }).press('Enter');
    if (on === 'Community') await page.getByRole('button', { name: 'Not now' }).press('Enter');
    for (const time of [1, 2]) {
      await finger.tap(tapped);
      await expect.poll(() => shown.count(), { message: `${on}, tap ${time}` }).toBe(1);
    }
  }
});

test('a finger arranges a scene: it reads, adds, orders, hides and deletes', async () => {
  const finger = await fingerOn(studio);
  const library = studio.getByRole('complementary', { name: 'Library' });
  const rows = studio.getByRole('region', { name: 'Elements' }).getByRole('listitem');
  const row = (name: string) => rows.filter({ hasText: name });
  const names = ['Gift Alert', 'Event Feed'];
  const entry = (name: string) => library.getByRole('button', { name }).first();
  for (const name of names) {
    const lift = await finger.hold(entry(name));
    await studio.getByText('Works with any game or scene').waitFor();
    await lift();
  }
  for (const name of names) await finger.tap(entry(name));
  const order = async () => (await rows.allInnerTexts()).map((text) => text.split('\n', 1)[0]);
  await expect.poll(order).toEqual(names);
  for (const now of [names.toReversed(), names]) {
    await finger.drag(row(names[0]!), row(names[1]!));
    await expect.poll(order).toEqual(now);
  }
  await finger.tap(row('Event Feed'));
  for (const press of ['Hide from the overlay', 'Show on the overlay', 'Delete element'])
    await finger.tap(row('Event Feed').getByRole('button', { name: press }));
  await finger.tap(row('Gift Alert'));
  await finger.tap(row('Gift Alert').getByRole('button', { name: 'Delete element' }));
  await studio.getByText('This scene is empty').waitFor();
});

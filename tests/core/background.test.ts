import { afterEach, expect, test } from 'vitest';
import {
  installGame,
  launchGame,
  startLauncherWithServices,
  type LauncherWithServices,
  signInAsStreamer,
} from '../startLauncherWithServices.ts';
import { measureBlueShare } from '../ui/measureBlueShare.ts';

let launcherWithServices: LauncherWithServices | undefined;
afterEach(async () => {
  await launcherWithServices?.close();
  launcherWithServices = undefined;
});

test('the launcher draws nothing while it is minimised or behind the running game, and continues when it returns', async () => {
  launcherWithServices = await startLauncherWithServices({
    isPackaged: true,
    env: { ZANDERLOOP_DRAW: 'little' },
  });
  const { page, launcher, services } = launcherWithServices;
  services.testControls.setFlag('rooms', true);
  await signInAsStreamer(launcherWithServices);
  await page.locator('[data-room=shown] canvas').waitFor();
  /** Counts the frames and running animations within half a second. */
  const countMotion = () =>
    page.evaluate(
      () =>
        new Promise<{ frames: number; animations: number }>((resolve) => {
          let frames = 0;
          const { requestAnimationFrame } = window;
          window.requestAnimationFrame = (callback) => {
            frames += 1;
            return requestAnimationFrame(callback);
          };
          setTimeout(() => {
            window.requestAnimationFrame = requestAnimationFrame;
            const runningAnimations = document
              .getAnimations()
              .filter(({ playState }) => playState === 'running');
            resolve({ frames, animations: runningAnimations.length });
          }, 500);
        }),
    );
  const setWindowState = (action: 'minimize' | 'restore' | 'blur' | 'focus') =>
    launcher.app.evaluate(({ BrowserWindow }, name) => BrowserWindow.getAllWindows()[0]?.[name](), action);
  const NO_MOTION = { frames: 0, animations: 0 };
  const expectNoMotion = () => expect.poll(countMotion).toEqual(NO_MOTION);
  const expectMotion = () => expect.poll(async () => (await countMotion()).frames).toBeGreaterThan(0);

  await expectMotion();
  await setWindowState('minimize');
  await expectNoMotion();
  await setWindowState('restore');
  await expectMotion();
  // A window without the focus may still be visible, for example on a second screen.
  await setWindowState('blur');
  await expectMotion();
  await installGame(launcherWithServices, 'cube-meld');
  await launchGame(launcherWithServices, 'cube-meld');
  await expectNoMotion();
  // A room that opens in the background must still draw its first frame completely.
  for (const name of ['My games', 'Home']) await page.getByRole('button', { name, exact: true }).click();
  await expect.poll(() => measureBlueShare(page, page.locator('[data-room]'))).toBeGreaterThan(0.02);
  await expectNoMotion();
  await setWindowState('focus');
  await expectMotion();
});

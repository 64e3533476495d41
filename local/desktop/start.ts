import { findBrowser, hasDisplay } from '../../scripts/browser.mjs';
import { app } from './application/app.ts';
import { commandLine } from './application/commandLine.ts';
import { Browser, freeProfile } from './browser/browser.ts';
import { browserArguments } from './browser/switches.ts';
import { desktop } from './desktop.ts';
import { startSchemeServer } from './scheme/protocol.ts';
import { recorded } from './system/recorded.ts';
import { screenSwitch } from './system/screen.ts';
import { refuseAll } from './web/permissions.ts';

/** Exit code of a process whose browser was killed. */
const BROWSER_GONE = 70;

/** Starts the browser that draws this app's windows, then tells the app that it is ready. */
export const startDesktop = async (): Promise<void> => {
  const headless = !hasDisplay();
  const executable = findBrowser({ display: !headless });
  if (!executable) {
    throw new Error(
      'No browser to draw the windows in. `npm start` installs one, or names the command to run.',
    );
  }
  const profile = freeProfile(app.getPath('sessionData'));
  const schemePort = await startSchemeServer();
  const browser = new Browser({
    executable,
    profile,
    headless,
    args: browserArguments(commandLine.switches, {
      profile,
      headless,
      schemePort,
      screen: screenSwitch(),
      asRoot: process.getuid?.() === 0,
    }),
  });
  await browser.start();
  desktop.browser = browser;
  void browser.exited.then((reason) => {
    if (browser.closing) return;
    console.error(`The browser that draws the windows has gone: ${reason}.`);
    process.exit(BROWSER_GONE);
  });
  const { root } = browser.pipe;
  refuseAll(root);
  root.send('SystemInfo.getInfo').then(
    ({ gpu }) => app.learnGPU((gpu.featureStatus ?? {}) as Record<string, string>),
    () => {},
  );
  if (process.env['ZANDERLOOP_VIEW'] === '1') {
    const { startViewer } = await import('./viewer/viewer.ts');
    recorded.viewerAddress = await startViewer();
    console.log(`See and use the windows in any browser on this machine: ${recorded.viewerAddress}`);
  }
  app.becomeReady();
};

import { isAbsolute } from 'node:path';
import { pathToFileURL } from 'node:url';
import { getTrustedCertificateHashes, hasDisplay } from '../../scripts/browser.mjs';
import { app } from './application/app.ts';
import { commandLine } from './application/commandLine.ts';
import { Browser, BrowserStartError, findFreeProfileFolder } from './browser/browser.ts';
import { createBrowserArguments } from './browser/switches.ts';
import { processState } from './processState.ts';
import { startAppSchemeServer } from './scheme/protocol.ts';
import { recorded } from './system/recorded.ts';
import { screen, getScreenSwitchValue } from './system/screen.ts';
import { denyAllPermissions } from './web/permissions.ts';
import { closeBrowserPopup } from './web/popups.ts';

/** This process's exit code after its browser has ended unexpectedly. */
const BROWSER_ENDED_EXIT_CODE = 70;

const NO_SANDBOX_ERROR = /No usable sandbox|without --no-sandbox/;

/**
 * Height to keep free for the title bar that the system adds to each window, in pixels. No system has a
 * higher one.
 */
const TITLE_BAR_HEIGHT = 40;

const startBrowser = async (isHeadless: boolean, appUrlServerPort: number): Promise<Browser> => {
  const executable = process.env['ZANDERLOOP_BROWSER'];
  if (!executable) throw new BrowserStartError('No browser was found that can draw the windows.');
  const profileFolder = findFreeProfileFolder(app.getPath('sessionData'));
  // `ELECTRON_DISABLE_SANDBOX` is a variable of Electron. The game processes inherit it, so it applies to
  // them, too.
  const hasSandbox = process.env['ELECTRON_DISABLE_SANDBOX'] !== '1';
  const args = createBrowserArguments(commandLine.switches, {
    profileFolder,
    isHeadless,
    appUrlServerPort,
    screenSwitchValue: getScreenSwitchValue(),
    hasSandbox,
    // Node trusts the certificates in this file. Make pages trust them, too.
    trustedCertificateKeys: getTrustedCertificateHashes(process.env['NODE_EXTRA_CA_CERTS']),
  });
  const browser = new Browser({ executable, profileFolder, isHeadless, switches: args });
  try {
    await browser.start();
    return browser;
  } catch (error) {
    // Start Chromium without a sandbox if it has no usable one. This happens for the root user, in some
    // containers, and on Ubuntu if Chromium wasn't installed as a package.
    if (!hasSandbox || !NO_SANDBOX_ERROR.test((error as Error).message)) throw error;
    process.env['ELECTRON_DISABLE_SANDBOX'] = '1';
    return startBrowser(isHeadless, appUrlServerPort);
  }
};

const updateGpuAndScreenInfo = async (browser: Browser): Promise<void> => {
  const { rootSession } = browser.pipe;
  // Don't wait: the graphics process starts more slowly than the first window.
  rootSession.send('SystemInfo.getInfo').then(
    ({ gpu }) => app.setGPUFeatures((gpu.featureStatus ?? {}) as Record<string, string>),
    () => {},
  );
  if (browser.isHeadless) return;
  const { screenInfos } = await rootSession.send('Emulation.getScreenInfos');
  screen.setDisplays(
    screenInfos.map(
      ({ left, top, width, height, availLeft, availTop, availWidth, availHeight, devicePixelRatio }) => ({
        bounds: { x: left, y: top, width, height },
        workArea: {
          x: availLeft,
          y: availTop + TITLE_BAR_HEIGHT,
          width: availWidth,
          height: availHeight - TITLE_BAR_HEIGHT,
        },
        scaleFactor: devicePixelRatio,
      }),
    ),
  );
};

/** Starts the browser that draws the app's windows, and then emits the app's event `ready`. */
export const startElectronReplacement = async (): Promise<void> => {
  const schemeServerPort = await startAppSchemeServer();
  let isHeadless = !hasDisplay();
  const browser = await startBrowser(isHeadless, schemeServerPort).catch((error: unknown) => {
    if (isHeadless) throw error;
    // Start without a display if the one that `DISPLAY` names doesn't respond, e.g. after a remote connection
    // was lost.
    console.error(`${(error as Error).message}. The windows are drawn without a display.`);
    isHeadless = true;
    return startBrowser(true, schemeServerPort);
  });
  processState.browser = browser;
  void browser.exited.then((reason) => {
    if (browser.isClosing) return;
    console.error(`The browser that draws the windows has ended: ${reason}.`);
    process.exit(BROWSER_ENDED_EXIT_CODE);
  });
  browser.onPopup = closeBrowserPopup;
  denyAllPermissions(browser.pipe.rootSession);
  await updateGpuAndScreenInfo(browser);
  const needsRemoteDesktop = process.env['ZANDERLOOP_VIEW'] === '1' || (isHeadless && hasDisplay());
  if (needsRemoteDesktop) {
    const { startRemoteDesktopServer } = await import('./remoteDesktop/startRemoteDesktopServer.ts');
    recorded.remoteDesktopAddress = await startRemoteDesktopServer();
    console.log(
      `Open this address in a browser on this computer to use the launcher’s windows: ${recorded.remoteDesktopAddress}`,
    );
  }
  if (!browser.isHeadless) {
    recorded.on('opened', (target: string) =>
      browser.openLink(isAbsolute(target) ? pathToFileURL(target).href : target),
    );
  }
  app.setReady();
};

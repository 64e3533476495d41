import { existsSync, mkdtempSync, readFileSync } from 'node:fs';
import { rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { createClient } from '@supabase/supabase-js';
import { type Browser, chromium, type Page } from 'playwright-core';
import type { LocalServices, LocalServicesOptions } from '../local/services/index.ts';
import type { DownloadComplete } from '../src/shared/records/games.ts';
import { type OpenedApp, openApp, startApp, APP_TIMEOUT_MS } from './desktop/openApp.ts';

type AccessToken = string;

/** The running launcher of a journey, and the local services to which it is connected. */
export interface LauncherWithServices {
  launcher: OpenedApp;
  services: LocalServices;
  /** The launcher page. */
  page: Page;
  token: AccessToken;
  /**
   * Starts another launcher with the same settings. To restart the launcher, call `killApp` or
   * `launcher.app.close` first. Resolves when the new page has loaded.
   */
  startAgain(): Promise<LauncherWithServices>;
  /** Closes the services, and all launchers that were started for them. */
  close(): Promise<void>;
}

/**
 * Starts the local services and a launcher, and creates an account. The main process is signed in, but the
 * launcher page still shows the sign-in form. Use `signInAsStreamer` to get past it.
 */
export async function startLauncherWithServices({
  isPackaged,
  hasSplashScreen,
  env,
  packagesDir,
}: {
  isPackaged: boolean;
  hasSplashScreen?: boolean;
  env?: Record<string, string>;
  /** A folder with game packages and descriptors that replace the example games' ones. */
  packagesDir?: string;
}): Promise<LauncherWithServices> {
  const { services, closeServices } = await startTestServices({ ...(packagesDir && { packagesDir }) });
  const environment = { ...services.launcherEnvironment, ZANDERLOOP_DEVTOOLS: '0', ...env };
  const launcher = await openApp({
    isPackaged,
    ...(hasSplashScreen !== undefined && { hasSplashScreen }),
    env: environment,
  });
  const launchers = [launcher];
  const page = await launcher.app.firstWindow();
  // The page shows the form after it has told the main process that nobody is signed in. Only then can the
  // test sign the main process in.
  await page.getByPlaceholder('Email').waitFor();
  await skipWelcomeDialog(page);
  const token = await signUp(services);
  await page.evaluate((accessToken) => window.desktop?.ipc.send('live:auth', accessToken), token);
  const launcherWithServices: LauncherWithServices = {
    services,
    launcher,
    page,
    token,
    async startAgain() {
      const newLauncher = await startApp(launcher, isPackaged ? [] : [resolve('.')], environment);
      launchers.push(newLauncher);
      const newPage = await newLauncher.app.firstWindow();
      await newPage.waitForFunction(() => window.api && window.desktop);
      return { ...launcherWithServices, launcher: newLauncher, page: newPage };
    },
    async close() {
      await Promise.all(launchers.map(({ app }) => app.close().catch(() => {})));
      await closeServices();
      await rm(launcher.folder, { recursive: true, force: true, maxRetries: 10 });
    },
  };
  return launcherWithServices;
}

/** Skips the dialog that welcomes new streamers. */
export const skipWelcomeDialog = (page: Page) =>
  page.evaluate(() => localStorage.setItem('zl-welcome-done', '1'));

/** Starts new local services without any accounts. */
export async function startTestServices(
  options: Partial<LocalServicesOptions> = {},
): Promise<{ services: LocalServices; closeServices: () => Promise<void> }> {
  const dataDir = mkdtempSync(join(tmpdir(), 'zanderloop-world-'));
  const modulePath = pathToFileURL(resolve('out/local/services/index.js')).href;
  const { startLocalServices } = (await import(/* @vite-ignore */ modulePath)) as {
    startLocalServices(options: LocalServicesOptions): Promise<LocalServices>;
  };
  const services = await startLocalServices({ dataDir, seed: 1, ...options });
  // Hide the animated room on the home page: without a graphics card, it takes half a processor core.
  services.testControls.setFlag('rooms', false);
  return {
    services,
    async closeServices() {
      await services.close();
      await rm(dataDir, { recursive: true, force: true, maxRetries: 10 });
    },
  };
}

const STREAMER_ACCOUNT = { email: 'streamer@example.com', password: 'Rose-5655!' };

/** Fills in the sign-in form, for tests that need the launcher's pages. */
export async function signInAsStreamer(
  { page }: LauncherWithServices,
  waitsUntilSignedIn = true,
): Promise<void> {
  await page.getByPlaceholder('Email').fill(STREAMER_ACCOUNT.email);
  await page.getByPlaceholder('Password').fill(STREAMER_ACCOUNT.password);
  await page.getByRole('button', { name: 'Sign in', exact: true }).click();
  if (waitsUntilSignedIn) await page.getByRole('navigation').waitFor();
}

export async function signInAndOpenStore(launcherWithServices: LauncherWithServices): Promise<void> {
  const { page } = launcherWithServices;
  await signInAsStreamer(launcherWithServices);
  await page.getByRole('button', { name: 'Games', exact: true }).click();
  await page.getByRole('button', { name: 'Cube Meld' }).first().waitFor();
}

const createAuthClient = ({ launcherEnvironment }: LocalServices) =>
  createClient(
    launcherEnvironment.ZANDERLOOP_ACCOUNTS_URL ?? '',
    launcherEnvironment.ZANDERLOOP_ACCOUNTS_KEY ?? '',
    {
      auth: { persistSession: false, autoRefreshToken: false },
    },
  ).auth;

/** Signs in and returns a new access token. */
export async function fetchAccessToken(services: LocalServices, account = STREAMER_ACCOUNT): Promise<string> {
  const { data, error } = await createAuthClient(services).signInWithPassword(account);
  const token = data.session?.access_token;
  if (!token) throw new Error(`The streamer could not sign in: ${error?.message ?? 'no session'}`);
  return token;
}

export async function signUp(services: LocalServices, account = STREAMER_ACCOUNT): Promise<string> {
  await createAuthClient(services).signUp(account);
  return fetchAccessToken(services, account);
}

/** Installs or updates a game as the store does. Returns the reported progress and the result. */
export const installGame = (
  { page, token }: Pick<LauncherWithServices, 'page' | 'token'>,
  gameId: string,
  gameVersion = '1.0.0',
) =>
  page.evaluate(
    ([id, accessToken, wantedVersion]) =>
      new Promise<{ reportedStatuses: string[] } & DownloadComplete>((finish) => {
        const statuses = new Set<string>();
        window.api?.onDownloadProgress(({ status }) => statuses.add(status));
        window.api?.onDownloadComplete((outcome) => {
          if (outcome.gameId === id) finish({ reportedStatuses: [...statuses], ...outcome });
        });
        window.api?.downloadGame(id, '', wantedVersion, { accessToken });
      }),
    [gameId, token, gameVersion] as const,
  );

export const launchGame = ({ page, token }: Pick<LauncherWithServices, 'page' | 'token'>, gameId: string) =>
  page.evaluate((request) => window.desktop?.ipc.send('launch-game', request), { gameId, token, lang: 'en' });

interface ChildProcessPage {
  browser: Browser;
  page: Page;
}

/** Returns the text of the event log, which the launcher shares with its child processes. */
export async function readEventLog({ launcher }: Pick<LauncherWithServices, 'launcher'>): Promise<string> {
  const file = join(await launcher.app.evaluate(({ app }) => app.getPath('userData')), 'logs/gift-feed.log');
  return existsSync(file) ? readFileSync(file, 'utf8') : '';
}

/** Connects to the window of a child process. */
async function connectToChildProcess(
  { launcher }: LauncherWithServices,
  profileName: string,
): Promise<ChildProcessPage> {
  const userData = await launcher.app.evaluate(({ app }) => app.getPath('userData'));
  const portFile = join(userData, 'profiles', profileName, 'DevToolsActivePort');
  const browser = await connectWhenReady(portFile).catch(({ message }: Error) => {
    // A game whose process can't start opens in the launcher's process instead. Name those windows in the
    // error.
    const windows = launcher.app.windows().map((launcherPage) => launcherPage.url().split('?', 1)[0]);
    const logFile = join(userData, 'logs/gift-feed.log');
    const logLines = existsSync(logFile) ? readFileSync(logFile, 'utf8').trimEnd().split('\n') : [];
    const recentLog = logLines.filter((line) => /game-child|overlay-child|boot/.test(line)).slice(-5);
    throw new Error([`${message}. The launcher shows ${windows.join(', ')}`, ...recentLog].join('\n'));
  });
  const [context] = browser.contexts();
  const page = context?.pages()[0] ?? (await context?.waitForEvent('page'));
  if (!page) throw new Error(`${profileName} has no window.`);
  return { browser, page };
}

/** Connects to the page of a game that runs in its own process. */
export async function connectToGamePage(
  launcherWithServices: LauncherWithServices,
  gameId: string,
): Promise<{ browser: Browser; game: Page }> {
  const { browser, page } = await connectToChildProcess(launcherWithServices, `game-child-${gameId}`);
  return { browser, game: page };
}

const CAPTURE_PROCESS_PROFILE = 'overlay-child';
/** Connects to the capture window, which runs in its own process. */
export const connectToCaptureWindow = (
  launcherWithServices: LauncherWithServices,
): Promise<ChildProcessPage> => connectToChildProcess(launcherWithServices, CAPTURE_PROCESS_PROFILE);

/** Waits until the launcher has started this executable, and returns its process id. */
export const waitForChildPid = (
  { launcher }: LauncherWithServices,
  executableName: string,
): Promise<number> =>
  launcher.app.evaluate(async (_electron, name) => {
    const findChild = () =>
      (process as unknown as { _getActiveHandles(): { pid?: number; spawnfile?: string }[] })
        ._getActiveHandles()
        .find(({ spawnfile }) => spawnfile?.endsWith(name));
    while (!findChild()?.pid) await new Promise((finish) => setTimeout(finish, 5));
    return findChild()?.pid ?? 0;
  }, executableName);

/**
 * Connects to the DevTools port that a process has written to `portFile`. The file may still be that of an
 * earlier process that was killed, so try again until the port accepts the connection.
 */
async function connectWhenReady(portFile: string): Promise<Browser> {
  const deadline = Date.now() + APP_TIMEOUT_MS;
  let lastError = 'is missing';
  while (Date.now() < deadline) {
    const [port] = existsSync(portFile) ? readFileSync(portFile, 'utf8').split('\n', 1) : [];
    const address = `http://127.0.0.1:${port}`;
    const browser =
      port && (await chromium.connectOverCDP(address).catch((error) => void (lastError = String(error))));
    for (const context of browser ? browser.contexts() : []) context.setDefaultTimeout(APP_TIMEOUT_MS);
    if (browser) return browser;
    await new Promise((finish) => setTimeout(finish, 50));
  }
  throw new Error(`No window answers: ${portFile} ${lastError}`);
}

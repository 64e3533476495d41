import { existsSync, mkdtempSync, readFileSync } from 'node:fs';
import { rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { createClient } from '@supabase/supabase-js';
import { type Browser, chromium, type Page } from 'playwright-core';
import type { LocalServices, LocalServicesOptions } from '../local/services/index.ts';
import type { DownloadComplete } from '../src/shared/records/games.ts';
import { type OpenedApp, openApp, APP_TIMEOUT_MS } from './desktop/openApp.ts';

export interface Journey {
  services: LocalServices;
  launcher: OpenedApp;
  /** The launcher's page. */
  page: Page;
  token: string;
  close(): Promise<void>;
}

/** A launcher with the whole outside world behind it, and a streamer who has just signed up. */
export async function startJourney({
  isPackaged,
  hasSplash,
  env,
  packagesDir,
}: {
  isPackaged: boolean;
  hasSplash?: boolean;
  env?: Record<string, string>;
  /** Packages and descriptors that take the place of the practice games' own. */
  packagesDir?: string;
}): Promise<Journey> {
  const { services, closeServices } = await startTestServices({ ...(packagesDir && { packagesDir }) });
  const launcher = await openApp({
    isPackaged,
    ...(hasSplash !== undefined && { hasSplash }),
    env: { ...services.environment, ZANDERLOOP_DEVTOOLS: '0', ...env },
  });
  const page = await launcher.app.firstWindow();
  // Once the page has found nobody signed in, and told the main process so.
  await page.getByPlaceholder('Email').waitFor();
  await skipWelcomeDialog(page);
  const token = await signUp(services);
  await page.evaluate((accessToken) => window.desktop?.ipc.send('live:auth', accessToken), token);
  return {
    services,
    launcher,
    page,
    token,
    async close() {
      await launcher.close().catch(() => {});
      await closeServices();
      // A launcher that was killed has not tidied up.
      await rm(launcher.folder, { recursive: true, force: true, maxRetries: 10 });
    },
  };
}

/** For everybody but newcomers, who are met by a dialog. */
export const skipWelcomeDialog = (page: Page) => page.evaluate(() => localStorage.setItem('zl-welcome-done', '1'));

/** Accounts, store and TikTok LIVE room, new and empty. */
export async function startTestServices(
  options: Partial<LocalServicesOptions> = {},
): Promise<{ services: LocalServices; closeServices: () => Promise<void> }> {
  const dataDir = mkdtempSync(join(tmpdir(), 'zanderloop-world-'));
  const modulePath = pathToFileURL(resolve('out/local/services/index.js')).href;
  const { startLocalServices } = (await import(/* @vite-ignore */ modulePath)) as {
    startLocalServices(options: LocalServicesOptions): Promise<LocalServices>;
  };
  const services = await startLocalServices({ dataDir, seed: 1, ...options });
  // Drawn without a graphics card, a moving room on the home page takes half a processor from each journey.
  services.control.setFlag('rooms', false);
  return {
    services,
    async closeServices() {
      await services.close();
      await rm(dataDir, { recursive: true, force: true, maxRetries: 10 });
    },
  };
}

const ACCOUNT = { email: 'streamer@example.com', password: 'Rose-5655!' };

/** By hand, where the page itself is to be seen: until then it shows the way in. */
export async function signInAsStreamer({ page }: Journey, waitsForPage = true): Promise<void> {
  await page.getByPlaceholder('Email').fill(ACCOUNT.email);
  await page.getByPlaceholder('Password').fill(ACCOUNT.password);
  await page.getByRole('button', { name: 'Sign in', exact: true }).click();
  if (waitsForPage) await page.getByRole('navigation').waitFor();
}

export async function signInAndOpenStore(journey: Journey): Promise<void> {
  const { page } = journey;
  await signInAsStreamer(journey);
  await page.getByRole('button', { name: 'Games', exact: true }).click();
  await page.getByRole('button', { name: 'Cube Meld' }).first().waitFor();
}

const createAuthClient = ({ environment }: LocalServices) =>
  createClient(environment.ZANDERLOOP_ACCOUNTS_URL ?? '', environment.ZANDERLOOP_ACCOUNTS_KEY ?? '', {
    auth: { persistSession: false, autoRefreshToken: false },
  }).auth;

/** The streamer's next access token. */
export async function fetchAccessToken(services: LocalServices, account = ACCOUNT): Promise<string> {
  const { data, error } = await createAuthClient(services).signInWithPassword(account);
  const token = data.session?.access_token;
  if (!token) throw new Error(`The streamer could not sign in: ${error?.message ?? 'no session'}`);
  return token;
}

export async function signUp(services: LocalServices, account = ACCOUNT): Promise<string> {
  await createAuthClient(services).signUp(account);
  return fetchAccessToken(services, account);
}

/** Installs or updates a game as the store does; answers the progress that was told, and how it ended. */
export const installGame = (
  { page, token }: Pick<Journey, 'page' | 'token'>,
  gameId: string,
  version = '1.0.0',
) =>
  page.evaluate(
    ([id, accessToken, wantedVersion]) =>
      new Promise<{ steps: string[] } & DownloadComplete>((finish) => {
        const statuses = new Set<string>();
        window.api?.onDownloadProgress(({ status }) => statuses.add(status));
        window.api?.onDownloadComplete((outcome) => {
          if (outcome.gameId === id) finish({ steps: [...statuses], ...outcome });
        });
        window.api?.downloadGame(id, '', wantedVersion, { accessToken });
      }),
    [gameId, token, version] as const,
  );

export const launchGame = ({ page, token }: Pick<Journey, 'page' | 'token'>, gameId: string) =>
  page.evaluate((request) => window.desktop?.ipc.send('launch-game', request), { gameId, token, lang: 'en' });

interface ChildPage {
  browser: Browser;
  page: Page;
}

/** The page of a child process. */
async function connectToChildPage({ launcher }: Journey, profile: string): Promise<ChildPage> {
  const userData = await launcher.app.evaluate(({ app }) => app.getPath('userData'));
  const portFile = join(userData, 'profiles', profile, 'DevToolsActivePort');
  const browser = await connectWhenReady(portFile).catch(({ message }: Error) => {
    // What can't start in its own process opens here.
    const windows = launcher.app.windows().map((own) => own.url().split('?', 1)[0]);
    const log = join(userData, 'logs/gift-feed.log');
    const lines = existsSync(log) ? readFileSync(log, 'utf8').trimEnd().split('\n') : [];
    const recentLog = lines.filter((line) => /game-child|overlay-child|boot/.test(line)).slice(-5);
    throw new Error([`${message}. The launcher shows ${windows.join(', ')}`, ...recentLog].join('\n'));
  });
  const [context] = browser.contexts();
  const page = context?.pages()[0] ?? (await context?.waitForEvent('page'));
  if (!page) throw new Error(`${profile} has no window.`);
  return { browser, page };
}

/** The page of a game that runs in a process of its own. */
export async function connectToGamePage(
  journey: Journey,
  gameId: string,
): Promise<{ browser: Browser; game: Page }> {
  const { browser, page } = await connectToChildPage(journey, `game-child-${gameId}`);
  return { browser, game: page };
}

/** The capture window in its own process. */
export const connectToCapturePage = (journey: Journey): Promise<ChildPage> =>
  connectToChildPage(journey, 'overlay-child');

/** The process id of the launcher's child that runs this executable, once it is there. */
export const waitForChildPid = ({ launcher }: Journey, executable: string): Promise<number> =>
  launcher.app.evaluate(async (_electron, name) => {
    const findChild = () =>
      (process as unknown as { _getActiveHandles(): { pid?: number; spawnfile?: string }[] })
        ._getActiveHandles()
        .find(({ spawnfile }) => spawnfile?.endsWith(name));
    while (!findChild()?.pid) await new Promise((next) => setTimeout(next, 5));
    return findChild()?.pid ?? 0;
  }, executable);

/** The file of a game that was killed stays behind, and its port is closed: then the next one is still to come. */
async function connectWhenReady(portFile: string): Promise<Browser> {
  const deadline = Date.now() + APP_TIMEOUT_MS;
  let lastError = 'is missing';
  while (Date.now() < deadline) {
    const [port] = existsSync(portFile) ? readFileSync(portFile, 'utf8').split('\n', 1) : [];
    const address = `http://127.0.0.1:${port}`;
    const browser =
      port && (await chromium.connectOverCDP(address).catch((error) => void (lastError = String(error))));
    for (const pages of browser ? browser.contexts() : []) pages.setDefaultTimeout(APP_TIMEOUT_MS);
    if (browser) return browser;
    await new Promise((next) => setTimeout(next, 50));
  }
  throw new Error(`No window answers: ${portFile} ${lastError}`);
}

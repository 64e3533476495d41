import { mkdtempSync } from 'node:fs';
import { rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createClient } from '@supabase/supabase-js';
import type { Page } from 'playwright-core';
import type { LocalServices, LocalServicesOptions } from '../local/services/index.ts';
import { openApp, type OpenedApp } from './desktop/openApp.ts';
import { skipWelcomeDialog, startTestServices } from './startLauncherWithServices.ts';

export const PASSWORD = 'Rose-5655!';

/** A running launcher with the page in its main window. */
export interface OpenedLauncher {
  page: Page;
  app: OpenedApp['app'];
  close(): Promise<void>;
}

/** Several computers that use the same local services. Each test starts launchers on them. */
export interface TestComputers {
  services: LocalServices;
  signUp(email: string): Promise<void>;
  /** Returns the settings documents that are saved in an account, by key. */
  fetchSavedSettings(email: string): Promise<Record<string, unknown>>;
  /**
   * Starts a launcher on the computer with this name. The computer keeps its settings from one start to the
   * next. Resolves when `readySelector` matches an element of the page.
   */
  openLauncher(
    computerName: string,
    browserLanguages?: string,
    readySelector?: string,
  ): Promise<OpenedLauncher>;
  close(): Promise<void>;
}

export async function startServicesForTestComputers(
  options: Partial<LocalServicesOptions> = {},
): Promise<TestComputers> {
  const { services, closeServices } = await startTestServices(options);
  const computersFolder = mkdtempSync(join(tmpdir(), 'zl-home-'));
  const openLaunchers = new Set<OpenedLauncher>();
  const { ZANDERLOOP_ACCOUNTS_URL: url = '', ZANDERLOOP_ACCOUNTS_KEY: key = '' } =
    services.launcherEnvironment;
  const createAccountsClient = () =>
    createClient(url, key, { auth: { persistSession: false, autoRefreshToken: false } });
  const { auth } = createAccountsClient();
  // Reuse the signed-in clients: signing in is slow, and tests fetch the settings again and again while they
  // wait.
  const signedInClients = new Map<string, ReturnType<typeof createAccountsClient>>();
  return {
    services,
    async signUp(email) {
      const { error } = await auth.signUp({ email, password: PASSWORD });
      if (error) throw error;
    },
    async fetchSavedSettings(email) {
      const client = signedInClients.get(email) ?? createAccountsClient();
      if (!signedInClients.has(email)) await client.auth.signInWithPassword({ email, password: PASSWORD });
      signedInClients.set(email, client);
      const { data, error } = await client.from('user_settings').select('key,value');
      if (error) throw error;
      return Object.fromEntries(data.map((row: { key: string; value: unknown }) => [row.key, row.value]));
    },
    async openLauncher(computerName, browserLanguages = 'en-US', readySelector = 'main') {
      const { app, close } = await openApp({
        args: [`--user-data-dir=${join(computersFolder, computerName)}`, `--accept-lang=${browserLanguages}`],
        env: services.launcherEnvironment,
      });
      const page = await app.firstWindow();
      await page.waitForFunction((element) => window.api && document.querySelector(element), readySelector);
      await skipWelcomeDialog(page);
      const launcher = { page, app, close: () => (openLaunchers.delete(launcher), close()) };
      openLaunchers.add(launcher);
      return launcher;
    },
    async close() {
      await Promise.all([...openLaunchers].map((launcher) => launcher.close().catch(() => {})));
      await closeServices();
      await rm(computersFolder, { recursive: true, force: true, maxRetries: 10 });
    },
  };
}

export async function signIn({ page }: OpenedLauncher, email: string, password = PASSWORD) {
  await page.getByPlaceholder('Email').fill(email);
  await page.getByPlaceholder('Password').fill(password);
  await page.getByRole('button', { name: 'Sign in', exact: true }).click();
}

export const signOut = async ({ page }: OpenedLauncher) => {
  await page.getByRole('button', { name: 'Profile' }).click();
  await page.getByRole('button', { name: 'View profile' }).click();
  await page.getByRole('button', { name: 'Log out' }).click();
  await page.getByPlaceholder('Password').waitFor();
};

/** Simulates that the streamer returns to the window after two minutes. The launcher then fetches news. */
export const simulateReturnAfterTwoMinutes = (page: Page) =>
  page.evaluate(() => {
    const { now } = Date;
    const returnTime = now() + 130_000;
    Date.now = () => Math.max(returnTime, now());
    window.dispatchEvent(new Event('focus'));
  });

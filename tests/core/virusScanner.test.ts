import { afterEach, expect, test } from 'vitest';
import { type OpenedApp, openApp } from '../desktop/openApp.ts';
import { installGame, signUp, startTestServices } from '../startLauncherWithServices.ts';

let launcher: OpenedApp | undefined;
let closeServices = async () => {};
afterEach(async () => {
  await launcher?.close().catch(() => {});
  await closeServices();
});

test('behind a virus scanner that decrypts HTTPS, the launcher can still reach its services', async () => {
  const testServices = await startTestServices();
  closeServices = testServices.closeServices;
  const { launcherEnvironment } = testServices.services;
  const { NODE_EXTRA_CA_CERTS: certificate = '', ZANDERLOOP_INSTALLERS_URL: secure = '' } =
    launcherEnvironment;
  launcher = await openApp({
    env: {
      ...launcherEnvironment,
      ZANDERLOOP_SITE_URL: new URL('/site', secure).href,
      // The scanner's certificate is trusted by the system, but not by Node.
      NODE_EXTRA_CA_CERTS: '',
      SSL_CERT_FILE: certificate,
    },
  });
  const page = await launcher.app.firstWindow();
  await page.getByPlaceholder('Email').waitFor();
  const token = await signUp(testServices.services);
  await page.evaluate((accessToken) => window.desktop?.ipc.send('live:auth', accessToken), token);
  expect(await installGame({ page, token }, 'pixie-climb')).toMatchObject({ success: true });
});

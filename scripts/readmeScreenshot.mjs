import { runnerImport } from 'vite';
import { ensureBuild } from './ensureBuild.mjs';

/**
 * Takes the picture at the beginning of the README from the running app. `takePoster.ts` does this when it is
 * imported.
 */
export const saveReadmeScreenshot = async () => {
  ensureBuild();
  await runnerImport('./art/poster/takePoster.ts', { configFile: false, logLevel: 'error' });
};

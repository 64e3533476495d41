import { runnerImport } from 'vite';
import { ensureBuild } from './ensureBuild.mjs';

/** The picture that the README begins with is taken from the running app, by a file that does so as it is read. */
export const photographPoster = async () => {
  ensureBuild();
  await runnerImport('./art/poster/takePoster.ts', { configFile: false, logLevel: 'error' });
};

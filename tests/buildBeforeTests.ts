import { ensureTestBrowsers } from '../scripts/browser.mjs';
import { PART_NAMES } from '../scripts/build/sources.mjs';
import { ensureBuild } from '../scripts/ensureBuild.mjs';

/**
 * Builds the app and installs a browser for the end-to-end tests, if they are missing or outdated. Runs once,
 * before all test files.
 */
export default function prepare() {
  ensureBuild(PART_NAMES);
  ensureTestBrowsers();
}

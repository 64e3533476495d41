import { ensureTestBrowsers } from '../scripts/browser.mjs';
import { PART_NAMES } from '../scripts/build/sources.mjs';
import { ensureBuild } from '../scripts/ensureBuild.mjs';

/** The journeys share one build and the installed browsers: build and install what is missing before the first of them. */
export default function prepare() {
  ensureBuild(PART_NAMES);
  ensureTestBrowsers();
}

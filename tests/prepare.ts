import { ensureBrowser } from '../scripts/browser.mjs';
import { PART_NAMES } from '../scripts/build/sources.mjs';
import { ensureBuild } from '../scripts/ensureBuild.mjs';

/** The journeys share one build, and draw in one kind of browser: what is missing comes before the first of them. */
export default function prepare() {
  ensureBuild(PART_NAMES);
  ensureBrowser({ display: false });
}

import { PART_NAMES } from '../scripts/build/sources.mjs';
import { ensureBuild } from '../scripts/ensureBuild.mjs';

/** The journeys share one build: what has changed since the last one is built before the first of them. */
export default function build() {
  ensureBuild(PART_NAMES);
}

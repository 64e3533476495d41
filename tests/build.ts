import { ensureBuild } from '../scripts/ensureBuild.mjs';

/** The journeys run the built app: what has changed since is built first. */
export default ensureBuild;

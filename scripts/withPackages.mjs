// Installs the project's packages if they are missing. `package.json` loads this file before commands that
// import packages, so that they also work in a fresh clone.
import { ensurePackages } from './ensurePackages.mjs';

ensurePackages();

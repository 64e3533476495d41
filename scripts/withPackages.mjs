// Loaded before a command that needs packages from its first line on, so that it also works in a fresh clone.
import { ensurePackages } from './install.mjs';

ensurePackages();

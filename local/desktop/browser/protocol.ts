/**
 * The types of Chromium's debugging protocol. Playwright's package contains this file but doesn't export it,
 * so it is imported by its path.
 */
export type { Protocol } from '../../../node_modules/playwright-core/types/protocol.d.ts';

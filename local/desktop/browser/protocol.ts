/** The browser's debugging protocol, typed. Its package offers the file, but no import name for it. */
export type { Protocol } from '../../../node_modules/playwright-core/types/protocol.d.ts';

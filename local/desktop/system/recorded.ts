import type { Notification } from './Notification.ts';

/**
 * What would have shown outside the app's windows. Tests read it as `electron.recorded`; nothing else on this
 * machine hears of it.
 */
export const recorded = {
  /** Addresses and paths that the system would have opened. */
  opened: [] as string[],
  /** Emit `click` on one to play the user. */
  notifications: [] as Notification[],
  dialogs: [] as { kind: string; options: unknown }[],
  beeps: 0,
};

let said = false;

/** Tells the developer at the terminal, who would otherwise see nothing at all. */
export const say = (line: string): void => {
  if (process.env['ZANDERLOOP_QUIET'] === '1') return;
  if (!said) process.stdout.on('error', () => {});
  said = true;
  console.log(`[desktop] ${line}`);
};

import { ipcMain } from 'electron';
import type { InvokeChannel, SendChannel } from '../../shared/channels.ts';
import { isInvokeChannel } from '../hub/refusals.ts';
import type { ParentPipe } from '../pipe/parentPipe.ts';
import { RELAYED_CHANNELS } from '../pipe/relayedChannels.ts';

/** What the page of a child process may ask of its own process. Outside data, as in the launcher's handlers. */
export type ChildAnswers = { [C in SendChannel | InvokeChannel]?: (...args: unknown[]) => unknown };

/**
 * Answers the pages of a child process, whichever its role: what the process does for them itself, and what is
 * passed up to the launcher. An answer of its own takes the place of passing up.
 */
export function answerChildPages(
  role: keyof typeof RELAYED_CHANNELS,
  pipe: ParentPipe | null,
  own: ChildAnswers,
): void {
  const passedUp = RELAYED_CHANNELS[role].map((channel) => [
    channel,
    (...args: unknown[]) => pipe?.send(channel, ...args),
  ]);
  const answers: ChildAnswers = {
    ...Object.fromEntries(passedUp),
    'bindings:get-images': () => ({}),
    ...own,
  };
  for (const [channel, answer] of Object.entries(answers)) {
    if (isInvokeChannel(channel)) ipcMain.handle(channel, (_event, ...args: unknown[]) => answer(...args));
    else ipcMain.on(channel, (_event, ...args: unknown[]) => void answer(...args));
  }
}

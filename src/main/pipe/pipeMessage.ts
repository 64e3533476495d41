import type { PipeMessage } from '../../shared/records/pipe.ts';

export const PIPE_NAME_VARIABLE = 'ZANDERLOOP_IPC_PIPE';
export const PIPE_TOKEN_VARIABLE = 'ZANDERLOOP_IPC_TOKEN';

/**
 * The longest line after the token was accepted, in characters. It leaves room for the largest state of a
 * game, but can't fill the memory.
 */
export const MAX_LINE_LENGTH = 64 * 1024 * 1024;

/** Formats a message as one line of JSON. Throws if the arguments can't be written as JSON. */
export const formatPipeMessage = (channel: string, args: unknown[]): string =>
  `${JSON.stringify({ channel, args })}\n`;

/** Parses a line. Throws if it isn't a valid message. */
export function parsePipeMessage(line: string): PipeMessage {
  const raw: unknown = JSON.parse(line);
  if (typeof raw !== 'object' || raw === null) throw new Error('not an object');
  const { channel, args } = raw as { channel?: unknown; args?: unknown };
  if (typeof channel !== 'string') throw new Error('no channel');
  return { channel, args: Array.isArray(args) ? args : [] };
}

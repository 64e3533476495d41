import { randomUUID } from 'node:crypto';
import { fieldsOf, textOf } from '../../shared/fields.ts';
import type { McpResult } from '../../shared/records/playground.ts';
import type { Clock } from '../clock.ts';

export type ToolAnswer = Omit<McpResult, 'id'>;
export const failed = (error: string): ToolAnswer => ({ ok: false, error });

export interface WaitingCalls {
  /** Sends a call under an id that is never used again, and waits for its answer. */
  ask(
    send: (id: string) => void,
    patience: { ms: number; late: string },
    signal: AbortSignal,
  ): Promise<ToolAnswer>;
  /** An answer as a page gives it; one that nobody waits for is dropped. */
  settle(raw: unknown): void;
  /** Whoever was asked is gone. */
  failAll(error: string): void;
}

function readImage(raw: unknown): McpResult['image'] {
  const { mimeType, data } = fieldsOf(raw);
  const isPicture = typeof mimeType === 'string' && /^image\/(png|jpeg|webp)$/.test(mimeType);
  return isPicture && typeof data === 'string' ? { mimeType, data } : undefined;
}

function readAnswer(raw: unknown): ToolAnswer {
  const { ok, data, error, image: rawImage } = fieldsOf(raw);
  if (ok !== true) return failed(textOf(error) ?? 'It failed, without saying why.');
  const image = readImage(rawImage);
  return { ok, data, ...(image && { image }) };
}

export function createWaitingCalls(clock: Clock): WaitingCalls {
  const waiting = new Map<string, (answer: ToolAnswer) => void>();
  return {
    ask: (send, { ms, late }, signal) =>
      new Promise((resolve) => {
        const id = randomUUID();
        const end = (answer: ToolAnswer) => {
          waiting.delete(id);
          stopWaiting();
          signal.removeEventListener('abort', giveUp);
          resolve(answer);
        };
        const giveUp = () => end(failed('The call was ended.'));
        const stopWaiting = clock.after(ms, () => end(failed(late)));
        signal.addEventListener('abort', giveUp);
        waiting.set(id, end);
        send(id);
      }),
    settle: (raw) => waiting.get(String(fieldsOf(raw).id))?.(readAnswer(raw)),
    failAll(error) {
      for (const end of waiting.values()) end(failed(error));
    },
  };
}

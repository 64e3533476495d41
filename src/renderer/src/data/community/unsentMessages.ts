import { asRecord, asList } from '../../../../shared/fields.ts';
import type { ChatContext } from './chatState.ts';
import { type ChatMessage, clipField, parseChatMessage } from './chatProtocol.ts';

const getStorageKey = (userId: string) => `zl-community-unsent:${userId}`;

/**
 * Reads a stored message and marks it as failed. It may have reached the server before the launcher was
 * closed. When the streamer sends it again, it keeps its nonce, so that the server recognises it.
 */
function parseUnsent(raw: unknown, time: string): ChatMessage | null {
  const message = parseChatMessage({ ...asRecord(raw), at: time });
  const local = asRecord(asRecord(raw).local);
  const readText = (name: string) => clipField(local[name], 100);
  const [nonce, replyTo, above, failMatch] = [
    readText('nonce'),
    readText('replyTo'),
    readText('above'),
    readText('failMatch'),
  ];
  if (!message || nonce === '') return null;
  return {
    ...message,
    local: {
      state: 'failed',
      nonce,
      attempts: 1,
      failCode: readText('failCode') || 'timeout',
      ...(replyTo && { replyTo }),
      ...(above && { above }),
      ...(failMatch && { failMatch }),
    },
  };
}

/** Loads the account's messages that the server hasn't confirmed. They are stored only on this computer. */
export function loadUnsentMessages({ storage, clock }: ChatContext, userId: string): ChatMessage[] {
  const currentTime = new Date(clock.now()).toISOString();
  try {
    return asList(JSON.parse(storage.read(getStorageKey(userId)) ?? '[]')).flatMap(
      (raw) => parseUnsent(raw, currentTime) ?? [],
    );
  } catch {
    return [];
  }
}

export const saveUnsentMessages = (
  { storage }: ChatContext,
  userId: string,
  messages: readonly ChatMessage[],
): void => storage.write(getStorageKey(userId), messages.length === 0 ? null : JSON.stringify(messages));

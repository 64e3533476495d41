import { fieldsOf, listOf } from '../../../../shared/fields.ts';
import type { ChatCore } from './chatState.ts';
import { type ChatMessage, clipField, parseChatMessage } from './chatProtocol.ts';

const keyOf = (userId: string) => `zl-community-unsent:${userId}`;

/** Whether it went out before the launcher closed, nobody knows: the next try carries the same nonce. */
function parseUnsent(raw: unknown, at: string): ChatMessage | null {
  const message = parseChatMessage({ ...fieldsOf(raw), at });
  const local = fieldsOf(fieldsOf(raw).local);
  const read = (name: string) => clipField(local[name], 100);
  const [nonce, replyTo, above, failMatch] = [
    read('nonce'),
    read('replyTo'),
    read('above'),
    read('failMatch'),
  ];
  if (!message || nonce === '') return null;
  return {
    ...message,
    local: {
      state: 'failed',
      nonce,
      attempts: 1,
      failCode: read('failCode') || 'timeout',
      ...(replyTo && { replyTo }),
      ...(above && { above }),
      ...(failMatch && { failMatch }),
    },
  };
}

/** What this account has written and the server hasn't confirmed outlives the launcher, on this computer alone. */
export function loadUnsentMessages({ storage, clock }: ChatCore, userId: string): ChatMessage[] {
  const now = new Date(clock.now()).toISOString();
  try {
    return listOf(JSON.parse(storage.read(keyOf(userId)) ?? '[]')).flatMap(
      (raw) => parseUnsent(raw, now) ?? [],
    );
  } catch {
    return [];
  }
}

export const saveUnsentMessages = (
  { storage }: ChatCore,
  userId: string,
  messages: readonly ChatMessage[],
): void => storage.write(keyOf(userId), messages.length === 0 ? null : JSON.stringify(messages));

import { fieldsOf } from '../../../../shared/fields.ts';
import type { ChannelMessages } from './channelMessages.ts';
import type { ChatConnection } from './chatConnection.ts';
import { toRequestFailure, type RequestResult } from './chatSending.ts';
import type { ChatCore } from './chatState.ts';
import { CHAT_MAX_CHARS, cleanChatText, codePointLength, sameMaskedText } from './chatText.ts';
import {
  CHAT_REACTIONS,
  type ChatMessage,
  clipField,
  isoTimeOr,
  parseBanTerms,
  parseMyReactions,
  parseReactionCounts,
  type ReactionKey,
} from './chatProtocol.ts';
import type { ApplyBan } from './createApplyBan.ts';

const EDITABLE_MS = 900_000;

/** What can still be done to messages that have arrived: new words for an own one, reactions to any. */
export function createEditsAndReactions(
  { clock, isOnline, isMe, hasFeature }: ChatCore,
  {
    line,
    book,
    coolDown,
    applyBan,
  }: { line: ChatConnection; book: ChannelMessages; coolDown(ms: number): void; applyBan: ApplyBan },
) {
  const now = () => new Date(clock.now()).toISOString();
  const applyReactions = (id: string, counts: unknown, mine: unknown) => {
    const heard = {
      reactions: parseReactionCounts(counts),
      ...(Array.isArray(mine) && { myReactions: parseMyReactions(mine) }),
    };
    book.patch(id, ({ told }) => ({ ...heard, told: told && { ...told, ...heard } }));
  };

  return {
    forPages: {
      canReact: () => hasFeature('reactions') && isOnline(),
      canEdit: ({ userId, at, local }: ChatMessage) =>
        !local && isMe(userId) && hasFeature('edit') && clock.now() - Date.parse(at) < EDITABLE_MS,

      async edit(id: string, raw: string): Promise<RequestResult> {
        if (!hasFeature('edit')) return { ok: false, code: 'unsupported' };
        const text = cleanChatText(raw);
        if (text === '') return { ok: false, code: 'empty' };
        if (codePointLength(text) > CHAT_MAX_CHARS) return { ok: false, code: 'too-long' };
        const answer = await line.request('chat:edit', { id, text });
        if (answer.ok) {
          // Asked once more after a cut, the server may have changed it the first time.
          if (answer.unchanged !== true || !sameMaskedText(text, book.find(id)?.body ?? ''))
            book.edit(id, clipField(answer.text, 1000) || text, isoTimeOr(answer.editedAt, now()));
          return { ok: true };
        }
        const failed = toRequestFailure(answer);
        const { retryAfterMs = 0 } = failed;
        if (failed.code === 'rate' && retryAfterMs > 0) coolDown(retryAfterMs);
        if (failed.code === 'banned') applyBan(parseBanTerms(answer));
        return failed;
      },
      async react(id: string, key: ReactionKey): Promise<RequestResult> {
        if (!Object.hasOwn(CHAT_REACTIONS, key) || !hasFeature('reactions') || !isOnline()) {
          return { ok: false, code: 'unsupported' };
        }
        const message = book.find(id);
        if (!message) return { ok: false, code: 'not-found' };
        const isOn = !message.myReactions?.includes(key);
        book.patch(id, ({ reactions, myReactions, told = { reactions, myReactions } }) => ({
          reactions: parseReactionCounts({ ...reactions, [key]: (reactions?.[key] ?? 0) + (isOn ? 1 : -1) }),
          myReactions: parseMyReactions([
            ...(myReactions ?? []).filter((own) => own !== key),
            ...(isOn ? [key] : []),
          ]),
          told,
        }));
        const answer = await line.request('chat:react', { id, emoji: key, on: isOn });
        if (answer.ok) {
          applyReactions(id, answer.counts, answer.mine);
          return { ok: true };
        }
        book.patch(id, ({ told = {} }) => told);
        if (answer.code === 'banned') applyBan(parseBanTerms(answer));
        return toRequestFailure(answer);
      },
    },
    events: {
      'chat:edited'(raw: unknown) {
        const { id: rawId, text: rawText, editedAt } = fieldsOf(raw);
        const [id, text] = [clipField(rawId, 100), clipField(rawText, 1000)];
        if (id && text) book.edit(id, text, isoTimeOr(editedAt, now()));
      },
      'chat:reactions'(raw: unknown) {
        const { id, counts, mine } = fieldsOf(raw);
        applyReactions(clipField(id, 100), counts, mine);
      },
    },
  };
}

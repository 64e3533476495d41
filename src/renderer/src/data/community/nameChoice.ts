import { fieldsOf } from '../../../../shared/fields.ts';
import type { ChatConnection } from './chatConnection.ts';
import { isValidChatName, normalizeChatName } from './chatNames.ts';
import { toRequestFailure } from './chatSending.ts';
import type { ChatCore } from './chatState.ts';
import { clipField, parseBanTerms } from './chatProtocol.ts';
import type { ApplyBan } from './createApplyBan.ts';

/** The name that others see of the streamer. */
export function createNameChoice(
  { state, isOnline, hasFeature }: ChatCore,
  { line, applyBan }: { line: ChatConnection; applyBan: ApplyBan },
) {
  const needsName = () => hasFeature('names') && state.get().me?.nameChosen === false;
  const canSetName = () => hasFeature('names') && isOnline();

  return {
    needsName,
    forPages: {
      needsName,
      canSetName,
      async setName(
        raw: string,
      ): Promise<
        { ok: true; name: string } | { ok: false; code: string; until?: string; retryAfterMs?: number }
      > {
        if (!canSetName()) return { ok: false, code: 'unsupported' };
        const wanted = normalizeChatName(raw);
        if (!isValidChatName(wanted)) return { ok: false, code: 'invalid' };
        const answer = await line.request('chat:setName', { name: wanted });
        if (answer.ok) {
          const name = clipField(answer.name, 80) || wanted;
          const { me } = state.get();
          if (me) state.change({ me: { ...me, name, nameChosen: true } });
          return { ok: true, name };
        }
        if (answer.code === 'banned') applyBan(parseBanTerms(answer));
        const { code, retryAfterMs } = toRequestFailure(answer);
        return {
          ok: false,
          code,
          ...(code === 'cooldown' && typeof answer.until === 'string' && { until: answer.until }),
          ...(retryAfterMs !== undefined && { retryAfterMs }),
        };
      },
    },
    events: {
      'chat:name'(raw: unknown) {
        const { name: rawName, nameChosen } = fieldsOf(raw);
        const name = clipField(rawName, 80);
        const { me } = state.get();
        if (name && me) state.change({ me: { ...me, name, nameChosen: nameChosen !== false } });
      },
    },
  };
}

/*
 * Lets the streamer set a community name and keeps `me` in the state in line with it. The name is
 * normalised and checked here first, then the server decides, and its version of the name is the
 * one stored. The 'chat:name' event updates the same fields when the server reports a name by
 * itself.
 */
import { asRecord } from '../../../../shared/fields.ts';
import type { ChatConnection } from './chatConnection.ts';
import { isValidChatName, normalizeChatName } from './chatNames.ts';
import { toRequestFailure } from './chatSending.ts';
import type { ChatContext } from './chatState.ts';
import { clipField, parseBanDetails } from './chatProtocol.ts';
import type { BanSetter } from './createBanSetter.ts';

/** Lets the streamer choose the name that others see in the community. */
export function createChatNameChoice(
  { state, isOnline, hasFeature }: ChatContext,
  { connection, applyBan }: { connection: ChatConnection; applyBan: BanSetter },
) {
  /** Whether the streamer must choose a name before writing. */
  const needsName = () => hasFeature('names') && state.get().me?.nameChosen === false;
  const canSetName = () => hasFeature('names') && isOnline();

  return {
    needsName,
    pageApi: {
      needsName,
      canSetName,
      async setName(
        raw: string,
      ): Promise<
        { ok: true; name: string } | { ok: false; code: string; until?: string; retryAfterMs?: number }
      > {
        if (!canSetName()) return { ok: false, code: 'unsupported' };
        // Validation has to follow normalising, because the normalised name is what gets sent.
        const wantedName = normalizeChatName(raw);
        if (!isValidChatName(wantedName)) return { ok: false, code: 'invalid' };
        const response = await connection.request('chat:setName', { name: wantedName });
        if (response.ok) {
          // The server may return a different spelling. The requested name is used if the response
          // has none.
          const name = clipField(response.name, 80) || wantedName;
          // `me` is read after the request, so changes made to it meanwhile are kept.
          const { me } = state.get();
          if (me) state.change({ me: { ...me, name, nameChosen: true } });
          return { ok: true, name };
        }
        if (response.code === 'banned') applyBan(parseBanDetails(response));
        const { code, retryAfterMs } = toRequestFailure(response);
        // `until` is passed on for a cooldown alone, and absent fields are left out instead of
        // being set to undefined.
        return {
          ok: false,
          code,
          ...(code === 'cooldown' && typeof response.until === 'string' && { until: response.until }),
          ...(retryAfterMs !== undefined && { retryAfterMs }),
        };
      },
    },
    events: {
      'chat:name'(raw: unknown) {
        const { name: rawName, nameChosen } = asRecord(raw);
        const name = clipField(rawName, 80);
        const { me } = state.get();
        // Just an explicit `false` means that the name is still to be chosen. If the field is
        // missing, the name counts as chosen and `needsName` stops asking.
        if (name && me) state.change({ me: { ...me, name, nameChosen: nameChosen !== false } });
      },
    },
  };
}

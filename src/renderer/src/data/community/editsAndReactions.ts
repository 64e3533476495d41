/*
 * Sends edits and reactions to the server and brings the results into the stored messages. An edit
 * is shown after the server has accepted it, whereas a reaction is shown at once and taken back if
 * the request fails. For that, each message that has been reacted to carries `confirmedReactions`,
 * the last state known from the server, beside the one on display. Answers and events go through
 * the same update functions, so a change made elsewhere also corrects the state to fall back to.
 */
import { asRecord } from '../../../../shared/fields.ts';
import type { ChannelMessageStore } from './channelMessages.ts';
import type { ChatConnection } from './chatConnection.ts';
import { toRequestFailure, type RequestResult } from './chatSending.ts';
import type { ChatContext } from './chatState.ts';
import { CHAT_MAX_CHARS, cleanChatText, codePointLength, sameMaskedText } from './chatText.ts';
import {
  CHAT_REACTIONS,
  type ChatMessage,
  clipField,
  isoTimeOr,
  parseBanDetails,
  parseMyReactions,
  parseReactionCounts,
  type ReactionKey,
} from './chatProtocol.ts';
import type { BanSetter } from './createBanSetter.ts';

/** How long a message can be edited, in ms. */
const EDITABLE_MS = 900_000;

/** Lets the streamer edit their own messages and react to all messages. */
export function createEditAndReactionHandler(
  { clock, isOnline, isMe, hasFeature }: ChatContext,
  {
    connection,
    channelMessages,
    startCooldown,
    applyBan,
  }: {
    connection: ChatConnection;
    channelMessages: ChannelMessageStore;
    startCooldown(ms: number): void;
    applyBan: BanSetter;
  },
) {
  const getIsoTime = () => new Date(clock.now()).toISOString();
  /** Updates a message with the reactions that the server has sent. */
  const applyReactions = (id: string, counts: unknown, ownReactions: unknown) => {
    // Without an array of own reactions, `myReactions` is left out, so the streamer's own choice
    // stays as it is and just the counts change.
    const confirmed = {
      reactions: parseReactionCounts(counts),
      ...(Array.isArray(ownReactions) && { myReactions: parseMyReactions(ownReactions) }),
    };
    // The fallback state is updated along with the visible one if it exists. Otherwise a later
    // failure would bring back counts from before this update.
    channelMessages.changeFields(id, ({ confirmedReactions }) => ({
      ...confirmed,
      confirmedReactions: confirmedReactions && { ...confirmedReactions, ...confirmed },
    }));
  };

  return {
    pageApi: {
      canReact: () => hasFeature('reactions') && isOnline(),
      // A message sent 840_000 ms ago can still be edited, one sent exactly 900_000 ms ago can't.
      // An unreadable time gives NaN, which fails the comparison, so the message isn't editable.
      canEdit: ({ userId, at, local }: ChatMessage) =>
        !local && isMe(userId) && hasFeature('edit') && clock.now() - Date.parse(at) < EDITABLE_MS,

      async edit(id: string, raw: string): Promise<RequestResult> {
        if (!hasFeature('edit')) return { ok: false, code: 'unsupported' };
        // The checks and the request use the cleaned text, so a text that cleaning empties is
        // refused here without asking the server.
        const text = cleanChatText(raw);
        if (text === '') return { ok: false, code: 'empty' };
        if (codePointLength(text) > CHAT_MAX_CHARS) return { ok: false, code: 'too-long' };
        const response = await connection.request('chat:edit', { id, text });
        if (response.ok) {
          // `unchanged`: the server's message already had this text. But the message shown here may still
          // have the old one: after a lost connection, the request may have been sent twice, without a
          // response to the first.
          if (response.unchanged !== true || !sameMaskedText(text, channelMessages.find(id)?.body ?? ''))
            channelMessages.applyEditedText(
              id,
              clipField(response.text, 1000) || text,
              isoTimeOr(response.editedAt, getIsoTime()),
            );
          return { ok: true };
        }
        const requestFailure = toRequestFailure(response);
        const { retryAfterMs = 0 } = requestFailure;
        if (requestFailure.code === 'rate' && retryAfterMs > 0) startCooldown(retryAfterMs);
        // The ban details are read from the raw response, not from the converted failure.
        if (requestFailure.code === 'banned') applyBan(parseBanDetails(response));
        return requestFailure;
      },
      async react(id: string, key: ReactionKey): Promise<RequestResult> {
        if (!Object.hasOwn(CHAT_REACTIONS, key) || !hasFeature('reactions') || !isOnline()) {
          return { ok: false, code: 'unsupported' };
        }
        const message = channelMessages.find(id);
        if (!message) return { ok: false, code: 'not-found' };
        // Reacting toggles: a key that the streamer has already chosen is switched off.
        const isOn = !message.myReactions?.includes(key);
        // Shows the reaction before the server answers. A count of 2 becomes 3 when switched on,
        // and a missing count starts at 0. The default for `confirmedReactions` captures the state
        // before the first change. If one is already stored it is kept, so a second quick click
        // doesn't save an unconfirmed state as confirmed.
        channelMessages.changeFields(
          id,
          ({ reactions, myReactions, confirmedReactions = { reactions, myReactions } }) => ({
            reactions: parseReactionCounts({
              ...reactions,
              [key]: (reactions?.[key] ?? 0) + (isOn ? 1 : -1),
            }),
            myReactions: parseMyReactions([
              ...(myReactions ?? []).filter((reaction) => reaction !== key),
              ...(isOn ? [key] : []),
            ]),
            confirmedReactions,
          }),
        );
        // Sends the wanted state instead of "toggle", so the same request arriving twice asks for
        // the same result.
        const response = await connection.request('chat:react', { id, emoji: key, on: isOn });
        if (response.ok) {
          applyReactions(id, response.counts, response.mine);
          return { ok: true };
        }
        // Puts the last confirmed reactions back in place of those shown early.
        channelMessages.changeFields(id, ({ confirmedReactions = {} }) => confirmedReactions);
        if (response.code === 'banned') applyBan(parseBanDetails(response));
        return toRequestFailure(response);
      },
    },
    events: {
      'chat:edited'(raw: unknown) {
        const { id: rawId, text: rawText, editedAt } = asRecord(raw);
        const [id, text] = [clipField(rawId, 100), clipField(rawText, 1000)];
        // An event without a usable id or text is ignored. If its time can't be used, the current
        // time stands in.
        if (id && text) channelMessages.applyEditedText(id, text, isoTimeOr(editedAt, getIsoTime()));
      },
      'chat:reactions'(raw: unknown) {
        const { id, counts, mine } = asRecord(raw);
        applyReactions(clipField(id, 100), counts, mine);
      },
    },
  };
}

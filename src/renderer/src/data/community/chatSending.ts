import type { ChatConnection } from './chatConnection.ts';
import type { ChatCore } from './chatState.ts';
import type { ChatTyping } from './chatTyping.ts';
import type { ApplyBan } from './createApplyBan.ts';
import { CHAT_MAX_CHARS, cleanChatText, codePointLength, quotePreview, sameMaskedText } from './chatText.ts';
import { getLocalMessages, type ChannelMessages, getConfirmedMessages } from './channelMessages.ts';
import type { UnreadMarks } from './unreadMarks.ts';
import { loadUnsentMessages, saveUnsentMessages } from './unsentMessages.ts';
import {
  type AckResult,
  type ChatMessage,
  clipField,
  type LocalMessageState,
  numericMessageId,
  parseBanTerms,
  parseChatMessage,
} from './chatProtocol.ts';

/** Why nothing can be sent now. */
export type SendGate =
  | { code: 'banned'; until: number | null; reason: string | null }
  | { code: 'offline' | 'readonly' | 'name' | 'joining' }
  | { code: 'rate'; until: number };

export type RequestResult = { ok: true } | { ok: false; code: string; retryAfterMs?: number; match?: string };

const LETTERS = 'abcdefghijklmnopqrstuvwxyz0123456789';
const newNonce = () =>
  Array.from(crypto.getRandomValues(new Uint8Array(24)), (byte) => LETTERS[byte % LETTERS.length]).join('');

/** These may go through the next time. */
export const retryableCodes: readonly string[] = ['rate', 'unavailable', 'timeout', 'offline'];

const codeOf = ({ code }: AckResult) => code ?? 'unavailable';
/** Ids that aren't numbers tell nothing. */
const isNewer = (id: string, than = '0') =>
  (numericMessageId(id) ?? Infinity) > (numericMessageId(than) ?? 0);
const positive = (raw: unknown) => (typeof raw === 'number' && raw > 0 ? raw : null);

export function toRequestFailure(answer: AckResult): Extract<RequestResult, { ok: false }> {
  const match = clipField(answer.match, 80);
  return {
    ok: false,
    code: codeOf(answer),
    ...(typeof answer.retryAfterMs === 'number' && { retryAfterMs: answer.retryAfterMs }),
    ...(answer.code === 'link' && match && { match }),
  };
}

/** Messages on their way. */
export function createChatSending(
  core: ChatCore,
  {
    line,
    book,
    marks,
    typing,
    needsName,
    applyBan,
  }: {
    line: ChatConnection;
    book: ChannelMessages;
    marks: UnreadMarks;
    typing: ChatTyping;
    needsName(): boolean;
    applyBan: ApplyBan;
  },
) {
  const { state, clock, view, setView, isOnline, isMe, hasFeature } = core;
  let sentAt: number[] = [];
  let stopGate = () => {};
  /** By nonce: the server's message that has already taken the place of the local one. */
  const reconciled = new Map<string, string>();

  const rateUntil = () => {
    const { limits, cooldownUntil } = state.get();
    sentAt = sentAt.filter((at) => clock.now() - at < limits.windowMs);
    const first = sentAt.length >= limits.perWindow ? sentAt.at(-limits.perWindow) : undefined;
    return first === undefined ? cooldownUntil : Math.max(cooldownUntil, first + limits.windowMs);
  };
  /** Whoever shows the gate looks again once it opens. */
  const armGateTimer = () => {
    stopGate();
    const wait = rateUntil() - clock.now();
    if (wait < 0) return;
    stopGate = clock.after(wait + 1, () => {
      state.set({ ...state.get() });
      armGateTimer();
    });
  };
  const coolDown = (ms: number) => {
    state.change({ cooldownUntil: clock.now() + ms });
    armGateTimer();
  };

  const sendGate = (): SendGate | null => {
    const { ban, me, channels, current } = state.get();
    if (ban) {
      const until = ban.until === null ? null : Date.parse(ban.until);
      if (until === null || until > clock.now()) return { code: 'banned', until, reason: ban.reason };
    }
    if (!isOnline() || !me) return { code: 'offline' };
    if (!me.admin && channels.find(({ id }) => id === current)?.readOnly) return { code: 'readonly' };
    if (needsName()) return { code: 'name' };
    if (current === null || !view(current).loaded) return { code: 'joining' };
    const until = rateUntil();
    return until > clock.now() ? { code: 'rate', until } : null;
  };

  const keepUnsent = () => {
    const { me, views } = state.get();
    if (me)
      saveUnsentMessages(
        core,
        me.id,
        Object.values(views).flatMap(({ messages }) => getLocalMessages(messages)),
      );
  };
  const changeLocal = (
    channel: string,
    change: (messages: readonly ChatMessage[]) => readonly ChatMessage[],
  ) => {
    setView(channel, { messages: change(view(channel).messages) });
    keepUnsent();
  };
  const localIn = (channel: string, nonce: string) =>
    view(channel).messages.find(({ local }) => local?.nonce === nonce);
  const findLocal = (nonce: string) =>
    Object.values(state.get().views)
      .flatMap(({ messages }) => messages)
      .find(({ local }) => local?.nonce === nonce);
  const drop = (channel: string, nonce: string) =>
    changeLocal(channel, (messages) => messages.filter(({ local }) => local?.nonce !== nonce));
  const patchLocal = (channel: string, nonce: string, patch: Partial<LocalMessageState>) =>
    changeLocal(channel, (messages) =>
      messages.map((message) =>
        message.local?.nonce === nonce ? { ...message, local: { ...message.local, ...patch } } : message,
      ),
    );

  const settle = (channel: string, nonce: string, message: ChatMessage | null) => {
    const arrived = reconciled.get(nonce);
    reconciled.delete(nonce);
    drop(channel, nonce);
    if (!message) return;
    if (message.id !== arrived) book.add(message);
    marks.advanceMark(channel, message.id);
  };
  const dispatch = async (channel: string, nonce: string) => {
    const message = localIn(channel, nonce);
    if (!message?.local) return;
    const { body } = message;
    const { replyTo, attempts } = message.local;
    patchLocal(channel, nonce, { attempts: attempts + 1 });
    const answer = await line.request('chat:send', { channel, body, nonce, ...(replyTo && { replyTo }) });
    if (answer.ok) return settle(channel, nonce, parseChatMessage(answer.message));
    if (!localIn(channel, nonce)) return void reconciled.delete(nonce);
    const failed = toRequestFailure(answer);
    // An earlier attempt has reached the server: its message comes by itself.
    if (failed.code === 'duplicate' && attempts > 0) return settle(channel, nonce, null);
    if (failed.code === 'rate') coolDown(positive(failed.retryAfterMs) ?? state.get().limits.windowMs);
    if (failed.code === 'banned') applyBan(parseBanTerms(answer));
    patchLocal(channel, nonce, {
      state: 'failed',
      failCode: failed.code,
      ...(failed.match && { failMatch: failed.match }),
    });
  };
  const launch = (channel: string, nonce: string) => {
    sentAt.push(clock.now());
    typing.hasSent();
    armGateTimer();
    void dispatch(channel, nonce);
  };

  const isOwnCopy = (message: ChatMessage, { local, body }: ChatMessage) =>
    (local?.state === 'pending' || local?.failCode === 'timeout') &&
    isNewer(message.id, local.above) &&
    sameMaskedText(body, message.body);

  return {
    forPages: {
      sendGate,
      canReply: () => hasFeature('replies'),

      send(
        text: string,
        { replyTo }: { replyTo?: string } = {},
      ): { ok: true; nonce: string } | { ok: false; code: string; until?: number } {
        const body = cleanChatText(text);
        if (body === '') return { ok: false, code: 'empty' };
        if (codePointLength(body) > CHAT_MAX_CHARS) return { ok: false, code: 'too-long' };
        const gate = sendGate();
        if (gate)
          return {
            ok: false,
            code: gate.code,
            ...('until' in gate && gate.until !== null && { until: gate.until }),
          };
        const { me, current } = state.get();
        if (!me || current === null) return { ok: false, code: 'offline' };
        const nonce = newNonce();
        const quoted =
          replyTo && hasFeature('replies')
            ? getConfirmedMessages(view(current).messages).find(({ id }) => id === replyTo)
            : undefined;
        const above = getConfirmedMessages(view(current).messages).at(-1)?.id;
        const { id: userId, name, admin, badges, streamer, cosmetics } = me;
        const message: ChatMessage = {
          id: `local:${nonce}`,
          channel: current,
          userId,
          name,
          admin,
          body,
          at: new Date(clock.now()).toISOString(),
          ...(badges && { badges }),
          ...(streamer && { streamer }),
          ...(cosmetics && { cosmetics }),
          ...(quoted && {
            reply: {
              id: quoted.id,
              userId: quoted.userId,
              name: quoted.name,
              text: quotePreview(quoted.body),
            },
          }),
          local: {
            state: 'pending',
            nonce,
            attempts: 0,
            ...(quoted && { replyTo: quoted.id }),
            ...(above && { above }),
          },
        };
        changeLocal(current, (messages) => [...messages, message]);
        launch(current, nonce);
        return { ok: true, nonce };
      },
      retry(nonce: string): boolean {
        const message = findLocal(nonce);
        if (message?.local?.state !== 'failed' || sendGate()) return false;
        const { failCode: _code, failMatch: _match, ...local } = message.local;
        changeLocal(message.channel, (messages) =>
          messages.map((each) =>
            each === message ? { ...each, local: { ...local, state: 'pending' } } : each,
          ),
        );
        launch(message.channel, nonce);
        return true;
      },
      /** Gives the text back. */
      discard(nonce: string): string | null {
        const message = findLocal(nonce);
        if (message) drop(message.channel, nonce);
        return message?.body ?? null;
      },
    },
    sendGate,
    coolDown,
    keepUnsent,
    /** What this account hadn't got out when the launcher was last closed. */
    bringBack() {
      const { me } = state.get();
      for (const message of me ? loadUnsentMessages(core, me.id) : []) {
        setView(message.channel, { messages: [...view(message.channel).messages, message] });
      }
    },

    /** The server's copy of an own message takes the place of the one that was shown until now. */
    takeOwnCopy(message: ChatMessage) {
      if (!isMe(message.userId)) return;
      const copy = view(message.channel).messages.find((known) => isOwnCopy(message, known));
      if (!copy?.local) return;
      reconciled.set(copy.local.nonce, message.id);
      drop(message.channel, copy.local.nonce);
    },
    /** After a join: own messages that have landed though nobody confirmed them. */
    absorbLanded(
      before: readonly ChatMessage[],
      merged: readonly ChatMessage[],
      page: readonly ChatMessage[],
    ) {
      const known = new Set([...getConfirmedMessages(before).map(({ id }) => id), ...reconciled.values()]);
      const landed = page.filter(({ id, userId }) => isMe(userId) && !known.has(id));
      return merged.filter((message) => {
        const at = message.local ? landed.findIndex((candidate) => isOwnCopy(candidate, message)) : -1;
        const [found] = at === -1 ? [] : landed.splice(at, 1);
        if (found && message.local?.state === 'pending') reconciled.set(message.local.nonce, found.id);
        return !found;
      });
    },

    /** Another account's messages are nobody's copies. */
    forget: () => reconciled.clear(),
    stop() {
      stopGate();
      sentAt = [];
      reconciled.clear();
    },
  };
}
export type ChatSending = ReturnType<typeof createChatSending>;

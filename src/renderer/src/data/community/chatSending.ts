import type { ChatConnection } from './chatConnection.ts';
import type { ChatContext } from './chatState.ts';
import type { ChatTyping } from './chatTyping.ts';
import type { BanSetter } from './createBanSetter.ts';
import { CHAT_MAX_CHARS, cleanChatText, codePointLength, quotePreview, sameMaskedText } from './chatText.ts';
import { getUnconfirmedMessages, type ChannelMessageStore, getConfirmedMessages } from './channelMessages.ts';
import type { UnreadCounter } from './unreadCounter.ts';
import { loadUnsentMessages, saveUnsentMessages } from './unsentMessages.ts';
import {
  type AckResult,
  type ChatMessage,
  clipField,
  type UnconfirmedMessageState,
  numericMessageId,
  parseBanDetails,
  parseChatMessage,
} from './chatProtocol.ts';

/** The reason why the streamer can't write in the selected channel now. */
export type SendGate =
  | { code: 'banned'; until: number | null; reason: string | null }
  | { code: 'offline' | 'readonly' | 'name' | 'joining' }
  | { code: 'rate'; until: number };

/** The result of a request, for pages. `match` is the text that the server took for a forbidden link. */
export type RequestResult = { ok: true } | { ok: false; code: string; retryAfterMs?: number; match?: string };

const NONCE_CHARACTERS = 'abcdefghijklmnopqrstuvwxyz0123456789';
const createNonce = () =>
  Array.from(
    crypto.getRandomValues(new Uint8Array(24)),
    (byte) => NONCE_CHARACTERS[byte % NONCE_CHARACTERS.length],
  ).join('');

/** After these errors, sending the message again may succeed. */
export const retryableCodes: readonly string[] = ['rate', 'unavailable', 'timeout', 'offline'];

const getErrorCode = ({ code }: AckResult) => code ?? 'unavailable';
/** Whether the message `id` is newer than the message `otherId`. Ids without a number count as newer. */
const isNewer = (id: string, otherId = '0') =>
  (numericMessageId(id) ?? Infinity) > (numericMessageId(otherId) ?? 0);
const positiveOrNull = (raw: unknown) => (typeof raw === 'number' && raw > 0 ? raw : null);

export function toRequestFailure(response: AckResult): Extract<RequestResult, { ok: false }> {
  const forbiddenText = clipField(response.match, 80);
  return {
    ok: false,
    code: getErrorCode(response),
    ...(typeof response.retryAfterMs === 'number' && { retryAfterMs: response.retryAfterMs }),
    ...(response.code === 'link' && forbiddenText && { match: forbiddenText }),
  };
}

/**
 * Sends messages. A new message is shown at once, as a local message with a random nonce. When the server has
 * confirmed it, the server's copy replaces it. That copy can arrive in three ways: in the response to the
 * request, as a new message of the channel, or in the list of messages after joining the channel again.
 */
export function createChatSending(
  context: ChatContext,
  {
    connection,
    channelMessages,
    unreadCounter,
    typing,
    needsName,
    applyBan,
  }: {
    connection: ChatConnection;
    channelMessages: ChannelMessageStore;
    unreadCounter: UnreadCounter;
    typing: ChatTyping;
    needsName(): boolean;
    applyBan: BanSetter;
  },
) {
  const { state, clock, getView, setView, isOnline, isMe, hasFeature } = context;
  /** When the streamer sent the latest messages, in ms. */
  let sentAt: number[] = [];
  let cancelGateTimer = () => {};
  /**
   * Local messages that were replaced before the response to their request arrived. From their nonce to the
   * id of the server's copy.
   */
  const serverIdsByNonce = new Map<string, string>();

  /** Until when the streamer has to wait before the next message, in ms. */
  const rateUntil = () => {
    const { limits, cooldownUntil } = state.get();
    sentAt = sentAt.filter((time) => clock.now() - time < limits.windowMs);
    const oldestSendTime = sentAt.length >= limits.perWindow ? sentAt.at(-limits.perWindow) : undefined;
    return oldestSendTime === undefined
      ? cooldownUntil
      : Math.max(cooldownUntil, oldestSendTime + limits.windowMs);
  };
  /** Notifies the pages when the streamer can write again. */
  const armGateTimer = () => {
    cancelGateTimer();
    const waitMs = rateUntil() - clock.now();
    if (waitMs < 0) return;
    cancelGateTimer = clock.after(waitMs + 1, () => {
      state.set({ ...state.get() });
      armGateTimer();
    });
  };
  const startCooldown = (ms: number) => {
    state.change({ cooldownUntil: clock.now() + ms });
    armGateTimer();
  };

  /** Null if the streamer can write. */
  const sendGate = (): SendGate | null => {
    const { ban, me, channels, current } = state.get();
    if (ban) {
      const until = ban.until === null ? null : Date.parse(ban.until);
      if (until === null || until > clock.now()) return { code: 'banned', until, reason: ban.reason };
    }
    if (!isOnline() || !me) return { code: 'offline' };
    if (!me.admin && channels.find(({ id }) => id === current)?.readOnly) return { code: 'readonly' };
    if (needsName()) return { code: 'name' };
    if (current === null || !getView(current).loaded) return { code: 'joining' };
    const until = rateUntil();
    return until > clock.now() ? { code: 'rate', until } : null;
  };

  const storeLocalMessages = () => {
    const { me, views } = state.get();
    if (me)
      saveUnsentMessages(
        context,
        me.id,
        Object.values(views).flatMap(({ messages }) => getUnconfirmedMessages(messages)),
      );
  };
  const changeChannelMessages = (
    channel: string,
    change: (messages: readonly ChatMessage[]) => readonly ChatMessage[],
  ) => {
    setView(channel, { messages: change(getView(channel).messages) });
    storeLocalMessages();
  };
  const findLocalMessageInChannel = (channel: string, nonce: string) =>
    getView(channel).messages.find(({ local }) => local?.nonce === nonce);
  /** Finds a local message in any channel. */
  const findLocal = (nonce: string) =>
    Object.values(state.get().views)
      .flatMap(({ messages }) => messages)
      .find(({ local }) => local?.nonce === nonce);
  const removeLocalMessage = (channel: string, nonce: string) =>
    changeChannelMessages(channel, (messages) => messages.filter(({ local }) => local?.nonce !== nonce));
  /** Changes the state of a local message. */
  const patchLocal = (channel: string, nonce: string, patch: Partial<UnconfirmedMessageState>) =>
    changeChannelMessages(channel, (messages) =>
      messages.map((message) =>
        message.local?.nonce === nonce ? { ...message, local: { ...message.local, ...patch } } : message,
      ),
    );

  /**
   * Replaces a local message by the server's copy. If `message` is null, the copy isn't known yet: the server
   * sends it to the channel separately.
   */
  const replaceLocalMessage = (channel: string, nonce: string, message: ChatMessage | null) => {
    const serverId = serverIdsByNonce.get(nonce);
    serverIdsByNonce.delete(nonce);
    removeLocalMessage(channel, nonce);
    if (!message) return;
    if (message.id !== serverId) channelMessages.add(message);
    unreadCounter.advanceMark(channel, message.id);
  };
  const sendLocalMessage = async (channel: string, nonce: string) => {
    const message = findLocalMessageInChannel(channel, nonce);
    if (!message?.local) return;
    const { body } = message;
    const { replyTo, attempts } = message.local;
    patchLocal(channel, nonce, { attempts: attempts + 1 });
    const response = await connection.request('chat:send', {
      channel,
      body,
      nonce,
      ...(replyTo && { replyTo }),
    });
    if (response.ok) return replaceLocalMessage(channel, nonce, parseChatMessage(response.message));
    if (!findLocalMessageInChannel(channel, nonce)) return void serverIdsByNonce.delete(nonce);
    const requestFailure = toRequestFailure(response);
    // Remove the local message. An earlier attempt has reached the server, which sends its own copy to the
    // channel.
    if (requestFailure.code === 'duplicate' && attempts > 0) return replaceLocalMessage(channel, nonce, null);
    if (requestFailure.code === 'rate')
      startCooldown(positiveOrNull(requestFailure.retryAfterMs) ?? state.get().limits.windowMs);
    if (requestFailure.code === 'banned') applyBan(parseBanDetails(response));
    patchLocal(channel, nonce, {
      state: 'failed',
      failCode: requestFailure.code,
      ...(requestFailure.match && { failMatch: requestFailure.match }),
    });
  };
  const startSending = (channel: string, nonce: string) => {
    sentAt.push(clock.now());
    typing.resetSendInterval();
    armGateTimer();
    void sendLocalMessage(channel, nonce);
  };

  /**
   * Whether `message` from the server is the copy of a local message. Its text may contain asterisks in place
   * of forbidden words.
   */
  const isServerCopy = (message: ChatMessage, { local, body }: ChatMessage) =>
    (local?.state === 'pending' || local?.failCode === 'timeout') &&
    isNewer(message.id, local.above) &&
    sameMaskedText(body, message.body);

  return {
    pageApi: {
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
        const nonce = createNonce();
        const quotedMessage =
          replyTo && hasFeature('replies')
            ? getConfirmedMessages(getView(current).messages).find(({ id }) => id === replyTo)
            : undefined;
        const lastMessageId = getConfirmedMessages(getView(current).messages).at(-1)?.id;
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
          ...(quotedMessage && {
            reply: {
              id: quotedMessage.id,
              userId: quotedMessage.userId,
              name: quotedMessage.name,
              text: quotePreview(quotedMessage.body),
            },
          }),
          local: {
            state: 'pending',
            nonce,
            attempts: 0,
            ...(quotedMessage && { replyTo: quotedMessage.id }),
            ...(lastMessageId && { above: lastMessageId }),
          },
        };
        changeChannelMessages(current, (messages) => [...messages, message]);
        startSending(current, nonce);
        return { ok: true, nonce };
      },
      retry(nonce: string): boolean {
        const message = findLocal(nonce);
        if (message?.local?.state !== 'failed' || sendGate()) return false;
        const { failCode: _code, failMatch: _match, ...local } = message.local;
        changeChannelMessages(message.channel, (messages) =>
          messages.map((other) =>
            other === message ? { ...other, local: { ...local, state: 'pending' } } : other,
          ),
        );
        startSending(message.channel, nonce);
        return true;
      },
      /** Removes a message that wasn't sent. Returns its text, so that the streamer can edit it. */
      discard(nonce: string): string | null {
        const message = findLocal(nonce);
        if (message) removeLocalMessage(message.channel, nonce);
        return message?.body ?? null;
      },
    },
    sendGate,
    startCooldown,
    storeLocalMessages,
    /** Shows the messages again that hadn't been sent when the launcher was last closed. */
    restoreUnsentMessages() {
      const { me } = state.get();
      for (const message of me ? loadUnsentMessages(context, me.id) : []) {
        setView(message.channel, { messages: [...getView(message.channel).messages, message] });
      }
    },

    /**
     * Called for each message that the server sends. If it is the copy of a local message, removes the local
     * one.
     */
    replaceWithServerCopy(message: ChatMessage) {
      if (!isMe(message.userId)) return;
      const localCopy = getView(message.channel).messages.find((candidate) =>
        isServerCopy(message, candidate),
      );
      if (!localCopy?.local) return;
      serverIdsByNonce.set(localCopy.local.nonce, message.id);
      removeLocalMessage(message.channel, localCopy.local.nonce);
    },
    /**
     * Called after joining a channel. Removes local messages if the server's copies are among
     * `latestMessages`, the messages that the server has sent on joining.
     */
    removeConfirmedMessages(
      previousMessages: readonly ChatMessage[],
      mergedMessages: readonly ChatMessage[],
      latestMessages: readonly ChatMessage[],
    ) {
      const knownIds = new Set([
        ...getConfirmedMessages(previousMessages).map(({ id }) => id),
        ...serverIdsByNonce.values(),
      ]);
      const deliveredMessages = latestMessages.filter(({ id, userId }) => isMe(userId) && !knownIds.has(id));
      return mergedMessages.filter((message) => {
        const index = message.local
          ? deliveredMessages.findIndex((candidate) => isServerCopy(candidate, message))
          : -1;
        const [serverCopy] = index === -1 ? [] : deliveredMessages.splice(index, 1);
        if (serverCopy && message.local?.state === 'pending')
          serverIdsByNonce.set(message.local.nonce, serverCopy.id);
        return !serverCopy;
      });
    },

    /** Called when another account has signed in. */
    forgetReplacedMessages: () => serverIdsByNonce.clear(),
    stop() {
      cancelGateTimer();
      sentAt = [];
      serverIdsByNonce.clear();
    },
  };
}
export type ChatSending = ReturnType<typeof createChatSending>;

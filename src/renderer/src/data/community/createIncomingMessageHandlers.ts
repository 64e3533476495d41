import { asRecord } from '../../../../shared/fields.ts';
import type { ChannelMessageStore } from './channelMessages.ts';
import type { ChatSending } from './chatSending.ts';
import type { ChatContext } from './chatState.ts';
import type { ChatTyping } from './chatTyping.ts';
import { clipField, parseChatMessage } from './chatProtocol.ts';
import type { UnreadCounter } from './unreadCounter.ts';

/** Handles new and deleted messages, and informs all parts of the client that need to know. */
export function createIncomingMessageHandlers(
  { state, getView }: ChatContext,
  {
    channelMessages,
    unreadCounter,
    typing,
    sending,
  }: {
    channelMessages: ChannelMessageStore;
    unreadCounter: UnreadCounter;
    typing: ChatTyping;
    sending: ChatSending;
  },
) {
  const removeMessage = (id: string) => {
    if (id === '') return;
    channelMessages.remove(id);
    unreadCounter.forget(id);
    const { reports } = state.get();
    if (reports?.some(({ message }) => message.id === id)) {
      state.change({ reports: reports.filter(({ message }) => message.id !== id) });
    }
  };

  return {
    removeMessage,
    events: {
      'chat:message'(raw: unknown) {
        const message = parseChatMessage(raw);
        if (!message) return;
        typing.removeTypingUser(message.channel, message.userId);
        unreadCounter.noteArrival(message.channel, message.id, message.userId);
        sending.replaceWithServerCopy(message);
        // Also add the message if the channel is still being joined: the response may not contain it.
        if (getView(message.channel).loaded || getView(message.channel).joining) channelMessages.add(message);
      },
      'chat:deleted': (raw: unknown) => removeMessage(clipField(asRecord(raw).id, 100)),
    },
  };
}

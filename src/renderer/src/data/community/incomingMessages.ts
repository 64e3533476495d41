/*
 * Passes each new or deleted message on to the parts that keep something about it: the message
 * book, the unread marks, the typing list, the sending queue and the open reports. `removeMessage`
 * is also returned, so that a deletion can be carried out without a server event.
 */
import { fieldsOf } from '../../../../shared/fields.ts';
import type { ChannelMessages } from './channelMessages.ts';
import type { ChatSending } from './chatSending.ts';
import type { ChatCore } from './chatState.ts';
import type { ChatTyping } from './chatTyping.ts';
import { clipField, parseChatMessage } from './chatProtocol.ts';
import type { UnreadMarks } from './unreadMarks.ts';

/** Messages that come and go: whoever keeps something of them hears it here. */
export function createIncomingMessages(
  { state, view }: ChatCore,
  {
    book,
    marks,
    typing,
    sending,
  }: { book: ChannelMessages; marks: UnreadMarks; typing: ChatTyping; sending: ChatSending },
) {
  const removeMessage = (id: string) => {
    // An event without a usable id ends here.
    if (id === '') return;
    book.remove(id);
    marks.forget(id);
    const { reports } = state.get();
    // The reports may not be loaded, and the state is changed just when one of them concerns this
    // message.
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
        // Whoever has just sent a message no longer counts as typing.
        typing.drop(message.channel, message.userId);
        marks.noteArrival(message.channel, message.id, message.userId);
        sending.takeOwnCopy(message);
        // Also for a channel whose first page is still on its way.
        if (view(message.channel).loaded || view(message.channel).joining) book.add(message);
      },
      'chat:deleted': (raw: unknown) => removeMessage(clipField(fieldsOf(raw).id, 100)),
    },
  };
}

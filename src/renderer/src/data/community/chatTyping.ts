import { asRecord } from '../../../../shared/fields.ts';
import type { ChatConnection } from './chatConnection.ts';
import type { ChatCore, TypingEntry } from './chatState.ts';
import { clipField } from './chatProtocol.ts';

const TYPING_MS = 6_000;
const SWEEP_EVERY_MS = 1_000;
const SEND_EVERY_MS = 3_000;

/**
 * Keeps track of who is typing, and tells others when the streamer is. `getTypingChannel` returns the channel
 * where others should see that. Null if nobody should.
 */
export function createChatTyping(
  { state, clock, isMe, isBlocked }: ChatCore,
  connection: Pick<ChatConnection, 'emitQuiet'>,
  getTypingChannel: () => string | null,
) {
  let lastSentAt = -Infinity;
  let cancelSweep: (() => void) | null = null;

  const setTyping = (
    channel: string,
    change: (entries: readonly TypingEntry[]) => readonly TypingEntry[],
  ) => {
    const { typing } = state.get();
    const previousEntries = typing[channel] ?? [];
    const entries = change(previousEntries);
    if (entries === previousEntries) return;
    const otherChannels = Object.entries(typing).filter(([id]) => id !== channel);
    state.change({
      typing: Object.fromEntries(entries.length > 0 ? [...otherChannels, [channel, entries]] : otherChannels),
    });
  };
  const scheduleSweep = () => {
    cancelSweep ??= clock.after(SWEEP_EVERY_MS, () => {
      cancelSweep = null;
      for (const channel of Object.keys(state.get().typing)) {
        setTyping(channel, (entries) => {
          const remaining = entries.filter(({ until }) => until > clock.now());
          return remaining.length === entries.length ? entries : remaining;
        });
      }
      if (Object.keys(state.get().typing).length > 0) scheduleSweep();
    });
  };

  return {
    pageApi: {
      /** Called for each key that the streamer presses. */
      noteTyping() {
        const channel = getTypingChannel();
        if (channel === null || clock.now() - lastSentAt < SEND_EVERY_MS) return;
        lastSentAt = clock.now();
        connection.emitQuiet('chat:typing', { channel });
      },
    },
    /** Called when the streamer has sent a message. The next key press is then reported at once. */
    resetSendInterval: () => void (lastSentAt = -Infinity),
    removeTypingUser: (channel: string, userId: string) =>
      setTyping(channel, (entries) =>
        entries.some((entry) => entry.userId === userId)
          ? entries.filter((entry) => entry.userId !== userId)
          : entries,
      ),
    stop() {
      cancelSweep?.();
      cancelSweep = null;
    },
    events: {
      'chat:typing'(raw: unknown) {
        const fields = asRecord(raw);
        const [channel, userId, name] = [
          clipField(fields.channel, 60),
          clipField(fields.userId, 100),
          clipField(fields.name, 80),
        ];
        if (channel === '' || userId === '' || name === '' || isMe(userId) || isBlocked(userId)) return;
        const entry = { userId, name, until: clock.now() + TYPING_MS };
        setTyping(channel, (entries) =>
          [...entries.filter((other) => other.userId !== userId), entry].slice(-10),
        );
        scheduleSweep();
      },
    },
  };
}
export type ChatTyping = ReturnType<typeof createChatTyping>;

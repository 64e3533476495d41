/*
 * Keeps a short-lived list of typing users for each channel in the shared chat state and limits
 * how often outgoing reports are sent. An incoming event adds or renews an entry with an expiry
 * time and starts a timer, which removes expired entries and reschedules itself while any channel
 * still has one. List changes go through one helper, which skips the state update if nothing
 * changed.
 */
import { asRecord } from '../../../../shared/fields.ts';
import type { ChatConnection } from './chatConnection.ts';
import type { ChatContext, TypingEntry } from './chatState.ts';
import { clipField } from './chatProtocol.ts';

/**
 * Longer than REPORT_EVERY_MS, so an entry stays visible while reports keep arriving at that rate.
 */
const TYPING_SHOWN_MS = 6_000;
const EXPIRY_CHECK_EVERY_MS = 1_000;
const REPORT_EVERY_MS = 3_000;

/**
 * Keeps track of which users are typing, and reports to the server when the streamer types.
 * `getTypingChannel` returns the channel whose users should see this, or null if nobody should.
 */
export function createChatTyping(
  { state, clock, isMe, isBlocked }: ChatContext,
  connection: Pick<ChatConnection, 'emitQuiet'>,
  getTypingChannel: () => string | null,
) {
  // -Infinity lets the first key press through, whatever the clock shows.
  let lastReportedAt = -Infinity;
  let cancelExpiryCheck: (() => void) | null = null;

  const changeTypingUsers = (
    channel: string,
    change: (entries: readonly TypingEntry[]) => readonly TypingEntry[],
  ) => {
    const { typing } = state.get();
    const previousEntries = typing[channel] ?? [];
    const entries = change(previousEntries);
    // A `change` callback returns the same array to signal that nothing changed.
    if (entries === previousEntries) return;
    // A channel without entries loses its key, because the expiry check stops once no keys are
    // left.
    const otherChannels = Object.entries(typing).filter(([id]) => id !== channel);
    state.change({
      typing: Object.fromEntries(entries.length > 0 ? [...otherChannels, [channel, entries]] : otherChannels),
    });
  };
  const scheduleExpiryCheck = () => {
    cancelExpiryCheck ??= clock.after(EXPIRY_CHECK_EVERY_MS, () => {
      // Cleared first, otherwise `??=` would block the rescheduling below.
      cancelExpiryCheck = null;
      for (const channel of Object.keys(state.get().typing)) {
        changeTypingUsers(channel, (entries) => {
          const remaining = entries.filter(({ until }) => until > clock.now());
          // `filter` always creates a new array, so the old one is returned if nothing expired.
          return remaining.length === entries.length ? entries : remaining;
        });
      }
      if (Object.keys(state.get().typing).length > 0) scheduleExpiryCheck();
    });
  };

  return {
    pageApi: {
      /** Called for each key that the streamer presses. */
      noteTyping() {
        const channel = getTypingChannel();
        if (channel === null || clock.now() - lastReportedAt < REPORT_EVERY_MS) return;
        // Key presses at 0, 1 and 3 seconds send reports at 0 and 3.
        lastReportedAt = clock.now();
        connection.emitQuiet('chat:typing', { channel });
      },
    },
    /** Called when the streamer has sent a message. The next key press is then reported at once. */
    resetSendInterval: () => void (lastReportedAt = -Infinity),
    removeTypingUser: (channel: string, userId: string) =>
      changeTypingUsers(channel, (entries) =>
        entries.some((entry) => entry.userId === userId)
          ? entries.filter((entry) => entry.userId !== userId)
          : entries,
      ),
    stop() {
      cancelExpiryCheck?.();
      cancelExpiryCheck = null;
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
        const entry = { userId, name, until: clock.now() + TYPING_SHOWN_MS };
        // A renewed user moves to the end, so an eleventh user pushes out the one renewed longest
        // ago.
        changeTypingUsers(channel, (entries) =>
          [...entries.filter((other) => other.userId !== userId), entry].slice(-10),
        );
        scheduleExpiryCheck();
      },
    },
  };
}
export type ChatTyping = ReturnType<typeof createChatTyping>;

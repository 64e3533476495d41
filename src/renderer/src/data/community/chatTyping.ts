import { fieldsOf } from '../../../../shared/fields.ts';
import type { ChatConnection } from './chatConnection.ts';
import type { ChatCore, TypingEntry } from './chatState.ts';
import { clipField } from './chatProtocol.ts';

const TYPING_MS = 6_000;
const SWEEP_MS = 1_000;
const ANNOUNCE_MS = 3_000;

/** Who is typing. `typingIn`: the channel that hears it of the streamer; null for none. */
export function createChatTyping(
  { state, clock, isMe, isBlocked }: ChatCore,
  line: Pick<ChatConnection, 'emitQuiet'>,
  typingIn: () => string | null,
) {
  let announcedAt = -Infinity;
  let stopSweep: (() => void) | null = null;

  const setTyping = (
    channel: string,
    change: (entries: readonly TypingEntry[]) => readonly TypingEntry[],
  ) => {
    const { typing } = state.get();
    const before = typing[channel] ?? [];
    const entries = change(before);
    if (entries === before) return;
    const rest = Object.entries(typing).filter(([id]) => id !== channel);
    state.change({ typing: Object.fromEntries(entries.length > 0 ? [...rest, [channel, entries]] : rest) });
  };
  const sweepLater = () => {
    stopSweep ??= clock.after(SWEEP_MS, () => {
      stopSweep = null;
      for (const channel of Object.keys(state.get().typing)) {
        setTyping(channel, (entries) => {
          const left = entries.filter(({ until }) => until > clock.now());
          return left.length === entries.length ? entries : left;
        });
      }
      if (Object.keys(state.get().typing).length > 0) sweepLater();
    });
  };

  return {
    forPages: {
      noteTyping() {
        const channel = typingIn();
        if (channel === null || clock.now() - announcedAt < ANNOUNCE_MS) return;
        announcedAt = clock.now();
        line.emitQuiet('chat:typing', { channel });
      },
    },
    /** The next letter is news again. */
    hasSent: () => void (announcedAt = -Infinity),
    drop: (channel: string, userId: string) =>
      setTyping(channel, (entries) =>
        entries.some((entry) => entry.userId === userId)
          ? entries.filter((entry) => entry.userId !== userId)
          : entries,
      ),
    stop() {
      stopSweep?.();
      stopSweep = null;
    },
    events: {
      'chat:typing'(raw: unknown) {
        const told = fieldsOf(raw);
        const [channel, userId, name] = [
          clipField(told.channel, 60),
          clipField(told.userId, 100),
          clipField(told.name, 80),
        ];
        if (channel === '' || userId === '' || name === '' || isMe(userId) || isBlocked(userId)) return;
        const entry = { userId, name, until: clock.now() + TYPING_MS };
        setTyping(channel, (entries) =>
          [...entries.filter((known) => known.userId !== userId), entry].slice(-10),
        );
        sweepLater();
      },
    },
  };
}
export type ChatTyping = ReturnType<typeof createChatTyping>;

import { fieldsOf } from '../../../src/shared/fields.ts';
import type { Ground, Subject } from '../ground.ts';
import { openNamespace } from '../realtime/namespace.ts';
import { tokenHolder } from '../realtime/tokenHolder.ts';

type Told = Record<string, unknown>;
type Cue = readonly [kind: string, vars: Record<string, number>];

const MINUTE_MS = 60_000;
/** One tip at a time: a streamer has better things to read. */
const PAUSE_MS = 40_000;
const LIKE_GOAL = 1_000;

/** Looks at a stream and whispers what would help it. Each tip comes once in a while. */
function createCoachMind(now: () => number) {
  const start = now();
  let likes = 0;
  let viewers = 0;
  let most = 0;
  let chatAt = start;
  let giftAt = start;
  let cueAt = -Infinity;
  const given = new Map<string, number>();

  const minutesSince = (at: number) => Math.floor((now() - at) / MINUTE_MS);
  const sumOf = (raw: unknown) =>
    (Array.isArray(raw) ? raw : [])
      .map(fieldsOf)
      .reduce((sum, { coins, count }) => sum + Number(coins) * Number(count), 0);

  return (signals: Told): Cue | null => {
    const coins = sumOf(signals.gifts);
    const before = viewers;
    if (typeof signals.viewers === 'number') viewers = signals.viewers;
    if (signals.chat) chatAt = now();
    if (coins > 0) giftAt = now();
    likes += Number(signals.likes) || 0;
    most = Math.max(most, viewers);
    const reached = Math.round(((likes % LIKE_GOAL) / LIKE_GOAL) * 100);
    const lost = most > 0 ? Math.round((1 - viewers / most) * 100) : 0;
    const cues: (Cue | false)[] = [
      coins >= 500 && ['big-gift', { coins }],
      lost >= 25 && ['viewers-sliding', { pct: lost }],
      before > 0 && viewers - before >= 10 && ['newcomers', { count: viewers - before }],
      reached >= 85 && ['goal-close', { pct: reached }],
      minutesSince(chatAt) >= 2 && ['chat-silent', { min: minutesSince(chatAt) }],
      minutesSince(giftAt) >= 4 && ['quiet-gifts', { min: minutesSince(giftAt) }],
      minutesSince(start) >= 40 && ['finale', {}],
    ];
    const isFresh = ([kind]: Cue) => now() - (given.get(kind) ?? -Infinity) > 5 * MINUTE_MS;
    const cue = cues.find((one) => one !== false && isFresh(one));
    if (!cue || now() - cueAt < PAUSE_MS) return null;
    cueAt = now();
    given.set(cue[0], now());
    return cue;
  };
}

/** Tips for the streamer alone. */
export function coachService({ accounts, now }: Ground) {
  const coached = new Map<string, (cue: Cue) => void>();
  let lastId = 0;
  return {
    connect: (realtime) =>
      openNamespace(
        realtime,
        '/encore',
        (socket) => tokenHolder(accounts, socket),
        (socket, { id }) => {
          const think = createCoachMind(now);
          let isWanted = true;
          const whisper = ([kind, vars]: Cue) => {
            if (isWanted) socket.emit('encore:cue', { id: `cue-${++lastId}`, kind, vars, ttlMs: 25_000 });
          };
          coached.set(id, whisper);
          socket.on('encore:signals', (raw: unknown) => {
            const cue = think(fieldsOf(raw));
            if (cue) whisper(cue);
          });
          socket.on('encore:cues', (raw: unknown) => void (isWanted = fieldsOf(raw).on !== false));
          socket.on('encore:accept', () => {});
          socket.on('disconnect', () => {
            if (coached.get(id) === whisper) coached.delete(id);
          });
        },
      ),
    control: {
      /** Answers whether the streamer's launcher is there to hear it. */
      whisper(email: string, kind: string, vars: Record<string, number> = {}): boolean {
        const tell = coached.get(accounts.idOf(email));
        tell?.([kind, vars]);
        return tell !== undefined;
      },
    },
    flags: { coach: true },
  } satisfies Subject;
}

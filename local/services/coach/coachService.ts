import { asRecord } from '../../../src/shared/fields.ts';
import type { LocalServicesContext, ServiceFeature } from '../serviceContext.ts';
import { openNamespace } from '../realtime/namespace.ts';
import { authenticateSocket } from '../realtime/authenticateSocket.ts';

type StreamSignals = Record<string, unknown>;
type Tip = readonly [kind: string, vars: Record<string, number>];

const MINUTE_MS = 60_000;
/** The shortest time between two tips, in ms. */
const MIN_TIP_GAP_MS = 40_000;
const LIKE_GOAL = 1_000;

/**
 * Returns a function that receives what has happened in the stream, and returns a tip for the streamer or
 * null. The same tip is given at most every five minutes.
 */
function createTipFinder(now: () => number) {
  const startedAt = now();
  let likes = 0;
  let viewers = 0;
  let peakViewers = 0;
  let lastChatAt = startedAt;
  let lastGiftAt = startedAt;
  let lastTipAt = -Infinity;
  const tipTimes = new Map<string, number>();

  const minutesSince = (time: number) => Math.floor((now() - time) / MINUTE_MS);
  const sumCoins = (raw: unknown) =>
    (Array.isArray(raw) ? raw : [])
      .map(asRecord)
      .reduce((sum, { coins, count }) => sum + Number(coins) * Number(count), 0);

  return (signals: StreamSignals): Tip | null => {
    const coins = sumCoins(signals.gifts);
    const previousViewers = viewers;
    if (typeof signals.viewers === 'number') viewers = signals.viewers;
    if (signals.chat) lastChatAt = now();
    if (coins > 0) lastGiftAt = now();
    likes += Number(signals.likes) || 0;
    peakViewers = Math.max(peakViewers, viewers);
    const likeGoalPercent = Math.round(((likes % LIKE_GOAL) / LIKE_GOAL) * 100);
    const lostPercent = peakViewers > 0 ? Math.round((1 - viewers / peakViewers) * 100) : 0;
    const possibleTips: (Tip | false)[] = [
      coins >= 500 && ['big-gift', { coins }],
      lostPercent >= 25 && ['viewers-sliding', { pct: lostPercent }],
      previousViewers > 0 &&
        viewers - previousViewers >= 10 && ['newcomers', { count: viewers - previousViewers }],
      likeGoalPercent >= 85 && ['goal-close', { pct: likeGoalPercent }],
      minutesSince(lastChatAt) >= 2 && ['chat-silent', { min: minutesSince(lastChatAt) }],
      minutesSince(lastGiftAt) >= 4 && ['quiet-gifts', { min: minutesSince(lastGiftAt) }],
      minutesSince(startedAt) >= 40 && ['finale', {}],
    ];
    const isDue = ([kind]: Tip) => now() - (tipTimes.get(kind) ?? -Infinity) > 5 * MINUTE_MS;
    const tip = possibleTips.find((candidate) => candidate !== false && isDue(candidate));
    if (!tip || now() - lastTipAt < MIN_TIP_GAP_MS) return null;
    lastTipAt = now();
    tipTimes.set(tip[0], now());
    return tip;
  };
}

/** The simulated coach: it gives the streamer tips while live. */
export function createCoachService({ accounts, now }: LocalServicesContext) {
  const sendTipByAccount = new Map<string, (tip: Tip) => void>();
  let lastId = 0;
  return {
    openNamespaces: (realtime) =>
      openNamespace(
        realtime,
        '/encore',
        (socket) => authenticateSocket(accounts, socket),
        (socket, { id }) => {
          const findTip = createTipFinder(now);
          let areTipsOn = true;
          const sendTip = ([kind, vars]: Tip) => {
            if (areTipsOn) socket.emit('encore:cue', { id: `cue-${++lastId}`, kind, vars, ttlMs: 25_000 });
          };
          sendTipByAccount.set(id, sendTip);
          socket.on('encore:signals', (raw: unknown) => {
            const tip = findTip(asRecord(raw));
            if (tip) sendTip(tip);
          });
          socket.on('encore:cues', (raw: unknown) => void (areTipsOn = asRecord(raw).on !== false));
          socket.on('encore:accept', () => {});
          socket.on('disconnect', () => {
            if (sendTipByAccount.get(id) === sendTip) sendTipByAccount.delete(id);
          });
        },
      ),
    testControls: {
      /** Sends a tip. Returns whether the streamer's launcher is connected. */
      sendCoachTip(email: string, kind: string, vars: Record<string, number> = {}): boolean {
        const sendTip = sendTipByAccount.get(accounts.getAccountId(email));
        sendTip?.([kind, vars]);
        return sendTip !== undefined;
      },
    },
    launcherFlags: { coach: true },
  } satisfies ServiceFeature;
}

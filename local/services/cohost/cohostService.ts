import { asRecord } from '../../../src/shared/fields.ts';
import type { LocalServicesContext, ServiceFeature } from '../serviceContext.ts';
import { toText } from '../http/toText.ts';
import { openNamespace } from '../realtime/namespace.ts';
import { authenticateSocket } from '../realtime/authenticateSocket.ts';
import {
  createIdleLine,
  getRefusalReason,
  REHEARSAL_EVENTS,
  type CohostLine,
  createReplyLine,
} from './cohostLines.ts';
import { createSpeechSynthesizer, type SynthesizeSpeech } from './speechSynthesizer.ts';

type EventFields = Record<string, unknown>;

const TEST_LIMIT = { most: 24, windowMs: 600_000 };
/**
 * When a line has been played, the launcher reports it, and the next line may follow. If this report doesn't
 * come within this time after the line's end, the next line follows without it.
 */
const LINE_TIMEOUT_MS = 3_000;
const IDLE_MS_BY_CHATTINESS = [90_000, 45_000, 25_000] as const;
/** How many events wait while the co-host speaks. The least important ones are dropped. */
const MAX_WAITING_EVENTS = 3;
const getPriority = ({ kind, coins, count }: EventFields) =>
  kind === 'gift' ? 10 + Number(coins) * Number(count) : kind === 'chat' ? 1 : 5;

/** How long a streak must pause until the co-host thanks for it. */
const STREAK_PAUSE_MS = 1_200;
const isSameGift = (first: EventFields, second: EventFields) =>
  first.kind === 'gift' &&
  second.kind === 'gift' &&
  asRecord(first.user).id === asRecord(second.user).id &&
  asRecord(first.gift).name === asRecord(second.gift).name;

const SETTING_BY_EVENT: Readonly<Record<string, string>> = {
  gift: 'readGifts',
  chat: 'replyToChat',
  follow: 'follows',
  like: 'likes',
  moment: 'gameMoments',
};

/** The simulated co-host service: it receives live events and replies with spoken lines. */
export function createCohostService({ accounts, now }: LocalServicesContext) {
  const speechSynthesizer = createSpeechSynthesizer();
  return {
    openNamespaces: (realtime) =>
      openNamespace(
        realtime,
        '/host',
        (socket) => authenticateSocket(accounts, socket),
        (socket) => {
          const cohost = createCohost({
            sendEvent: (event, payload) => void socket.emit(event, payload),
            synthesizeSpeech: speechSynthesizer.speak,
            now,
          });
          for (const [event, handleEvent] of Object.entries(cohost.eventHandlers)) {
            socket.on(event, (payload: unknown, acknowledge: unknown) => {
              const reply = handleEvent(asRecord(payload));
              if (typeof acknowledge === 'function') acknowledge(reply);
            });
          }
          socket.on('disconnect', cohost.close);
        },
      ),
    launcherFlags: { aiHost: true },
    close: speechSynthesizer.close,
  } satisfies ServiceFeature;
}

interface CohostDeps {
  sendEvent(event: string, payload: object): void;
  synthesizeSpeech: SynthesizeSpeech;
  now(): number;
}

function createCohost({ sendEvent, synthesizeSpeech, now }: CohostDeps) {
  let settings: EventFields = {};
  let gameTitle = 'this game';
  let lineId = 0;
  /** The id of the co-host's line that is being spoken on the stream. Null if there is none. */
  let playingLineId: string | null = null;
  let waitingEvents: EventFields[] = [];
  let idleLineCount = 0;
  let testTimes: number[] = [];
  const timers = new Set<NodeJS.Timeout>();
  const schedule = (ms: number, callback: () => void) => {
    const timer = setTimeout(() => {
      timers.delete(timer);
      callback();
    }, ms);
    timers.add(timer);
    return timer;
  };

  const isOn = () => settings.on === true && settings.platform === 'tiktok';
  const sendState = () =>
    sendEvent('host:state', { on: isOn(), ...(settings.platform !== 'tiktok' && { reason: 'not-live' }) });
  const createVoicedLine = async ({ text, emote, gesture }: CohostLine, id: string, extraFields: object) => {
    const isVoiced = settings.voice !== false;
    const speech = isVoiced ? await synthesizeSpeech(toText(settings.character) || 'puddle', text) : null;
    return { id, text, emote, gesture, durMs: 900 + text.length * 55, ...speech, ...extraFields };
  };

  const speakLine = async (line: CohostLine, about: object = { kind: 'idle' }) => {
    const id = `line-${++lineId}`;
    playingLineId = id;
    const voicedLine = await createVoicedLine(line, id, { about });
    sendEvent('host:line', voicedLine);
    schedule(voicedLine.durMs + LINE_TIMEOUT_MS, () => finishLine(id));
  };
  const finishLine = (id: string) => {
    if (playingLineId !== id) return;
    playingLineId = null;
    schedule(400, replyToNextEvent);
  };
  const replyToNextEvent = () => {
    if (playingLineId !== null || !isOn()) return;
    const [event] = waitingEvents
      .filter(({ readyAt }) => Number(readyAt) <= now())
      .toSorted((a, b) => getPriority(b) - getPriority(a));
    if (!event) return;
    waitingEvents = waitingEvents.filter((waitingEvent) => waitingEvent !== event);
    void speakLine(createReplyLine(event), { kind: event.kind, user: event.user });
  };

  let quietMs = 0;
  const idleTimer = setInterval(() => {
    quietMs += 1_000;
    const idleAfterMs = IDLE_MS_BY_CHATTINESS[Number(settings.chattiness) - 1] ?? IDLE_MS_BY_CHATTINESS[1];
    if (!isOn() || playingLineId !== null || settings.idleTalk === false || quietMs < idleAfterMs) return;
    quietMs = 0;
    void speakLine(createIdleLine(gameTitle, idleLineCount++));
  }, 1_000);

  const finishTest = async (id: string, event: EventFields) => {
    const reason = getRefusalReason(event);
    if (reason) {
      pendingTests.delete(id);
      return sendEvent('host:testResult', { id, ok: false, reason });
    }
    const line = await createVoicedLine(createReplyLine(event), id, {
      test: true,
      about: { kind: event.kind, user: event.user },
    });
    if (!pendingTests.delete(id)) return;
    sendEvent('host:line', line);
    sendEvent('host:testResult', { id, ok: true, text: line.text });
  };
  /** The ids of the tests without a result so far. */
  const pendingTests = new Set<string>();
  const scheduleTest = (event: EventFields, ms = 0) => {
    const id = `test-${++lineId}`;
    pendingTests.add(id);
    schedule(ms, () => {
      if (pendingTests.has(id)) void finishTest(id, event);
    });
    return id;
  };
  const tryToReserveTests = (count: number) => {
    testTimes = testTimes.filter((at) => now() - at < TEST_LIMIT.windowMs);
    if (testTimes.length + count > TEST_LIMIT.most) return false;
    testTimes.push(...Array.from({ length: count }, now));
    return true;
  };

  return {
    close() {
      clearInterval(idleTimer);
      for (const timer of timers) clearTimeout(timer);
    },
    eventHandlers: {
      'host:config'(newSettings: EventFields) {
        settings = newSettings;
        sendState();
      },
      'host:game': ({ title }: EventFields) => void (gameTitle = toText(title) || gameTitle),
      'host:event'(event: EventFields) {
        quietMs = 0;
        const settingName = SETTING_BY_EVENT[toText(event.kind)];
        const isWanted = settingName === undefined || settings[settingName] !== false;
        const isIgnored = event.self === true && settings.ignoreStreamer === true;
        if (!isWanted || isIgnored || getRefusalReason(event)) return;
        const sameStreak = waitingEvents.find((waitingEvent) => isSameGift(waitingEvent, event));
        const count = sameStreak ? Number(sameStreak.count) + Number(event.count) : event.count;
        const pauseMs = event.kind === 'gift' ? STREAK_PAUSE_MS : 0;
        const newEvent = { ...event, count, readyAt: now() + pauseMs };
        waitingEvents = [...waitingEvents.filter((waitingEvent) => waitingEvent !== sameStreak), newEvent];
        waitingEvents = waitingEvents
          .toSorted((a, b) => getPriority(b) - getPriority(a))
          .slice(0, MAX_WAITING_EVENTS);
        schedule(pauseMs + 10, replyToNextEvent);
      },
      'host:viewers': () => {},
      'host:done': ({ id }: EventFields) => finishLine(toText(id)),
      'host:test'(event: EventFields): object {
        if (!tryToReserveTests(1)) return { ok: false, reason: 'test-limit' };
        return { ok: true, id: scheduleTest(event) };
      },
      'host:rehearse'(): object {
        if (!tryToReserveTests(REHEARSAL_EVENTS.length)) return { ok: false, reason: 'test-limit' };
        const script = REHEARSAL_EVENTS.map(({ atSecond, event }) => {
          const { user, gift, ...otherFields } = event;
          const name = toText(asRecord(user).name);
          const giftName = toText(asRecord(gift).name);
          return {
            ...otherFields,
            id: scheduleTest(event, atSecond * 1_000),
            ...(name && { name }),
            ...(giftName && { gift: giftName }),
          };
        });
        return { ok: true, script };
      },
      'host:testCancel'(): object {
        for (const id of pendingTests) sendEvent('host:testResult', { id, ok: false, reason: 'cancelled' });
        pendingTests.clear();
        return { ok: true };
      },
    },
  };
}

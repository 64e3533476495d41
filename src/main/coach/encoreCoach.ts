import { fieldsOf, textOf } from '../../shared/fields.ts';
import type { EncoreCue } from '../../shared/records/coach.ts';
import type { GiftEvent } from '../../shared/records/live.ts';
import { every } from '../clock.ts';
import { openServiceLine, type ServiceLine, type ServiceLineParts } from '../realtime/serviceLine.ts';
import { createStreakDelta } from '../realtime/streakDelta.ts';

export const ENCORE_RETRY_DELAYS_MS = [5_000, 15_000, 30_000, 60_000, 120_000, 300_000] as const;

const FLUSH_MS = 5_000;
const QUIET_MS = 15_000;
const MOST_LIKES = 1_000_000_000;
const MOST_ENTRIES = 100;
const CUE_MS = { least: 5_000, most: 60_000, usual: 25_000 };

export interface EncoreCoachDeps extends Omit<ServiceLineParts, 'path' | 'retryDelaysMs'> {
  getGameId(): string | null;
  onCue(cue: EncoreCue): void;
}

/** What happened since the last word to the service. */
interface News {
  likes: number;
  follows: number;
  chat: { u: string; t: string }[];
  gifts: { u: string; coins: number; count: number }[];
}

export interface EncoreCoach {
  /** Nothing happens while it runs, or while nobody is signed in. */
  start(): void;
  stop(): void;
  gift(gift: GiftEvent): void;
  like(count: number): void;
  follow(): void;
  chat(handle: string, message: string): void;
  viewers(count: number): void;
  answerCue(id: unknown, accepted: boolean): void;
  /** The streamer's wish, which outlives a stream. */
  setCues(on: boolean): void;
}

const nothingNew = (): News => ({ likes: 0, follows: 0, chat: [], gifts: [] });
const newest = <Entry>(entries: Entry[], entry: Entry) => [...entries, entry].slice(-MOST_ENTRIES);
const cutTo = (text: string, length: number) => Array.from(text).slice(0, length).join('');

/** A tip as the service gives it; null for anything else. */
export function readCue(raw: unknown): EncoreCue | null {
  const { id: rawId, kind: rawKind, vars, ttlMs } = fieldsOf(raw);
  const [id, kind] = [textOf(rawId), textOf(rawKind)];
  if (id === null || kind === null) return null;
  const numbers = Object.entries(fieldsOf(vars)).filter(([, value]) => Number.isFinite(value));
  const ms = Number(ttlMs) || CUE_MS.usual;
  return {
    id: id.slice(0, 64),
    kind: kind.slice(0, 32),
    vars: Object.fromEntries(numbers.map(([name, value]) => [name.slice(0, 20), value as number])),
    ttlMs: Math.min(CUE_MS.most, Math.max(CUE_MS.least, ms)),
  };
}

/** Tells the coaching service how the stream goes, and hands on the tips that come back. */
export function createEncoreCoach({ getGameId, onCue, ...deps }: EncoreCoachDeps): EncoreCoach {
  const { clock, getToken, log } = deps;
  const streaks = createStreakDelta(clock.now);
  let line: ServiceLine | null = null;
  let stopFlushing = () => {};
  let toldAt = 0;
  let cues: boolean | null = null;
  let viewers: number | null = null;
  let news = nothingNew();

  const flush = () => {
    const { likes, follows, chat, gifts } = news;
    const hasNews = likes > 0 || follows > 0 || chat.length > 0 || gifts.length > 0;
    if (!hasNews && clock.now() - toldAt < QUIET_MS) return;
    // What happened while the line was down is old by the time it is back.
    news = nothingNew();
    if (!line?.isConnected) return;
    toldAt = clock.now();
    const gameId = getGameId();
    line.send('encore:signals', {
      platform: 'tiktok',
      ...(gameId !== null && { gameId }),
      ...(viewers !== null && { viewers }),
      ...(likes > 0 && { likes }),
      ...(follows > 0 && { follows }),
      ...(chat.length > 0 && { chat }),
      ...(gifts.length > 0 && { gifts }),
    });
  };

  return {
    start() {
      if (line) return;
      if (!getToken()) return log('no session token — not started');
      line = openServiceLine(
        { ...deps, path: '/encore', retryDelaysMs: ENCORE_RETRY_DELAYS_MS },
        {
          connected() {
            toldAt = 0;
            if (cues !== null) line?.send('encore:cues', { on: cues });
          },
          changed() {},
          messages: {
            'encore:cue'(raw) {
              const cue = readCue(raw);
              if (cue) onCue(cue);
            },
          },
        },
      );
      stopFlushing = every(FLUSH_MS, flush, clock);
    },
    stop() {
      stopFlushing();
      line?.close();
      line = null;
      viewers = null;
      news = nothingNew();
      streaks.forget();
    },
    gift(gift) {
      if (!line) return;
      const count = streaks.streakDelta(gift);
      if (count < 1) return;
      const coins = Math.max(0, Math.trunc(Number(gift.coins)) || 0);
      news = { ...news, gifts: newest(news.gifts, { u: gift.sender.slice(0, 64), coins, count }) };
    },
    like(raw) {
      const count = Math.trunc(raw);
      if (line && count >= 1) news = { ...news, likes: Math.min(MOST_LIKES, news.likes + count) };
    },
    follow() {
      if (line) news = { ...news, follows: Math.min(MOST_ENTRIES, news.follows + 1) };
    },
    chat(handle, message) {
      const text = cutTo(message.trim(), 300);
      if (line && text !== '')
        news = { ...news, chat: newest(news.chat, { u: handle.slice(0, 64), t: text }) };
    },
    viewers(count) {
      if (line && Number.isFinite(count) && count >= 0) viewers = Math.trunc(count);
    },
    answerCue(id, accepted) {
      if (typeof id === 'string' && id !== '' && id.length <= 64)
        line?.send('encore:accept', { id, accepted });
    },
    setCues(on) {
      cues = on;
      line?.send('encore:cues', { on });
    },
  };
}

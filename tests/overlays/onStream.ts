import { createWidgetFireGate } from '../../src/main/gifts/widgetFireGate.ts';
import type { WidgetFireReply, WidgetFireRequest } from '../../src/shared/records/actions.ts';
import type { GiftEvent } from '../../src/shared/records/live.ts';
import type { Overlays, WidgetOptions, WidgetPage } from './openOverlays.ts';

/** The launcher answers after this time at the latest, ms */
const ANSWER_MS = 400;

export interface OnStream {
  /** One widget as each surface shows it: the capture window, a browser source … */
  surfaces: WidgetPage[];
  /** Every surface hears the same, as on a stream */
  say: WidgetPage['say'];
  /** Gifts one after another, so many ms apart */
  give(gifts: readonly GiftEvent[], gapMs?: number): Promise<void>;
  pass(ms: number): Promise<void>;
  /** The actions that the game has run: an outcome that several surfaces fired is one */
  ran: WidgetFireRequest[];
  /** The line to a surface is down: what either side says is lost, and what the launcher has told comes when it is mended */
  cut(surface: WidgetPage): void;
  mend(surface: WidgetPage): Promise<void>;
  /** What went wrong on any surface */
  errors(): string[];
}

/**
 * Opens one widget on several surfaces at once, with the launcher's own gate behind them: two surfaces, one prize. `openLate` adds one that has missed everything so far.
 */
export const openOnStream = async (
  overlays: Overlays,
  kind: string,
  {
    count = 2,
    game = 'ollies-stack',
    answerMs = ANSWER_MS,
    ...options
  }: WidgetOptions & {
    count?: number;
    /** The running one */
    game?: string | null;
    answerMs?: number;
  } = {},
): Promise<OnStream & { openLate(): Promise<WidgetPage> }> => {
  const open = () => overlays.open(kind, options);
  const surfaces = await Promise.all(Array.from({ length: count }, open));
  const heard = new Map<WidgetPage, number>();
  const ran: WidgetFireRequest[] = [];
  const missed = new Map<WidgetPage, (readonly [method: string, payload: unknown])[]>();
  let now = 0;
  const gate = createWidgetFireGate(
    () => game,
    (_, actionId) => actionId,
    { now: () => now },
  );

  /** The launcher's part after so many ms: it runs what is new, and answers everybody. */
  const answerAfter = async (ms: number): Promise<void> => {
    const asked = await Promise.all(
      surfaces.map(async (surface) => {
        const before = heard.get(surface) ?? 0;
        const fresh = await surface.sent(before, ms);
        heard.set(surface, before + fresh.length);
        if (missed.has(surface)) return [];
        return fresh.flatMap(([method, fire]) => (method === 'wheelFire' ? [fire as WidgetFireRequest] : []));
      }),
    );
    now += ms;
    for (const fire of asked.flat()) {
      const { ok, reason, reply } = gate(fire);
      if (ok) ran.push(fire);
      if (reason === 'not-now') {
        if (reply) await say('onWidgetFired', reply);
        continue;
      }
      // A repeat is one of something that has fired.
      const answer = reason === 'duplicate' ? ({ ok: true, reason: '' } as const) : { ok, reason };
      await say('onWidgetFired', { key: fire.key ?? '', ...answer });
    }
  };

  const say: WidgetPage['say'] = async (method, payload) => {
    // The launcher writes the time into each gift.
    const told = method === 'onTiktokGift' ? { ...(payload as object), at: now } : payload;
    await Promise.all(
      surfaces.map(async (surface) => {
        const waits = missed.get(surface);
        if (waits) waits.push([method, told]);
        else await surface.say(method, told as typeof payload);
      }),
    );
  };

  const pass = async (ms: number): Promise<void> => {
    for (let left = ms; left > 0; left -= answerMs) await answerAfter(Math.min(left, answerMs));
  };

  return {
    surfaces,
    say,
    pass,
    ran,
    async give(gifts, gapMs = 100) {
      for (const gift of gifts) {
        await say('onTiktokGift', gift);
        await pass(gapMs);
      }
    },
    cut: (surface) => void missed.set(surface, []),
    async mend(surface) {
      const all = missed.get(surface) ?? [];
      missed.delete(surface);
      // What the game has run comes first.
      const isRun = ([method]: (typeof all)[number]) => method === 'onWidgetFired';
      for (const [method, payload] of [...all.filter(isRun), ...all.filter((one) => !isRun(one))])
        await surface.say(method as 'onWidgetFired', payload as WidgetFireReply);
    },
    errors: () => surfaces.flatMap(({ errors }) => errors),
    async openLate() {
      const surface = await open();
      surfaces.push(surface);
      return surface;
    },
  };
};

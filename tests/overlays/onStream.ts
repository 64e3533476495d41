import type { WidgetFireRequest } from '../../src/shared/records/actions.ts';
import type { GiftEvent } from '../../src/shared/records/live.ts';
import type { Overlays, WidgetOptions, WidgetPage } from './openOverlays.ts';

/** How long the launcher remembers a key, ms */
const KEY_MS = 60_000;
/** The launcher's answer takes no longer than this, ms */
const ANSWER_MS = 200;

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
  /** What went wrong on any surface */
  errors(): string[];
}

/**
 * Opens one widget on several surfaces at once, over a launcher that lets each outcome through once and tells every
 * surface: two surfaces, one prize. `openLate` adds one that has missed everything so far.
 */
export const openOnStream = async (
  overlays: Overlays,
  kind: string,
  { count = 2, ...options }: WidgetOptions & { count?: number } = {},
): Promise<OnStream & { openLate(): Promise<WidgetPage> }> => {
  const open = () => overlays.open(kind, options);
  const surfaces = await Promise.all(Array.from({ length: count }, open));
  const heard = new Map<WidgetPage, number>();
  const ran: WidgetFireRequest[] = [];
  /** By key, and by widget and action */
  const firedAt = new Map<string, number>();

  const isRepeat = ({ key = '', gameId, actionId, cool = 0 }: WidgetFireRequest, now: number): boolean => {
    const since = (what: string) => now - (firedAt.get(what) ?? -Infinity);
    const group = `${key.split(':').slice(0, 2).join(':')}|${gameId}|${actionId}`;
    if (since(key) < KEY_MS || since(group) < cool) return true;
    firedAt.set(key, now);
    firedAt.set(group, now);
    return false;
  };

  /** The launcher's part: it runs what is new, and answers everybody. */
  const answer = async (): Promise<void> => {
    for (const surface of surfaces) {
      const fires = await surface.fires();
      const fresh = fires.slice(heard.get(surface) ?? 0);
      heard.set(surface, fires.length);
      const now = await surface.page.evaluate(() => Date.now());
      for (const fire of fresh) {
        if (!isRepeat(fire, now)) ran.push(fire);
        await say('onWidgetFired', { key: fire.key ?? '', ok: true, reason: '' });
      }
    }
  };

  const say: WidgetPage['say'] = async (method, payload) => {
    await Promise.all(surfaces.map((surface) => surface.say(method, payload)));
  };

  const pass = async (ms: number): Promise<void> => {
    for (let left = ms; left > 0; left -= ANSWER_MS) {
      await Promise.all(surfaces.map((surface) => surface.pass(Math.min(left, ANSWER_MS))));
      await answer();
    }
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
    errors: () => surfaces.flatMap(({ errors }) => errors),
    async openLate() {
      const surface = await open();
      surfaces.push(surface);
      return surface;
    },
  };
};

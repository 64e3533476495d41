import { existsSync, readdirSync } from 'node:fs';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { createWidgetFireGate } from '../../src/main/gifts/widgetFireGate.ts';
import { getInstanceId } from '../../src/overlays/kit/page/identity.ts';
import type { WidgetFireRequest } from '../../src/shared/records/actions.ts';
import type { SceneItem } from '../../src/shared/records/studio.ts';
import { widgets } from '../../src/shared/widgets/widgets.ts';
import { closeContexts, openBackgroundPage } from '../browser.ts';
import { gift, streak } from './gifts.ts';
import { openLinkServer } from './openLinkServer.ts';

const FOLDER = 'src/overlays/widgets';
const KINDS = readdirSync(FOLDER).filter(
  (kind) => !kind.startsWith('_') && existsSync(`${FOLDER}/${kind}/page.html`),
);
const AT_ONCE = 7;
const GAME = 'ollies-stack';
/** Longer than the longest vote: then nothing more is decided. */
const QUIET_MS = 12_000;
/** Whatever can be decided is decided within the test. The first of two that share a name wins. */
const QUICK = {
  secs: 10,
  gap: 4,
  hold: 1500,
  spin: 1500,
  drop: 1200,
  restart: 6000,
  wait: 3,
  goal: 150,
  hp: 130,
  start: 1,
  n: 2,
  per: 'gift',
};

const queryOf = (kind: string, more: Record<string, string | number>): string => {
  const settings = Object.entries(widgets.get(kind)?.settings ?? {});
  const actions = settings
    .filter(([, { type }]) => type === 'action')
    .map(([param]) => [param, `do-${param}`]);
  const quick = Object.entries(QUICK).filter(([param]) => settings.some(([own]) => own === param));
  const prizes = [1, 2, 3].map((i) => [`a${i}`, `prize${i}`]);
  return String(
    new URLSearchParams(
      [...prizes, ...quick, ...actions, ['wg', GAME], ...Object.entries(more)].map(([a, b]) => [
        String(a),
        String(b),
      ]),
    ),
  );
};

const TWIN = { vol: 33 };
const FIRST_VOL = 80;
/** The co-host takes other settings as they are, and no other page comes. */
const addressOf = (kind: string, vol: number) =>
  `${kind} vol=${kind === 'puddle_cam' && vol !== TWIN.vol ? FIRST_VOL : vol}`;
/** Each widget, and a twin whose settings never change */
const sceneOf = (kinds: readonly string[], vol: number): SceneItem[] =>
  kinds.flatMap((kind, i) =>
    ['changed', 'twin'].map((id, row) => ({
      id: `${kind}-${id}`,
      name: kind,
      src: `/w/${kind}.html?${queryOf(kind, id === 'twin' ? TWIN : { vol })}&t=abc`,
      x: 130 * i,
      y: 300 * row,
      width: 128,
      height: 290,
      nativeWidth: 230,
      nativeHeight: 215,
    })),
  );

const twinOf = (kind: string): string => getInstanceId(new URLSearchParams(queryOf(kind, TWIN)));

type Link = { server: Awaited<ReturnType<typeof openLinkServer>>; page: Page; lagMs: number; heard: number };
let links: Link[];
beforeAll(async () => {
  links = await Promise.all(
    [0, 300].map(async (lagMs) => {
      const server = await openLinkServer('out/renderer/overlays');
      const page = await openBackgroundPage({
        viewport: { width: 800, height: 600 },
        reducedMotion: 'reduce',
      });
      // Dozens of widgets that move would keep each other from loading.
      await page.addInitScript(() => {
        window.requestAnimationFrame = (step) => window.setTimeout(() => step(performance.now()), 200);
      });
      await page.goto(`${server.url}/overlay?t=abc`);
      return { server, page, lagMs, heard: 0 };
    }),
  );
});
afterAll(async () => {
  await closeContexts();
  for (const { server } of links) server.close();
});

/** What each widget says, once its page is the one that viewers see */
const look = ({ page }: Link) =>
  page.evaluate(() =>
    Object.fromEntries(
      [...document.querySelectorAll<HTMLIFrameElement>('.el:not(.unseen) iframe')].map(
        ({ src, contentDocument }) => [
          `${/(\w+)\.html/.exec(src)?.[1]} ${/[?&](vol=\d+)/.exec(src)?.[1]}`,
          contentDocument?.readyState === 'complete'
            ? contentDocument.body?.innerText.replaceAll(/\s+/g, ' ')
            : 'loading',
        ],
      ),
    ),
  );

const parts = Array.from({ length: Math.ceil(KINDS.length / AT_ONCE) }, (_, i) =>
  KINDS.slice(AT_ONCE * i, AT_ONCE * (i + 1)),
);

test.each(parts)(
  '%s, %s, %s: in the end a changed widget shows what its twin shows, and the game has run the same',
  async (...kinds) => {
    const say = (run: (server: Link['server']) => void) => {
      for (const { server, lagMs } of links) setTimeout(run, lagMs, server);
    };
    const tell = (channel: string, payload: object) => say((server) => server.forward(channel, payload));
    const ran: WidgetFireRequest[] = [];
    const gate = createWidgetFireGate(
      () => GAME,
      (_, actionId) => actionId,
      { now: Date.now },
    );
    const answering = setInterval(() => {
      for (const link of links) {
        const emits = link.server.emits.slice(link.heard) as { channel: string; args: [WidgetFireRequest] }[];
        link.heard += emits.length;
        for (const {
          channel,
          args: [request],
        } of emits) {
          if (channel !== 'wheel:fire') continue;
          const { ok, reason, reply } = gate(request);
          if (ok) ran.push(request);
          const answer = reason === 'duplicate' || ok ? { ok: true, reason: '' } : { ok, reason };
          if (reply || reason !== 'not-now') tell('widget:fired', reply ?? { key: request.key, ...answer });
        }
      }
    }, 100);

    const give = (...gifts: object[]) => {
      for (const event of gifts) tell('tiktok:gift', { ...event, at: Date.now() });
      tell('tiktok:like', { sender: 'lou', count: 7, totalLikeCount: 0 });
      tell('tower:win', {});
      tell('bridge:win', { side: 0, teams: [] });
    };
    const show = (vol: number) => say((server) => server.show(sceneOf(kinds, vol)));
    const isLoading = (text?: string): boolean => text === undefined || text === 'loading';
    const expectPages = (vol: number) =>
      expect
        .poll(
          async () => {
            const all = await Promise.all(links.map(look));
            return kinds.filter((kind) =>
              all.some((texts) => [TWIN.vol, vol].some((own) => isLoading(texts[addressOf(kind, own)]))),
            );
          },
          { timeout: 100_000 },
        )
        .toEqual([]);

    for (const { server } of links) await expect.poll(() => server.streams.size).toBe(1);
    show(FIRST_VOL);
    await expectPages(FIRST_VOL);
    const roses = streak(9, { groupId: '7' });
    give(gift({ sender: 'mia', coins: 50 }), ...roses.slice(0, 4));
    show(20);
    give(...roses.slice(4), gift({ sender: 'lou', coins: 30, giftId: 5269 }));
    await expectPages(20);
    give(gift({ sender: 'mia', coins: 20 }));

    /** What one of the two has come to: its words, and what the game has run for it */
    const outcomeOf = (texts: Record<string, string>, kind: string, isTwin: boolean) => ({
      says: texts[addressOf(kind, isTwin ? TWIN.vol : 20)],
      ran: ran
        .filter(
          ({ key = '' }) =>
            key.startsWith(`${kind}:`) && key.startsWith(`${kind}:${twinOf(kind)}:`) === isTwin,
        )
        .map(({ key = '', actionId }) => `${actionId} ${key.split(':').slice(2).join(':')}`)
        .toSorted(),
    });
    /** Both at once, because clocks run */
    const differences = async () => {
      const texts = await look(links[0]!);
      const pairs = kinds.map((kind) => [false, true].map((isTwin) => outcomeOf(texts, kind, isTwin)));
      return pairs.filter(([changed, twin]) => JSON.stringify(changed) !== JSON.stringify(twin));
    };
    let count = 0;
    let since = Date.now();
    const isOver = () => {
      if (ran.length !== count) since = Date.now();
      count = ran.length;
      return Date.now() - since > QUIET_MS;
    };
    await expect.poll(isOver, { timeout: 200_000, interval: 500 }).toBe(true);
    await expect.poll(differences).toEqual([]);
    clearInterval(answering);
  },
  400_000,
);

import { setTimeout as wait } from 'node:timers/promises';
import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import { seededRandom } from '../../local/room/random.ts';
import type {} from '../../local/games/page/main.ts';
import type { LinkStartReply, SceneElement } from '../../src/shared/records/studio.ts';
import { openBrowser } from '../browser.ts';
import { install, launch, openRoad, type Road } from '../road/openRoad.ts';
import { type BadLine, openBadLine } from './badLine.ts';
import { frameOf } from './frameOf.ts';

const GAME = 'ollies-stack';
const ROSE = 5655;
const SPUN = 5269;
const GOAL = 20;
const HEALTH = 25;

/** The settings of each widget, and the parts of its page that tell its total. */
const WIDGETS = {
  goal: { query: `source=gifts&goal=${GOAL}&act=party`, parts: '.round,.count' },
  boss_battle: {
    query: `dmg=gifts&hp=${HEALTH}&grow=100&respawn=2500&ka=tnt`,
    parts: '.badge b,.hp',
  },
  gift_leaderboard: { query: '', parts: '.row bdi,.score' },
  stats_panel: { query: 'show=gifts,diamonds', parts: '.number' },
  wheel: { query: `gift=${SPUN}&per=gift&spin=1500&hold=800&n=2&a1=prize&a2=prize`, parts: '' },
} as const;
const KINDS = Object.keys(WIDGETS) as (keyof typeof WIDGETS)[];

/** What the widgets of a surface show. */
const totalsOn = async (surface: Page): Promise<string[]> =>
  Promise.all(
    KINDS.map(async (kind) =>
      (await frameOf(surface, `${kind}.html`)).evaluate(
        (parts) =>
          parts &&
          [...document.querySelectorAll<HTMLElement>(parts)]
            .filter(({ hidden }) => !hidden)
            .map(({ textContent }) => textContent.replaceAll(/\s/g, ''))
            .join(' '),
        WIDGETS[kind].parts,
      ),
    ),
  );

async function showScene({ page }: Road) {
  const library = await page.evaluate(() => window.desktop?.ipc.invoke('studio:get-asset-library'));
  const layout = KINDS.map((kind, i): SceneElement => {
    const { url = '', width = 1, height = 1 } = library?.find((asset) => asset.kind === kind) ?? {};
    const size = { width, height, nativeWidth: width, nativeHeight: height };
    return {
      id: kind,
      url: `${url}?${WIDGETS[kind].query}&wg=${GAME}&sound=off`,
      x: 40,
      y: i * 300,
      ...size,
    };
  });
  for (const mode of ['window', 'link'] as const)
    await page.evaluate((scene) => window.desktop?.ipc.send('studio:update-overlay-layout', scene), {
      mode,
      canvas: { width: 1080, height: 1920, background: 'transparent' },
      layout,
    });
}

/**
 * Gifts for so many seconds, while lines are cut for up to `longestCut` seconds and other sources open late and load
 * again. Answers what is wrong in the end.
 */
export async function playBadEvening({
  seconds,
  longestCut,
  seed,
  note = () => {},
}: {
  seconds: number;
  longestCut: number;
  seed: number;
  note?: (incident: string) => void;
}): Promise<void> {
  const random = seededRandom(seed);
  const publisher = await openBadLine();
  const road = await openRoad({
    packaged: false,
    env: { ZANDERLOOP_REALTIME_URL: `http://127.0.0.1:${publisher.port}` },
  });
  const { page, world, launcher, token } = road;
  publisher.leadTo(Number(new URL(world.environment.ZANDERLOOP_REALTIME_URL ?? '').port));
  const lines: BadLine[] = [];
  try {
    await install(road, GAME);
    const opensGame = launcher.app.waitForEvent('window');
    await launch(road, GAME);
    const game = await opensGame;
    const opensCapture = launcher.app.waitForEvent('window');
    await page.evaluate((gameId) => window.desktop?.ipc.send('studio:open-overlay', { gameId }), GAME);
    const capture = await opensCapture;
    const start = (request: object) =>
      page.evaluate(
        (wanted) => window.desktop?.ipc.invoke('studio:link-start', wanted),
        request,
      ) as Promise<LinkStartReply>;
    const links = [await start({}), await start({ hosted: true, token })];
    await showScene(road);

    const browser = await openBrowser();
    const openSource = async ({ url = '' }: LinkStartReply) => {
      const line = await openBadLine();
      const source = await browser.newPage({
        viewport: { width: 270, height: 480 },
        reducedMotion: 'reduce',
      });
      await source.goto(line.over(url), { waitUntil: 'commit' });
      lines.push(line);
      return source;
    };
    const sources = await Promise.all([...links, ...links].map(openSource));
    const stayed = [capture, ...sources];
    await Promise.all(stayed.map(totalsOn));
    await page.evaluate(() => window.gameAPI?.tiktokConnect('practice'));
    await expect.poll(() => world.control.roomState().streamers).toHaveLength(1);

    const sent = { gifts: 0, spins: 0 };
    const give = (gift: number, count: number) => {
      world.control.actInRoom({ do: 'gift', gift, count, from: random.pick(['rui.pt', 'wei.wei']) });
      sent.gifts += count;
      if (gift === SPUN) sent.spins += count;
    };
    const own = [publisher, ...lines];
    const late: Page[] = [];
    const begins = Date.now();
    const isOver = () => Date.now() - begins > 1000 * seconds;
    const at = () => `${((Date.now() - begins) / 1000).toFixed(1)} s`;

    const giveAll = async () => {
      while (!isOver()) {
        give(ROSE, random.whole(1, 5));
        await wait(random.whole(300, 2000));
      }
    };
    /** Not more than the wheel can turn for. */
    const spinAll = async () => {
      while (!isOver()) {
        const spins = random.whole(1, 3);
        give(SPUN, spins);
        await wait(4000 * spins);
      }
    };
    const cutAll = async () => {
      while (!isOver()) {
        const line = random.pick(own);
        const ms = random.whole(500, 1000 * longestCut);
        note(`${at()}: line ${own.indexOf(line)} is cut for ${ms} ms`);
        line.cut();
        await wait(ms);
        line.mend();
        await wait(random.whole(500, 4000));
      }
    };
    const openLate = async () => {
      while (!isOver()) {
        await wait(random.whole(2000, 8000));
        const source = late.length < 2 ? await openSource(random.pick(links)) : random.pick(late);
        if (late.includes(source)) await source.reload({ waitUntil: 'commit' });
        else late.push(source);
        note(`${at()}: late source ${late.indexOf(source)} opens`);
      }
    };
    await Promise.all([giveAll(), spinAll(), cutAll(), openLate()]);

    const expected = {
      party: Math.floor(sent.gifts / GOAL),
      tnt: Math.floor(sent.gifts / HEALTH),
      prize: sent.spins,
    };
    const ran = () =>
      game.evaluate((ids) => {
        const fired = window.received.flatMap(({ channel, payload }) =>
          channel === 'actions:test-fire' ? [(payload as { actionId: string }).actionId] : [],
        );
        return Object.fromEntries(ids.map((id) => [id, fired.filter((one) => one === id).length]));
      }, Object.keys(expected));
    note(`${at()}: ${JSON.stringify(sent)}`);
    await expect.poll(ran, { timeout: 60_000 }).toEqual(expected);
    const [first, ...others] = [capture, ...sources];
    await expect
      .poll(
        async () => {
          const totals = await totalsOn(first);
          const all = await Promise.all(others.map(totalsOn));
          return all.every((other) => other.join() === totals.join()) ? 'alike' : [totals, ...all];
        },
        { timeout: 60_000 },
      )
      .toBe('alike');
    expect((await totalsOn(first))[3]).toBe(`${sent.gifts} ${sent.gifts}`);
    // Nothing comes late.
    await wait(3000);
    expect(await ran()).toEqual(expected);
    await Promise.all([...sources, ...late].map((source) => source.close()));
  } finally {
    for (const line of [publisher, ...lines]) line.close();
    await road.close();
  }
}

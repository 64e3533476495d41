/*
 * Puts a stream under random load, then checks that no result was lost or ran twice. Four loops
 * run side by side until the time is up: two send gifts, one breaks connections, and one opens or
 * reloads extra web sources. The sending loops count what they send in one shared tally. Once
 * every loop has finished, the expected actions and totals are worked out from that tally and
 * compared with the fired actions and with the texts on the pages.
 */
import { setTimeout as wait } from 'node:timers/promises';
import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import { createSeededRandom } from '../../local/room/random.ts';
import { findWidgetFrame } from '../findWidgetFrame.ts';
import type { StreamWithOutages, WidgetQueries } from './streamWithOutages.ts';

const ROSE = 5655;
const WHEEL_GIFT = 5269;
const GOAL = 20;
const HEALTH = 25;

/** On a busy machine, a spin of the wheel may be half a minute late. */
export const SPIN_TIMEOUT = { timeout: 120_000 };

/**
 * Each key is also the name of the widget's page without .html. GOAL and HEALTH are filled in here
 * because the number of sent gifts is later divided by the same constants.
 */
export const WIDGETS_WITH_TOTALS: WidgetQueries = {
  goal: `source=gifts&goal=${GOAL}&act=party`,
  boss_battle: `dmg=gifts&hp=${HEALTH}&grow=100&respawn=2500&ka=tnt`,
  gift_leaderboard: '',
  stats_panel: 'show=gifts,diamonds',
  wheel: `gift=${WHEEL_GIFT}&per=gift&spin=1500&hold=800&n=2&a1=prize&a2=prize&a3=dud`,
};
/** The elements that show the total, by widget. */
const TOTAL_SELECTORS = {
  goal: '.round,.count',
  boss_battle: '.badge b,.hp',
  gift_leaderboard: '.row bdi,.score',
  stats_panel: '.number',
};

/**
 * Joins the visible texts of each widget into one string. Whitespace inside a text is removed
 * first, so the spaces that are left stand between elements: two numbers read "1,234 1,234". The
 * wheel has no selector and is left out.
 */
const readTotals = async (surface: Page): Promise<Record<string, string>> =>
  Object.fromEntries(
    await Promise.all(
      Object.entries(TOTAL_SELECTORS).map(async ([kind, selector]) => {
        const texts = await (
          await findWidgetFrame(surface, `${kind}.html`)
        ).evaluate(
          (selector) =>
            [...document.querySelectorAll<HTMLElement>(selector)]
              .filter(({ hidden }) => !hidden)
              .map(({ textContent }) => textContent.replaceAll(/\s/g, '')),
          selector,
        );
        return [kind, texts.join(' ')];
      }),
    ),
  );

/**
 * Sends gifts for some seconds, while connections are interrupted for up to `maxOutageS` seconds, and other
 * web sources open late or reload. In the end, each result must have fired once, and all surfaces that stayed
 * open must show the same totals.
 */
export async function simulateRandomOutages(
  {
    launcherWithServices,
    breakableProxies,
    openWebSource,
    openCaptureWindow,
    connectToRoom,
    countFiredActions,
  }: StreamWithOutages,
  {
    durationS,
    maxOutageS,
    seed,
    logIncident = () => {},
  }: { durationS: number; maxOutageS: number; seed: number; logIncident?: (incident: string) => void },
): Promise<void> {
  // The loops below draw from this one generator in whatever order their timers end, so the same
  // seed gives the same numbers, but not necessarily the same run.
  const random = createSeededRandom(seed);
  const capture = await openCaptureWindow();
  const kinds = ['local', 'web'] as const;
  const sources = await Promise.all([...kinds, ...kinds].map(openWebSource));
  // A copy taken before the late sources open, so a proxy added to the list later is never
  // interrupted here.
  const permanentProxies = [...breakableProxies];
  for (const surface of [capture, ...sources])
    await Promise.all(
      Object.keys(WIDGETS_WITH_TOTALS).map((kind) => findWidgetFrame(surface, `${kind}.html`)),
    );
  await connectToRoom();

  const sentGifts = { gifts: 0, spins: 0 };
  const sendGift = (gift: number, count: number) => {
    launcherWithServices.services.testControls.actInRoom({
      do: 'gift',
      gift,
      count,
      from: random.pick(['rui.pt', 'wei.wei']),
    });
    // A wheel gift counts in both fields: 3 roses and 2 wheel gifts make 5 gifts and 2 spins.
    sentGifts.gifts += count;
    if (gift === WHEEL_GIFT) sentGifts.spins += count;
  };
  const startedAt = performance.now();
  const hasEnded = () => performance.now() - startedAt > 1000 * durationS;
  const logWithTime = (incident: string) =>
    logIncident(`${((performance.now() - startedAt) / 1000).toFixed(1)} s: ${incident}`);

  const sendGifts = async () => {
    while (!hasEnded()) {
      sendGift(ROSE, random.integer(1, 5));
      await wait(random.integer(300, 2000));
    }
  };
  /** Wait for each spin: the wheel queues only a few, and spins more slowly on a busy machine. */
  const sendWheelGifts = async () => {
    while (!hasEnded()) {
      sendGift(WHEEL_GIFT, random.integer(1, 3));
      await expect.poll(() => countFiredActions(['prize']), SPIN_TIMEOUT).toEqual({ prize: sentGifts.spins });
    }
  };
  const interruptConnections = async () => {
    while (!hasEnded()) {
      const proxy = random.pick(permanentProxies);
      const ms = random.integer(500, 1000 * maxOutageS);
      logWithTime(`line ${permanentProxies.indexOf(proxy)} is cut for ${ms} ms`);
      proxy.interrupt();
      await wait(ms);
      proxy.restore();
      await wait(random.integer(500, 4000));
    }
  };
  const openSourcesLate = async () => {
    const lateSources: Page[] = [];
    while (!hasEnded()) {
      await wait(random.integer(2000, 8000));
      if (lateSources.length < 2) lateSources.push(await openWebSource(random.pick(kinds)));
      else await random.pick(lateSources).reload({ waitUntil: 'commit' });
      logWithTime('a late source opens');
    }
  };
  await Promise.all([sendGifts(), sendWheelGifts(), interruptConnections(), openSourcesLate()]);
  logWithTime(JSON.stringify(sentGifts));

  // Every gift counts towards both party and tnt, and an unfinished round yields nothing: 47 gifts
  // make 2 parties and 1 tnt.
  const expected = {
    party: Math.floor(sentGifts.gifts / GOAL),
    tnt: Math.floor(sentGifts.gifts / HEALTH),
    prize: sentGifts.spins,
  };
  await expect.poll(() => countFiredActions(Object.keys(expected))).toEqual(expected);
  const compactFormat = { notation: 'compact', maximumFractionDigits: 1 } as const;
  // A total of 1,234 is written out in full, while 12,345 becomes 12.3K.
  const formattedTotal = sentGifts.gifts.toLocaleString('en', sentGifts.gifts < 10_000 ? {} : compactFormat);
  await expect
    .poll(() => readTotals(capture))
    .toMatchObject({ stats_panel: `${formattedTotal} ${formattedTotal}` });
  for (const source of sources)
    await expect
      .poll(async () => [await readTotals(source), await readTotals(capture)])
      .toSatisfy(([first, second]) => JSON.stringify(first) === JSON.stringify(second));
  // Make sure that no action fires later.
  await wait(2000);
  // The poll above stops at the first match, so this single read is what catches a surplus action.
  expect(await countFiredActions(Object.keys(expected))).toEqual(expected);
}

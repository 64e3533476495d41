/*
 * Checks that gifts keep their effect while connections fail at random. Roses, wheel gifts, cuts
 * and late sources each have a loop, and the loops run together until the given seconds have
 * passed. Whatever is sent is added to one tally, from which the due outcomes and the displayed
 * total are calculated after the last loop has ended. The capture window then serves as the
 * reference: its total is checked against the tally, and the first four sources are checked
 * against it.
 */
import { setTimeout as wait } from 'node:timers/promises';
import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import { seededRandom } from '../../local/room/random.ts';
import { frameOf } from './frameOf.ts';
import type { OnBadLines, Scene } from './openOnBadLines.ts';

const ROSE = 5655;
const SPUN = 5269;
const GOAL = 20;
const HEALTH = 25;

/** On a busy machine, a spin may be half a minute late. */
export const SPIN_PATIENCE = { timeout: 120_000 };

export const EVENING: Scene = {
  goal: `source=gifts&goal=${GOAL}&act=party`,
  boss_battle: `dmg=gifts&hp=${HEALTH}&grow=100&respawn=2500&ka=tnt`,
  gift_leaderboard: '',
  stats_panel: 'show=gifts,diamonds',
  wheel: `gift=${SPUN}&per=gift&spin=1500&hold=800&n=2&a1=prize&a2=prize&a3=dud`,
};
/** What tells the total of each. */
const PARTS = {
  goal: '.round,.count',
  boss_battle: '.badge b,.hp',
  gift_leaderboard: '.row bdi,.score',
  stats_panel: '.number',
};

/**
 * Reads a page as one string per widget, with hidden elements left out. The result keeps the order
 * of PARTS, which lets two pages be compared as JSON text.
 */
const totalsOn = async (surface: Page): Promise<Record<string, string>> =>
  Object.fromEntries(
    await Promise.all(
      Object.entries(PARTS).map(async ([kind, parts]) => {
        // The function runs in the page and can't see this module's variables, so the selector is
        // handed over as an argument.
        const texts = await (
          await frameOf(surface, `${kind}.html`)
        ).evaluate(
          (selector) =>
            [...document.querySelectorAll<HTMLElement>(selector)]
              .filter(({ hidden }) => !hidden)
              .map(({ textContent }) => textContent.replaceAll(/\s/g, '')),
          parts,
        );
        return [kind, texts.join(' ')];
      }),
    ),
  );

/**
 * Gifts for so many seconds, while lines are cut for up to `longestCut` seconds and other sources open late and load
 * again. In the end the game has run each outcome once, and every surface that has stayed shows the same.
 */
export async function playBadEvening(
  { journey, lines, openSource, openCapture, connect, ran }: OnBadLines,
  {
    seconds,
    longestCut,
    seed,
    note = () => {},
  }: { seconds: number; longestCut: number; seed: number; note?: (incident: string) => void },
): Promise<void> {
  const random = seededRandom(seed);
  const capture = await openCapture();
  const kinds = ['local', 'web'] as const;
  const sources = await Promise.all([...kinds, ...kinds].map(openSource));
  const stayed = [...lines];
  for (const surface of [capture, ...sources])
    await Promise.all(Object.keys(EVENING).map((kind) => frameOf(surface, `${kind}.html`)));
  // Connect only after every frame has been found, so that no widget misses the first gifts.
  await connect();

  const sent = { gifts: 0, spins: 0 };
  const give = (gift: number, count: number) => {
    journey.services.control.actInRoom({ do: 'gift', gift, count, from: random.pick(['rui.pt', 'wei.wei']) });
    sent.gifts += count;
    if (gift === SPUN) sent.spins += count;
  };
  const begins = performance.now();
  // The loops look at this only before each pass, so they may run past the end, the wheel's loop
  // by as long as its spins take.
  const isOver = () => performance.now() - begins > 1000 * seconds;
  const tell = (incident: string) =>
    note(`${((performance.now() - begins) / 1000).toFixed(1)} s: ${incident}`);

  const giveAll = async () => {
    while (!isOver()) {
      give(ROSE, random.whole(1, 5));
      await wait(random.whole(300, 2000));
    }
  };
  /** The wheel lets only a few wait, and turns more slowly on a busy machine. */
  const spinAll = async () => {
    while (!isOver()) {
      give(SPUN, random.whole(1, 3));
      // Only this loop raises sent.spins, so the number stays fixed while it is polled.
      await expect.poll(() => ran(['prize']), SPIN_PATIENCE).toEqual({ prize: sent.spins });
    }
  };
  const cutAll = async () => {
    while (!isOver()) {
      const line = random.pick(stayed);
      const ms = random.whole(500, 1000 * longestCut);
      tell(`line ${stayed.indexOf(line)} is cut for ${ms} ms`);
      line.cut();
      await wait(ms);
      line.mend();
      await wait(random.whole(500, 4000));
    }
  };
  const openLate = async () => {
    const late: Page[] = [];
    while (!isOver()) {
      await wait(random.whole(2000, 8000));
      // Once two late sources are open, one of them is reloaded instead. They aren't in `sources`,
      // so their totals are never compared.
      if (late.length < 2) late.push(await openSource(random.pick(kinds)));
      else await random.pick(late).reload({ waitUntil: 'commit' });
      tell('a late source opens');
    }
  };
  await Promise.all([giveAll(), spinAll(), cutAll(), openLate()]);
  tell(JSON.stringify(sent));

  // With 60 gifts, 4 of which turned the wheel, this is party 3, tnt 2 and prize 4.
  const expected = {
    party: Math.floor(sent.gifts / GOAL),
    tnt: Math.floor(sent.gifts / HEALTH),
    prize: sent.spins,
  };
  await expect.poll(() => ran(Object.keys(expected))).toEqual(expected);
  const short = { notation: 'compact', maximumFractionDigits: 1 } as const;
  const all = sent.gifts.toLocaleString('en', sent.gifts < 10_000 ? {} : short);
  await expect.poll(() => totalsOn(capture)).toMatchObject({ stats_panel: `${all} ${all}` });
  // Both pages are read again on each try, because either may still be catching up.
  for (const source of sources)
    await expect
      .poll(async () => [await totalsOn(source), await totalsOn(capture)])
      .toSatisfy(([one, other]) => JSON.stringify(one) === JSON.stringify(other));
  // Nothing comes late.
  await wait(2000);
  expect(await ran(Object.keys(expected))).toEqual(expected);
}

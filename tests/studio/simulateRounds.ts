import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { expect } from 'vitest';
import { frameOf } from './frameOf.ts';
import type { OnBadLines, Scene } from './openOnBadLines.ts';
import { openStranger } from './openStranger.ts';

/** Ten roses end a round of each, sooner or later. */
export const ROUNDS: Scene = {
  goal: 'source=gifts&goal=10&act=goal',
  boss_battle: 'dmg=gifts&hp=10&grow=100&respawn=2500&ka=boss',
  throne: 'raise=0&decay=100&ta=king',
  auction: 'secs=10&snipe=0&gap=1&ka=sale',
  tug_war: 'secs=8&restart=1500&aa=tug&ab=tug',
};
const ACTIONS = { goal: 'goal', boss_battle: 'boss', throne: 'king', auction: 'sale', tug_war: 'tug' };
const VIEWERS = [
  { from: 'rui.pt', name: 'Rui' },
  { from: 'wei.wei', name: '薇薇' },
];
/** Before the gifts, while the clocks run, and right before they run out. ms */
const CUTS = [0, 5000, 9000];
const ROUND_MS = 16_000;
const STRANGER = 'stranger';

/**
 * Two sources: in each round one of them is cut for a while, and meanwhile the streamer changes a setting of every widget.
 * All the while a stranger on the web link asks for what viewers have still to reach. For them, each round runs once.
 */
export async function playRounds(evening: OnBadLines, { rounds }: { rounds: number }): Promise<void> {
  const { journey, game, lines, openSource, connect, show } = evening;
  for (const source of [await openSource('local'), await openSource('web')])
    for (const kind of Object.keys(ROUNDS)) await frameOf(source, `${kind}.html`);
  const [, ...theirs] = lines;
  const stranger = openStranger(evening, { gameId: 'ollies-stack', actionId: 'dud', src: STRANGER }, ACTIONS);
  await connect();

  const { app } = journey.launcher;
  const log = join(await app.evaluate((electron) => electron.app.getPath('userData')), 'logs/gift-feed.log');
  /** What the game was told, in its order. The log alone says whom the launcher has heard. */
  const ranFor = async (isAsked: (src: string) => boolean) => {
    const heard = readFileSync(log, 'utf8')
      .split('\n')
      .filter((line) => line.includes('"ev":"widget-fire"') && line.includes('"ok":true'))
      .map((line) => JSON.parse(line) as { src: string });
    const ran = await game.evaluate(() =>
      window.received.flatMap(({ channel, payload }) =>
        channel === 'actions:test-fire' ? [payload as { actionId: string; sender?: string }] : [],
      ),
    );
    return ran.flatMap(({ actionId, sender = '' }, i) =>
      heard[i] && isAsked(heard[i].src) ? [`${actionId} ${sender}`] : [],
    );
  };

  const due: string[] = [];
  for (let round = 0; round < rounds; round++) {
    const { from, name } = VIEWERS[round % VIEWERS.length]!;
    const line = theirs[round % theirs.length]!;
    const cutsAfter = CUTS[round % CUTS.length]!;
    const isOver = wait(ROUND_MS);
    const give = () => journey.services.control.actInRoom({ do: 'gift', gift: 5655, count: 10, from });
    if (cutsAfter > 0) give();
    await wait(cutsAfter);
    line.cut();
    if (cutsAfter === 0) give();
    await wait(1200);
    await show(
      Object.fromEntries(Object.entries(ROUNDS).map(([kind, set]) => [kind, `${set}&vol=${round}`])),
    );
    await wait(1500);
    line.mend();
    await isOver;
    due.push('goal ', `boss ${from}`, `king ${from}`, `sale ${from}`, `tug ${name}`);
    // The log is written a little later.
    const ran = async () => (await ranFor((src) => src !== STRANGER)).toSorted();
    await expect.poll(ran).toEqual(due.toSorted());
  }
  stranger.close();
  expect((await ranFor((src) => src === STRANGER)).length).toBeGreaterThan(due.length);
}

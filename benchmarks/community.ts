import type { CDPSession, Page } from 'playwright-core';
import { createComputers, signIn } from '../tests/createComputers.ts';
import '../tests/setup.ts';
import { inBuiltPage, middleOf } from './measure/builtPage.ts';

const BACKGROUND = { count: 50_000, part: 5_000, rounds: 3 };
const LISTED = 1_000;
const A_SECOND = 20;
const LONGEST_FRAME_MS = 50;
const MOST = 1.5;
const LETTERS = 60;
const EMAIL = 'mia@example.com';

let isGood = true;
const tell = (text: string, isMet: boolean) => {
  isGood &&= isMet;
  console.log(text);
};

/** The best of several rounds: the machine does other things as well. */
const parts = await inBuiltPage('benchmarks/community', async (page) => {
  await page.waitForFunction(() => 'timeArrivals' in window);
  const best: number[] = [];
  for (let round = 0; round < BACKGROUND.rounds; round++) {
    const times = await page.evaluate(
      ({ count, part }) =>
        (window as unknown as { timeArrivals(...all: number[]): Promise<number[]> }).timeArrivals(
          count,
          part,
        ),
      BACKGROUND,
    );
    for (const [index, time] of times.entries()) best[index] = Math.min(best[index] ?? Infinity, time);
  }
  return best;
});
const [first = NaN, last = NaN] = [parts[0], parts.at(-1)];
tell(
  `community: of ${BACKGROUND.count} messages in the background the first ${BACKGROUND.part} take ${first.toFixed(0)} ms, the last ${last.toFixed(0)} ms: ${(last / first).toFixed(2)} times (target ${MOST})`,
  last <= MOST * first,
);

interface Task {
  name: string;
  /** Processor time, in microseconds: other programs don't count. */
  tdur?: number;
}
async function longestTask(session: CDPSession, run: () => Promise<unknown>): Promise<number> {
  const tasks: Task[] = [];
  session.on('Tracing.dataCollected', ({ value }) => void tasks.push(...(value as unknown as Task[])));
  await session.send('Tracing.start', {
    transferMode: 'ReportEvents',
    traceConfig: { includedCategories: ['disabled-by-default-devtools.timeline', 'toplevel'] },
  });
  await run();
  const isOver = new Promise((done) => session.once('Tracing.tracingComplete', done));
  await session.send('Tracing.end');
  await isOver;
  const lengths = tasks.filter(({ name }) => name === 'RunTask').map(({ tdur = 0 }) => tdur / 1000);
  if (lengths.length === 0) throw new Error('Nothing was traced');
  return Math.max(...lengths);
}

/** From the key to the picture that shows it, in ms. */
async function typeInto(page: Page, selector: string): Promise<number[]> {
  await page.locator(selector).focus();
  await page.evaluate(() => {
    const times: number[] = [];
    Object.assign(window, { times });
    document.onkeydown = () => {
      const began = performance.now();
      requestAnimationFrame(() => {
        const { port1, port2 } = new MessageChannel();
        port1.onmessage = () => times.push(performance.now() - began);
        port2.postMessage(null);
      });
    };
  });
  for (let letter = 0; letter < LETTERS; letter++) await page.keyboard.press('a', { delay: 15 });
  return page.evaluate(() => (window as unknown as { times: number[] }).times);
}

const computers = await createComputers();
try {
  const { control } = computers.services;
  await computers.signUp(EMAIL);
  const { page } = await computers.openLauncher('pc').then(async (launcher) => {
    await signIn(launcher, EMAIL);
    return launcher;
  });
  await page
    .getByRole('navigation')
    .first()
    .getByRole('button', { name: /^Community/ })
    .click();
  await page.getByRole('textbox', { name: 'Chat name' }).fill('mia.plays');
  await page.getByRole('button', { name: 'Save', exact: true }).click();
  await page.getByRole('textbox', { name: 'Message #General' }).waitFor();

  const members = ['mira_plays', 'benny.live', 'sofia.streams', 'aylin.k', 'kofi.plays'];
  let said = 0;
  const say = () => {
    const body = `Message ${said}: somebody sent a Lion, and @mira_plays read out every name`;
    control.sayInCommunity(members[said % members.length] ?? '', 'general', body);
    said += 1;
  };
  for (let message = 0; message < LISTED; message++) {
    say();
    if (message % 50 === 0) await new Promise((done) => setTimeout(done, 20));
  }
  await page.getByText(`Message ${said - 1}:`).waitFor();
  const chatter = setInterval(say, 1000 / A_SECOND);
  const session = await page.context().newCDPSession(page);
  const frame = await longestTask(session, () => new Promise((done) => setTimeout(done, 5_000)));
  tell(
    `community: ${A_SECOND} messages a second in a channel of ${await page.getByRole('article').count()}: the longest frame takes ${frame.toFixed(1)} ms (target ${LONGEST_FRAME_MS})`,
    frame <= LONGEST_FRAME_MS,
  );

  await page.evaluate(() => {
    const bare = document.createElement('textarea');
    bare.id = 'bare';
    bare.style.cssText = 'position:fixed;top:0;left:0;width:300px;height:30px;z-index:99';
    document.body.append(bare);
  });
  const [ours, bare]: [number[], number[]] = [[], []];
  for (let round = 0; round < 3; round++) {
    ours.push(...(await typeInto(page, 'textarea:not(#bare)')));
    bare.push(...(await typeInto(page, '#bare')));
  }
  clearInterval(chatter);
  const [own, plain] = [middleOf(ours), middleOf(bare)];
  tell(
    `community: a typed letter shows after ${own.toFixed(1)} ms, in a bare field after ${plain.toFixed(1)} ms: ${(own / plain).toFixed(2)} times (target ${MOST})`,
    own <= MOST * plain,
  );
} finally {
  await computers.close();
}
if (!isGood) process.exitCode = 1;

// Measures the chat of the community: receiving many messages in the background, showing a busy channel, and
// typing in it.
import type { CDPSession, Page } from 'playwright-core';
import { startServicesForTestComputers, signIn } from '../tests/startServicesForTestComputers.ts';
import '../tests/setup.ts';
import { measureInBuiltPage, getMedian } from './measure/measureInBuiltPage.ts';
import { reportResult } from './measure/reportResult.ts';

const BACKGROUND = { count: 50_000, part: 5_000, rounds: 3 };
const SHOWN_MESSAGES = 1_000;
const MESSAGES_PER_SECOND = 20;
const MAX_RATIO = 1.5;
const LETTERS = 60;
const EMAIL = 'mia@example.com';

/** The best time of several rounds for each part: other programs can only make it slower. */
const parts = await measureInBuiltPage('benchmarks/community', async (page) => {
  await page.waitForFunction(() => 'measureMessages' in window);
  const best: number[] = [];
  for (let round = 0; round < BACKGROUND.rounds; round++) {
    const times = await page.evaluate(
      ({ count, part }) =>
        (window as unknown as { measureMessages(...all: number[]): Promise<number[]> }).measureMessages(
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
reportResult(
  `community: of ${BACKGROUND.count} messages in the background, the last ${BACKGROUND.part} take`,
  { value: last, limit: MAX_RATIO * first, baseline: { [`the first ${BACKGROUND.part}`]: first } },
);

interface Task {
  name: string;
  /** Processor time of the task, in µs. Other programs don't count. */
  tdur?: number;
}
async function measureLongestTask(session: CDPSession, run: () => Promise<unknown>): Promise<number> {
  const tasks: Task[] = [];
  session.on('Tracing.dataCollected', ({ value }) => void tasks.push(...(value as unknown as Task[])));
  await session.send('Tracing.start', {
    transferMode: 'ReportEvents',
    traceConfig: { includedCategories: ['disabled-by-default-devtools.timeline', 'toplevel'] },
  });
  await run();
  const traceCompleted = new Promise((done) => session.once('Tracing.tracingComplete', done));
  await session.send('Tracing.end');
  await traceCompleted;
  const lengths = tasks.filter(({ name }) => name === 'RunTask').map(({ tdur = 0 }) => tdur / 1000);
  if (lengths.length === 0) throw new Error('Nothing was traced');
  return Math.max(...lengths);
}

/** How long it takes from each key press until the letter is drawn, in ms. */
async function measureTyping(page: Page, selector: string): Promise<number[]> {
  await page.locator(selector).focus();
  await page.evaluate(() => {
    const times: number[] = [];
    Object.assign(window, { times });
    document.onkeydown = () => {
      const startedAt = performance.now();
      requestAnimationFrame(() => {
        const { port1, port2 } = new MessageChannel();
        port1.onmessage = () => times.push(performance.now() - startedAt);
        port2.postMessage(null);
      });
    };
  });
  for (let letter = 0; letter < LETTERS; letter++) await page.keyboard.press('a', { delay: 15 });
  return page.evaluate(() => (window as unknown as { times: number[] }).times);
}

const computers = await startServicesForTestComputers();
try {
  const { testControls } = computers.services;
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
  let messageCount = 0;
  const sendMessage = () => {
    const body = `Message ${messageCount}: somebody sent a Lion, and @mira_plays read out every name`;
    testControls.postInCommunity(members[messageCount % members.length] ?? '', 'general', body);
    messageCount += 1;
  };
  for (let message = 0; message < SHOWN_MESSAGES; message++) {
    sendMessage();
    if (message % 50 === 0) await new Promise((done) => setTimeout(done, 20));
  }
  await page.getByText(`Message ${messageCount - 1}:`).waitFor();
  const messageTimer = setInterval(sendMessage, 1000 / MESSAGES_PER_SECOND);
  const session = await page.context().newCDPSession(page);
  const taskMs = await measureLongestTask(session, () => new Promise((done) => setTimeout(done, 5_000)));
  reportResult(
    `community: with ${MESSAGES_PER_SECOND} new messages a second in a channel that shows ${await page.getByRole('article').count()}, the longest task takes`,
    { value: taskMs, limit: 50 },
  );

  await page.evaluate(() => {
    const baseline = document.createElement('textarea');
    baseline.id = 'baseline';
    baseline.style.cssText = 'position:fixed;top:0;left:0;width:300px;height:30px;z-index:99';
    document.body.append(baseline);
  });
  const [measured, baseline]: [number[], number[]] = [[], []];
  for (let round = 0; round < 3; round++) {
    measured.push(...(await measureTyping(page, 'textarea:not(#baseline)')));
    baseline.push(...(await measureTyping(page, '#baseline')));
  }
  clearInterval(messageTimer);
  const [measuredMs, baselineMs] = [getMedian(measured), getMedian(baseline)];
  reportResult('community: a typed letter appears after', {
    value: measuredMs,
    limit: MAX_RATIO * baselineMs,
    baseline: { 'an empty text field': baselineMs },
  });
} finally {
  await computers.close();
}

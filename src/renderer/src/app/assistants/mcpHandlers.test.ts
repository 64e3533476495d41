// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { GiftWithAliases } from '../../data/gifts/buildGiftCatalog.ts';
import { launchForAssistant, type McpGameSnapshot, type McpLaunchDriver } from './launchForAssistant.ts';
import { describeTrigger } from './listActionsForAssistant.ts';
import { installMcpBridge, SIGNED_OUT_MCP_HANDLERS, type McpHandlers } from './mcpBridge.ts';
import { McpUserError } from './mcpErrors.ts';
import { searchGiftsForAssistant } from './searchGiftsForAssistant.ts';

/**
 * An installed, active game with nothing going on. Each simulated state names only the fields that
 * differ from this.
 */
const IDLE_SNAPSHOT: McpGameSnapshot = {
  game: { title: 'Kite Loop', status: 'active', statusMessage: null },
  installed: true,
  downloadError: null,
  updateVersion: null,
  runningGameId: null,
  launchingGameId: null,
  blocked: null,
};
const createBlocked = (gameId: string) => ({ gameId, reason: 'not-signed-in' as const });

/** Simulates the launcher. It has one state for each 250 ms and then stays in the last one. */
function simulateLaunch(states: Partial<McpGameSnapshot>[]) {
  // Doubles as the position in `states` and as the clock, so the tests need no real time.
  let stepIndex = 0;
  const calls: string[] = [];
  const driver: McpLaunchDriver = {
    // With three states, steps 0, 1 and 2 show one each, and step 5 still shows the third.
    snapshot: () => ({ ...IDLE_SNAPSHOT, ...states[Math.min(stepIndex, states.length - 1)] }),
    startDownload: () => void calls.push('download'),
    launch: () => void calls.push('launch'),
    // Ignores the requested time: however long the wait, the simulation moves on by one state.
    async wait() {
      stepIndex++;
    },
    // Step 160, for example, is 40 s after the start.
    now: () => stepIndex * 250,
  };
  // A failed launch resolves to its message, so the table below can compare successes and failures
  // in the same column.
  const launch = async (waitMs?: unknown) =>
    launchForAssistant('kite-loop', waitMs, driver).catch((error: McpUserError) => error.message);
  return { done: calls, launch };
}
const LAUNCHING = { launchingGameId: 'kite-loop' };
const RUNNING = { runningGameId: 'kite-loop' };
const NOT_INSTALLED = { installed: false };

// `states` are what the launcher shows after each wait, and `done` lists the downloads and
// launches that must have been started, in order. Two rows begin with misleading data: an old
// download error, and a block that concerns another game. Neither may end up in the answer.
test.each<[what: string, states: Partial<McpGameSnapshot>[], answer: unknown, done: string[]]>([
  ['a game that is running already', [RUNNING], { started: true, running: true, alreadyRunning: true }, []],
  [
    'an installed game',
    [{}, LAUNCHING, RUNNING],
    { started: true, running: true, downloaded: false },
    ['launch'],
  ],
  [
    'a game that must be downloaded first',
    [NOT_INSTALLED, NOT_INSTALLED, { ...NOT_INSTALLED, downloadPercent: 40 }, {}, LAUNCHING, RUNNING],
    { started: true, running: true, downloaded: true },
    ['download', 'launch'],
  ],
  [
    'a game whose download fails, after an older failure',
    [
      { ...NOT_INSTALLED, downloadError: 'old' },
      { ...NOT_INSTALLED, downloadPercent: 0 },
      { ...NOT_INSTALLED, downloadError: 'The disk is full.' },
    ],
    'Kite Loop failed to download: The disk is full.',
    ['download'],
  ],
  [
    'a game that is still being downloaded after 40 s',
    [{ ...NOT_INSTALLED, downloadPercent: 41.6 }],
    'Kite Loop is still downloading (42%). It keeps downloading in the background — ask again in a moment and it will start.',
    [],
  ],
  [
    'a game that closes at once',
    [{}, LAUNCHING, {}],
    expect.stringContaining('closed right after it started'),
    ['launch'],
  ],
  [
    'a game that is blocked, after another game was blocked too',
    [
      {},
      { ...LAUNCHING, blocked: createBlocked('cube-meld') },
      { ...LAUNCHING, blocked: createBlocked('kite-loop') },
    ],
    'Zanderloop is not signed in. Ask the streamer to sign in, then try again.',
    ['launch'],
  ],
  [
    'a game under maintenance',
    [{ game: { title: '', status: 'maintenance', statusMessage: 'Back at six' } }],
    'kite-loop is down for maintenance right now: Back at six. Try again later.',
    [],
  ],
  [
    'a game that the store does not have',
    [{ game: null }],
    expect.stringContaining('There is no game "kite-loop"'),
    [],
  ],
])('an assistant launches %s', async (_what, states, answer, calls) => {
  const simulation = simulateLaunch(states);
  expect(await simulation.launch()).toEqual(answer);
  // Compares the whole list, so a needless download or a second launch fails the test too.
  expect(simulation.done).toEqual(calls);
});

test('a launch waits as long as the assistant asks for, but at most 115 s', async () => {
  // With a wait of 0, the answer comes before the game runs, hence `running: false`.
  expect(await simulateLaunch([{}]).launch(0)).toEqual({ started: true, running: false, downloaded: false });
  // The game runs from step 459 on, which is 459 × 250 ms = 114.75 s, the last step before 115 s.
  // A shorter limit would give up before that.
  const slowLaunch = simulateLaunch([...Array.from({ length: 459 }, () => LAUNCHING), RUNNING]);
  expect(await slowLaunch.launch(500_000)).toMatchObject({ running: true });
});

const results: unknown[] = [];
/**
 * Replaced by the listener that the bridge registers, so that tests can send requests as the main
 * process would.
 */
let call: (...args: unknown[]) => void = () => {};
beforeEach(() => {
  results.length = 0;
  // The bridge keeps its state on `window`. If it stayed, the ids of earlier tests would count as
  // handled, and the bridge wouldn't register a listener with the new `api`.
  delete window.__zlMcpBridge;
  Object.assign(window, {
    api: {
      onMcpRendererCall: (listener: typeof call) => (call = listener),
      mcpRendererResult: (result: unknown) => results.push(result),
    },
  });
});
afterEach(() => void Reflect.deleteProperty(window, 'api'));

/**
 * Operations other than `games` keep the handlers that throw the signed-out error.
 */
const createHandlers = (games: McpHandlers['games']): McpHandlers => ({ ...SIGNED_OUT_MCP_HANDLERS, games });

test('each request is handled once, by the handlers that were installed last', async () => {
  const stopOld = installMcpBridge(createHandlers(() => 'old'));
  const stop = installMcpBridge(createHandlers((args) => ['new', args]));
  // Removing handlers that were already replaced must leave the newer ones in place.
  stopOld();
  // `args` is an array, not a record, so the handler receives `{}`.
  call({ id: 7, op: 'games', args: [1, 2] });
  // Same type and value of the id as before, so this is dropped without an answer.
  call({ id: 7, op: 'games' });
  // The text "7" is remembered as `string:7`, the number as `number:7`, so this is a new request.
  call({ id: '7', op: 'games', args: { a: 1 } });
  // None of these gets an answer: an id of the wrong type, an empty operation, a missing one and
  // no message at all.
  for (const invalidCall of [{ id: true, op: 'games' }, { id: 8, op: '' }, { id: 9 }, null])
    call(invalidCall);
  // Plain objects inherit a `constructor`, so looking the name up in the handlers would find a
  // function. The bridge must check its set of operations instead.
  call({ id: 10, op: 'constructor' });
  call({ id: 11, op: 'launch' });
  // Four answers: for 7, "7", 10 and 11.
  await vi.waitFor(() => expect(results).toHaveLength(4));
  stop();
  call({ id: 12, op: 'games' });
  await vi.waitFor(() => expect(results).toHaveLength(5));
  // Requests 10 and 11 come first because they fail before anything is awaited, while the results
  // of the `games` handler are awaited once more.
  expect(results).toEqual([
    { id: 10, ok: false, error: `Zanderloop's launcher doesn't know the request "constructor".` },
    { id: 11, ok: false, error: expect.stringContaining('Zanderloop is signed out.') },
    { id: 7, ok: true, data: ['new', {}] },
    { id: '7', ok: true, data: ['new', { a: 1 }] },
    { id: 12, ok: false, error: expect.stringContaining("window isn't ready yet") },
  ]);
});

test('unexpected errors are reported to the assistant, with at most 600 characters', async () => {
  installMcpBridge(
    createHandlers(() => {
      // The prefix has 36 characters, so the full text would have 736. It is cut to 597 and three
      // dots.
      throw new Error('x'.repeat(700));
    }),
  );
  call({ id: 1, op: 'games' });
  await vi.waitFor(() => expect(results).toHaveLength(1));
  const [{ error }] = results as [{ error: string }];
  expect([error.length, error.slice(0, 44), error.slice(-4)]).toEqual([
    600,
    'Zanderloop hit an unexpected error: xxxxxxxx',
    'x...',
  ]);
});

const gift = (id: number, name: string, coins: number, aliasIds?: number[]): GiftWithAliases => ({
  id,
  name,
  coins,
  imageUrl: '',
  ...(aliasIds && { aliasIds }),
});
/**
 * Not sorted by price, so the tests notice if sorting is left out.
 */
const GIFTS = [
  gift(5, 'Red Rose', 10),
  gift(6, 'Rosé', 9, [12]),
  gift(7, 'Rose', 1),
  gift(8, '12 Roses', 3),
  gift(9, 'Lion', 99),
];

// "ROSE " becomes "rose": Rose and Rosé match exactly, then "12 Roses" and "Red Rose" contain it,
// each group by price. 12 finds Rosé by its alias id, then the name that starts with 12. A limit
// of 0 means the default.
test.each<[query: unknown, limit: unknown, ids: number[]]>([
  ['ROSE ', undefined, [7, 6, 8, 5]],
  [12, 0, [6, 8]],
  ['red  ro', 80, [5]],
  ['', 2, [7, 8]],
  ['nothing', 5, []],
])('a search for %j finds the right gifts', (query, limit, ids) => {
  expect(searchGiftsForAssistant(GIFTS, { query, limit }).map(({ id }) => id)).toEqual(ids);
});

test('what fires an action is described to the assistant as in Studio', () => {
  const findGift = (id: number) => GIFTS.find((candidate) => candidate.id === id);
  // Off wins although there is a default gift.
  expect(describeTrigger(999_999_999, 7, null, findGift)).toEqual({ type: 'off' });
  expect(describeTrigger(undefined, 7, null, findGift)).toEqual({
    type: 'gift',
    giftId: 7,
    giftName: 'Rose',
    coins: 1,
  });
  // The catalog has no gift 44, so the name comes from the fallback and the price stays unknown.
  expect(describeTrigger(undefined, 44, null, findGift, 'Star')).toEqual({
    type: 'gift',
    giftId: 44,
    giftName: 'Star',
    coins: null,
  });
  // The stored trigger wins over both defaults.
  expect(describeTrigger({ type: 'likes', threshold: 50 }, 7, { type: 'follow' }, findGift)).toEqual({
    type: 'likes',
    count: 50,
  });
  // Without a stored trigger, the default trigger wins over the default gift.
  expect(describeTrigger(undefined, 7, { type: 'follow' }, findGift)).toEqual({ type: 'follow' });
});

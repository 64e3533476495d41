import { beforeEach, expect, test } from 'vitest';
import type { HostMessage } from './frameMessages.ts';
import type { PageFrame } from './reloadableWidget.ts';
import { createSceneWidgetPages, type SceneWidgetPages } from './sceneWidgetPages.ts';

let pages: SceneWidgetPages;
/** The messages that were sent to pages, as "<url of the page> <message>". */
let sentMessages: string[];
let visibleUrls: Set<string>;
/** The open frames, by the URLs of their pages. */
let frames: Map<string, PageFrame>;
/** The last backup of each element's totals. */
let backups: Map<string, unknown>;
/** The URL of a page of which a file is missing. */
let incompleteUrl: string;
let timers: { ms: number; callback: () => void }[];

const describeMessage = (message: HostMessage) => {
  if (message.__zl === 'forward') return message.channel;
  if (message.__zl === 'address') return message.address;
  if (message.__zl !== 'goOn') return message.__zl;
  return `${JSON.stringify([message.totals, message.underWay])}${message.isOver ? ' of the previous evening' : ''}`;
};

beforeEach(() => {
  [sentMessages, visibleUrls, frames, backups, timers, incompleteUrl] = [
    [],
    new Set(),
    new Map(),
    new Map(),
    [],
    '',
  ];
  pages = createSceneWidgetPages(
    (_, url) => {
      const frame: PageFrame = {
        postMessage: (message) => sentMessages.push(`${url} ${describeMessage(message)}`),
        setVisible(isSeen) {
          visibleUrls.delete(url);
          if (isSeen) visibleUrls.add(url);
        },
        remove() {
          visibleUrls.delete(url);
          frames.delete(url);
        },
        hasLoadedCompletely: () => url !== incompleteUrl,
      };
      frames.set(url, frame);
      return frame;
    },
    (ms, callback) => timers.push({ ms, callback }),
    (id) => (totals) => backups.set(id, totals),
  );
});

const show = (scene: Record<string, string>, gameId?: string) =>
  pages.showScene(new Map(Object.entries(scene)), gameId);
const forward = (name: string, ...args: object[]) =>
  pages.forwardEvent({ __zl: 'forward', channel: name, args });
const receive = (url: string, __zl: string, more: object = {}) =>
  pages.handleMessage(frames.get(url) as PageFrame, { __zl, ...more });
const reportRunning = (url: string) => receive(url, 'counting');
const reportDrawn = (url: string) => {
  reportRunning(url);
  receive(url, 'drawn');
};
/** Runs all timers that were set to at most this time. */
const runTimers = (ms: number) => {
  const due = timers.filter((timer) => timer.ms <= ms);
  timers = timers.filter((timer) => timer.ms > ms);
  for (const { callback } of due) callback();
};

test('a new page gets the totals of the old one and the events since then, and is visible once it has drawn', () => {
  show({ goal: 'a' });
  forward('0');
  reportRunning('a');
  expect([...visibleUrls]).toEqual([]);
  receive('a', 'drawn');
  forward('1');
  show({ goal: 'b' });
  forward('2');
  // Until it has reported its totals, page a may still send messages.
  expect(receive('a', 'emit')).toBe(true);
  receive('a', 'totals', { totals: 31, underWay: 'a prize' });
  expect(receive('a', 'emit')).toBe(false);
  forward('3');
  // The streamer goes on typing before page b has loaded.
  show({ goal: 'c' });
  incompleteUrl = 'c';
  reportRunning('c');
  // The page has been loaded again, completely this time.
  incompleteUrl = '';
  reportRunning('c');
  forward('4');
  expect([...visibleUrls]).toEqual(['a']);
  // The streamer changes the setting again before page c has drawn.
  show({ goal: 'd' });
  receive('c', 'totals', { totals: 34 });
  receive('c', 'drawn');
  expect([...visibleUrls]).toEqual(['c']);
  reportRunning('d');
  runTimers(1_000);
  expect([[...visibleUrls], [...frames.keys()]]).toEqual([['d'], ['d']]);
  expect(sentMessages).toEqual([
    'a 0',
    'a askDrawn',
    'a 1',
    'a askTotals',
    'c [31,"a prize"]',
    'c 2',
    'c 3',
    'c askDrawn',
    'c 4',
    'c askTotals',
    'd [34,null]',
    'd askDrawn',
  ]);
});

test('the old page stays visible for longer if the new one loads something slow', () => {
  show({ cam: 'a' });
  reportRunning('a');
  show({ cam: 'b' });
  receive('a', 'totals');
  receive('b', 'counting', { isLate: true });
  runTimers(1_000);
  expect([...visibleUrls]).toEqual(['a']);
  receive('b', 'drawn');
  expect([...visibleUrls]).toEqual(['b']);
});

test('a page that applies new settings by itself is never replaced, not even in the next evening', () => {
  pages.setStreamEveningId('monday');
  show({ cam: 'a' });
  receive('a', 'counting', { isLasting: true });
  forward('tiktok:gift');
  pages.setStreamEveningId('tuesday');
  show({ cam: 'b' });
  expect([...frames.keys()]).toEqual(['a']);
  expect(sentMessages).toEqual(['a askDrawn', 'a tiktok:gift', 'a b']);
  // The streamer hides the element for a moment.
  pages.showScene(new Map(), undefined, true);
  receive('a', 'totals');
  show({ cam: 'b' });
  expect([...frames.keys()]).toEqual(['b']);
});

test('a page that reports nothing is shown once it has loaded, and one that no longer responds is replaced after a minute', () => {
  show({ clip: 'a' });
  pages.handleFrameLoad(frames.get('a') as PageFrame);
  runTimers(100);
  forward('1');
  show({ clip: 'b' });
  forward('2');
  expect([...visibleUrls]).toEqual(['a']);
  pages.handleFrameLoad(frames.get('b') as PageFrame);
  // Page b reports that its script has run, but the message arrives late.
  reportRunning('b');
  runTimers(1_000);
  show({ clip: 'c' });
  forward('3');
  runTimers(60_000);
  receive('b', 'totals', { totals: 5 });
  reportRunning('c');
  expect(sentMessages).toEqual(['a 1', 'b 2', 'b askDrawn', 'b askTotals', 'c 3', 'c askDrawn']);
});

test('a page that reports late still gets the totals, if the page that it replaces had any', () => {
  show({ goal: 'a' });
  reportDrawn('a');
  show({ goal: 'b' });
  receive('a', 'totals', { totals: 31 });
  pages.handleFrameLoad(frames.get('b') as PageFrame);
  runTimers(100);
  expect([...visibleUrls]).toEqual(['a']);
  reportRunning('b');
  expect(sentMessages.at(-2)).toBe('b [31,null]');
  // Page b is replaced by a page of another website, which never reports that it runs.
  show({ goal: 'c' });
  receive('b', 'totals', { totals: 32 });
  pages.handleFrameLoad(frames.get('c') as PageFrame);
  runTimers(10_000);
  expect([...visibleUrls]).toEqual(['c']);
});

test('a hidden element disappears at once and keeps its totals, but a deleted scene loses them', () => {
  const hideAll = () => pages.showScene(new Map(), 'custom', true);
  show({ goal: 'a', jar: 'x' }, 'custom');
  reportDrawn('a');
  pages.handleFrameLoad(frames.get('x') as PageFrame);
  runTimers(100);
  forward('tiktok:gift');
  show({ jar: 'x' }, 'custom');
  expect([...visibleUrls]).toEqual(['x']);
  receive('a', 'totals', { totals: 7, underWay: 'a vote' });
  expect([...frames.keys()]).toEqual(['x']);
  hideAll();
  expect(frames.size).toBe(0);
  show({ goal: 'a' }, 'custom');
  reportDrawn('a');
  expect([...visibleUrls]).toEqual(['a']);
  // The streamer shows the element again before its page has reported.
  hideAll();
  expect([...visibleUrls]).toEqual([]);
  show({ goal: 'a' }, 'custom');
  expect([...visibleUrls]).toEqual(['a']);
  receive('a', 'totals', { totals: 8, underWay: 'a vote' });
  reportRunning('a');
  expect(sentMessages.filter((line) => line.startsWith('a ['))).toEqual(['a [7,null]', 'a [8,"a vote"]']);
  expect(backups.get('goal')).toBe(8);
  show({}, 'custom');
  expect([frames.size, backups.get('goal')]).toEqual([0, null]);
  show({ goal: 'a', jar: 'x' }, 'custom');
  reportRunning('a');
  // The page doesn't reply, so its totals are lost.
  show({ jar: 'x' }, 'custom');
  runTimers(60_000);
  expect([...frames.keys()]).toEqual(['x']);
  show({ goal: 'a', jar: 'x' }, 'custom');
  reportRunning('a');
  expect(sentMessages.slice(-3)).toEqual(['a askDrawn', 'a askTotals', 'a askDrawn']);
});

test.each([
  [
    'is kept for as long as its page has asked for, with the replies that came meanwhile',
    () => {},
    '"a vote"',
  ],
  ['is dropped after that time', () => runTimers(61_000), 'null'],
  ['is dropped if the launcher was offline', () => show({}, ''), 'null'],
])('a vote in a hidden element %s', (_, meanwhile, underWay) => {
  const showBoth = () => show({ wheel: 'a', jar: 'x' }, 'custom');
  const hide = () => show({ jar: 'x' }, 'custom');
  showBoth();
  reportRunning('a');
  hide();
  forward('widget:fired');
  receive('a', 'totals', { totals: 7, underWay: 'a vote', waitsMs: 61_000 });
  forward('tiktok:gift');
  forward('widget:fired');
  // The element comes back only for a moment, too short for its page to load.
  showBoth();
  hide();
  meanwhile();
  showBoth();
  reportRunning('a');
  expect(sentMessages.slice(2)).toEqual([
    `a [7,${underWay}]`,
    'a widget:fired',
    'a widget:fired',
    'a askDrawn',
  ]);
});

test('the old scene stays visible until the new one has drawn, and continues from its totals when it comes back', () => {
  show({ goal: 'a', jar: 'b' });
  reportDrawn('a');
  reportDrawn('b');
  show({ race: 'c', clip: 'd' });
  forward('1');
  receive('a', 'totals', { totals: 7, underWay: 'a prize' });
  receive('b', 'totals', { totals: 8 });
  reportRunning('c');
  receive('c', 'drawn');
  expect([...visibleUrls]).toEqual(['a', 'b']);
  pages.handleFrameLoad(frames.get('d') as PageFrame);
  runTimers(100);
  expect([...visibleUrls]).toEqual(['c', 'd']);
  sentMessages = [];
  show({ goal: 'a', jar: 'b' });
  receive('c', 'totals', {});
  forward('2');
  reportRunning('a');
  // The streamer goes back to the previous scene before the new one was visible, and then opens the new one
  // again. Event 2 came before that, and still counts.
  show({ race: 'c', clip: 'd' });
  receive('a', 'totals', { totals: 9 });
  reportRunning('c');
  runTimers(1_000);
  show({ goal: 'a', jar: 'b' });
  reportRunning('b');
  expect(sentMessages.filter((line) => /^[ab]/.test(line))).toEqual([
    'a [7,null]',
    'a 2',
    'a askDrawn',
    'a askTotals',
    'b [8,null]',
    'b 2',
    'b askDrawn',
  ]);
});

test('a game without a scene hides the old scene at once, but keeps its totals', () => {
  show({ goal: 'a' }, 'cube-meld');
  reportRunning('a');
  forward('tiktok:gift');
  show({}, 'chalk-chaos');
  expect([...visibleUrls]).toEqual([]);
  receive('a', 'totals', { totals: 7 });
  expect(frames.size).toBe(0);
  // Studio may send the same empty scene twice. The other scene's totals are still kept.
  show({}, 'chalk-chaos');
  show({ goal: 'a' }, 'cube-meld');
  reportRunning('a');
  expect(sentMessages.at(-2)).toBe('a [7,null]');
});

test('deleting all elements resets the totals of that scene only, and stopping the overlay resets all scenes', () => {
  const showCubeMeld = () => show({ goal: 'a', jar: 'x' }, 'cube-meld');
  const showPlayground = () => show({ wins: 'b' }, 'playground');
  showCubeMeld();
  reportRunning('a');
  forward('tiktok:gift');
  show({ jar: 'x' }, 'cube-meld');
  receive('a', 'totals', { totals: 7 });
  showPlayground();
  reportRunning('b');
  receive('b', 'drawn');
  show({}, 'playground');
  showPlayground();
  reportRunning('b');
  showCubeMeld();
  receive('b', 'totals', { totals: 1 });
  reportRunning('a');
  const getRestoredTotals = () => sentMessages.filter((line) => line.includes('['));
  expect(getRestoredTotals()).toEqual(['a [7,null]']);
  show({}, 'chalk-chaos');
  receive('a', 'totals', { totals: 8 });
  pages.deleteAllElements();
  showCubeMeld();
  reportRunning('a');
  expect(getRestoredTotals()).toEqual(['a [7,null]']);
  expect(backups.get('goal')).toBe(null);
});

test('events since the backup go to the elements that have missed them, even to those without a backup', () => {
  show({ goal: 'a', alert: 'b', wheel: 'w' });
  reportRunning('a');
  pages.restoreWidgetBackups(new Map(Object.entries({ goal: 1, alert: 2, hidden: 3 })), [
    { __zl: 'forward', channel: 'missed', args: [], hearers: ['goal', 'wheel'] },
    { __zl: 'forward', channel: 'earlier', args: [], hearers: ['hidden'] },
  ]);
  reportRunning('b');
  reportRunning('w');
  // The pages have now received the missed event, but the stored backups don't contain it. So new backups are
  // needed, even if viewers give nothing more. Otherwise, the next game's pages would get the event again.
  runTimers(3_000);
  expect(sentMessages.slice(1)).toEqual([
    'a [1,null]',
    'a missed',
    'a askDrawn',
    'b [2,null]',
    'b askDrawn',
    'w missed',
    'w askDrawn',
    'a askTotals',
    'b askTotals',
    'w askTotals',
  ]);
  show({ goal: 'a', alert: 'b', wheel: 'w', hidden: 'c' });
  reportRunning('c');
  expect(sentMessages.slice(11)).toEqual(['c [3,null]', 'c earlier', 'c askDrawn']);
});

test('totals are backed up soon after a gift, and a backup is only restored where viewers have given nothing yet', () => {
  show({ goal: 'a', jar: 'b', race: 'c' });
  reportRunning('a');
  forward('tiktok:viewers');
  forward('tiktok:gift', { test: true });
  runTimers(3_000);
  expect(sentMessages.slice(1)).toEqual(['a tiktok:viewers', 'a tiktok:gift']);
  pages.restoreWidgetBackups(new Map(Object.entries({ goal: 1, jar: 2, later: 3 })));
  forward('tiktok:gift', {});
  forward('tiktok:gift', {});
  pages.restoreWidgetBackups(new Map(Object.entries({ goal: 4, jar: 5, race: 6 })));
  reportRunning('b');
  reportRunning('c');
  runTimers(3_000);
  // Page a was asked twice, for a backup and for the page that replaces it. Only its second reply contains
  // everything.
  show({ goal: 'a2', later: 'd' });
  receive('a', 'totals', { totals: 7 });
  expect(frames.has('a2')).toBe(false);
  receive('a', 'totals', { totals: 8 });
  reportRunning('d');
  reportRunning('a2');
  expect(sentMessages.slice(3)).toEqual([
    'a [1,null]',
    'a askDrawn',
    'a tiktok:gift',
    'a tiktok:gift',
    'b [2,null]',
    'b tiktok:viewers',
    'b tiktok:gift',
    'b tiktok:gift',
    'b tiktok:gift',
    'b askDrawn',
    'c tiktok:viewers',
    'c tiktok:gift',
    'c tiktok:gift',
    'c tiktok:gift',
    'c askDrawn',
    'a askTotals',
    'b askTotals',
    'c askTotals',
    'b askTotals',
    'c askTotals',
    'a askTotals',
    'd [3,null]',
    'd askDrawn',
    'a2 [8,null]',
    'a2 askDrawn',
  ]);
  // Jar and race have left the scene, but haven't reported their totals yet. When they do, the totals are
  // stored as backups, and kept until the streamer stops the overlay.
  expect(Object.fromEntries(backups)).toEqual({ goal: 8 });
  receive('b', 'totals', { totals: 9 });
  receive('c', 'totals', { totals: 10 });
  expect(Object.fromEntries(backups)).toEqual({ goal: 8, jar: 9, race: 10 });
  pages.deleteAllElements();
  expect(Object.fromEntries(backups)).toEqual({ goal: null, jar: null, race: null, later: null });
});

test('in the next evening totals start anew, and the old page stays visible until the new one has drawn', () => {
  pages.setStreamEveningId('monday');
  const showAll = () => show({ goal: 'a', jar: 'b', clip: 'c' }, 'custom');
  showAll();
  reportDrawn('a');
  reportDrawn('b');
  pages.handleFrameLoad(frames.get('c') as PageFrame);
  runTimers(100);
  forward('tiktok:gift');
  show({ jar: 'b', clip: 'c' }, 'custom');
  receive('a', 'totals', { totals: 7 });
  // The launcher was restarted, and can't read the evening's id yet.
  pages.setStreamEveningId('');
  pages.setStreamEveningId('monday');
  expect(sentMessages.filter((line) => line.endsWith('askTotals'))).toEqual(['a askTotals']);

  sentMessages = [];
  const mondayFrame = frames.get('b') as PageFrame;
  pages.setStreamEveningId('tuesday');
  forward('tiktok:follow');
  backups.clear();
  pages.handleMessage(mondayFrame, { __zl: 'totals', totals: 8 });
  const tuesdayFrame = frames.get('b') as PageFrame;
  expect([tuesdayFrame === mondayFrame, visibleUrls.has('b')]).toEqual([false, true]);
  reportRunning('b');
  runTimers(1_000);
  showAll();
  reportRunning('a');
  // Totals of the new evening are passed on as usual.
  show({ jar: 'b2', clip: 'c' }, 'custom');
  pages.handleMessage(tuesdayFrame, { __zl: 'totals', totals: 1 });
  reportRunning('b2');
  expect(sentMessages.filter((line) => !line.endsWith('askDrawn'))).toEqual([
    'b askTotals',
    'c tiktok:follow',
    'b [8,null] of the previous evening',
    'b tiktok:follow',
    'a [7,null] of the previous evening',
    'a askTotals',
    'b askTotals',
    'b2 [1,null]',
  ]);
  expect(Object.fromEntries(backups)).toEqual({ jar: 1 });
});

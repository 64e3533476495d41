import { beforeEach, expect, test } from 'vitest';
import type { CustomAction } from '../../shared/records/actions.ts';
import { createRunningGameTracker, type GameHandle } from '../games/runningGame.ts';
import type { MessageSender } from '../ipc/handlers.ts';
import type { BindingsListener } from '../stores/giftBindings.ts';
import { createTestClock } from '../testClock.ts';
import { createObservable } from '../observable.ts';
import { createActionRequestHandlers } from './actionRequestHandlers.ts';
import { createCountedTriggerRunner } from './countedTriggerRunner.ts';

const page: MessageSender = { page: null, isGone: () => true, reply() {} };

/** All messages in order. Each consists of the receiver, the channel and the payload. */
let messages: unknown[][];
let bindings: Record<string, unknown>;
let customs: Partial<CustomAction>[];
beforeEach(() => ([messages, bindings, customs] = [[], {}, []]));

function play(gameId: string) {
  const game = createRunningGameTracker();
  const windows = {
    sendToOverlays: (...message: unknown[]) => messages.push(['overlays', ...message]),
    sendToStudio: (...message: unknown[]) => messages.push(['studio', ...message]),
  } as never;
  let change: BindingsListener = () => {};
  const playActionSound = (actionId: string) => messages.push(['sound', actionId]);
  const actions = createCountedTriggerRunner(
    { game, windows },
    {
      gameSettings: {
        getBindings: () => bindings as never,
        getActions: () => ({ customs: customs as never, overrides: {} }),
        onBindingsChanged: (listener) => (change = listener),
        onTriggersChanged() {},
      },
      playgroundActions: createObservable(null),
      playActionSound,
    },
  );
  const clock = createTestClock();
  const actionHandlers = createActionRequestHandlers(
    { game, windows, log: { log() {}, flush() {} } },
    { ...actions, playActionSound },
    clock,
  );
  const open = (id: string) =>
    game.set({
      gameId: id,
      send: (...message: unknown[]) => messages.push(['game', ...message]),
    } as never as GameHandle);
  open(gameId);
  const like = (count: number, isServed = false) =>
    actions.countEvents('tiktok:like', { count, sender: 'mia' }, isServed);
  const follow = () => actions.countEvents('tiktok:follow', { sender: 'mia' }, false);
  const close = () => game.value && game.clear(game.value);
  return {
    ...actionHandlers,
    open,
    close,
    clock,
    like,
    follow,
    bound: () => change(gameId, 'set'),
  };
}

/** Returns the ids of the actions that the game has received. */
const getFiredActions = () =>
  messages.flatMap(([receiver, channel, requestFire]) =>
    receiver === 'game' && channel === 'actions:test-fire'
      ? [(requestFire as { actionId: string }).actionId]
      : [],
  );
const getPayloads = (receiver: string, channel: string) =>
  messages
    .filter((message) => message[0] === receiver && message[1] === channel)
    .map(([, , payload]) => payload);

test('likes and follows fire the game’s default actions, unless the streamer has changed them', () => {
  const { like, follow } = play('pixie-climb');
  like(45);
  follow();
  expect(getFiredActions()).toEqual(['cheer', 'cheer', 'heckle']);
  messages = [];
  bindings = { cheer: 999_999_999, heckle: 5655, lightning: { type: 'likes', threshold: 1 } };
  customs = [
    { id: 'mine', trigger: { type: 'follow' } },
    { id: 'gift', giftId: 5655 },
  ];
  like(250);
  follow();
  expect(getFiredActions()).toEqual([...(Array(10).fill('lightning') as string[]), 'mine']);
  expect(getPayloads('overlays', 'lightning:strike')).toHaveLength(1);
});

test('widgets get the number of likes for lightning at the start, and when the streamer changes it', () => {
  const { bound } = play('pixie-climb');
  bindings = { lightning: { type: 'likesUser', threshold: 30 } };
  bound();
  bindings = { lightning: 5655 };
  bound();
  expect(getPayloads('overlays', 'lightning:mode')).toEqual(
    [100, 30, 0].map((likes) => ({ managed: true, likes })),
  );
});

test('an action that three copies of a widget request runs once, and all copies get the reply', () => {
  customs = [{ id: 'mine', anim: 'slap' }];
  const { 'wheel:fire': requestFire } = play('wire-snip');
  const request = { gameId: 'wire-snip', actionId: 'mine', key: 'wheel:one:a', sender: 'mia', src: 'wheel' };
  for (let copy = 0; copy < 3; copy++) requestFire(page, request);
  requestFire(page, { ...request, gameId: 'cube-meld', key: 'wheel:one:b' });
  expect(getPayloads('game', 'actions:test-fire')).toEqual([
    { actionId: 'slap', source: 'widget', sender: 'mia' },
  ]);
  const ok = { key: 'wheel:one:a', ok: true, reason: '' };
  expect(getPayloads('overlays', 'widget:fired')).toEqual([
    ok,
    ok,
    ok,
    { key: 'wheel:one:b', ok: false, reason: 'other-game' },
  ]);
  expect(getPayloads('studio', 'studio:widget-fire')).toMatchObject([
    { ok: true, actionId: 'mine', runningGameId: 'wire-snip' },
    { ok: false, reason: 'other-game', gameId: 'cube-meld', runningGameId: 'wire-snip' },
  ]);
});

test('an action that is requested right after its game has closed runs if the same game opens again within a minute', () => {
  const { 'wheel:fire': requestFire, open, close, clock } = play('wire-snip');
  const web: MessageSender = { ...page, isFromHostedLink: true };
  const win = (key: string) => {
    for (const sender of [page, page, web])
      requestFire(sender, { gameId: 'wire-snip', actionId: 'slap', key: `wheel:one:${key}` });
  };
  const reopen = (ms: number) => {
    close();
    win(`${ms}`);
    clock.advance(ms);
    open('wire-snip');
    return getFiredActions().length;
  };
  expect([reopen(50_000), reopen(70_000)]).toEqual([1, 1]);
  close();
  win('last');
  open('cube-meld');
  expect(reopen(0)).toBe(1);
});

test('only the sender on the hosted link gets the reply, and the number of replies is limited', () => {
  const { 'wheel:fire': requestFire } = play('wire-snip');
  const web: MessageSender = { ...page, isFromHostedLink: true };
  const request = { gameId: 'wire-snip', actionId: 'mine', key: 'wheel:one:a', sender: 'mia', ask: '7' };
  for (let n = 0; n < 1000; n++) requestFire(web, request);
  const replies = getPayloads('overlays', 'widget:fired');
  expect(replies).toHaveLength(101);
  expect(new Set(replies.map((reply) => JSON.stringify(reply)))).toEqual(
    new Set([JSON.stringify({ key: 'wheel:one:a', ok: true, reason: '', to: '7' })]),
  );
  requestFire(page, request);
  expect(getPayloads('overlays', 'widget:fired').at(-1)).toEqual({
    key: 'wheel:one:a',
    ok: true,
    reason: '',
  });
});

test('test buttons only work for the running game', () => {
  const { 'actions:test': testAction } = play('pixie-climb');
  messages = [];
  testAction(page, { gameId: 'cube-meld', actionId: 'cheer' });
  testAction(page, { gameId: 'pixie-climb', giftId: 'rose' });
  testAction(page, null);
  expect(messages).toEqual([]);
  testAction(page, { gameId: 'pixie-climb', actionId: 'lightning' });
  expect(getPayloads('game', 'actions:test-fire')).toEqual([{ actionId: 'lightning', test: true }]);
  expect(getPayloads('overlays', 'lightning:strike')).toHaveLength(1);
  testAction(page, { gameId: 'pixie-climb', giftId: 5655 });
  testAction(page, { gameId: 'pixie-climb', giftId: 5655, count: 150 });
  const expectedGift = {
    giftId: 5655,
    name: 'studio test',
    rawName: 'Studio Test',
    sender: 'Zanderloop Studio',
    test: true,
  };
  const [single, multiple] = getPayloads('game', 'tiktok:gift');
  expect(single).toEqual({ ...expectedGift, count: 1 });
  expect(multiple).toMatchObject({
    ...expectedGift,
    count: 100,
    giftType: 1,
    msgId: expect.stringMatching(/^studio-0-\w{1,6}$/),
  });
  expect(getPayloads('overlays', 'tiktok:gift')).toMatchObject(
    [single, multiple].map((gift) => ({ ...(gift as object), at: 0 })),
  );
});

test('each action that is fired plays its sound once', () => {
  bindings = { cheer: 999_999_999 };
  customs = [{ id: 'mine', anim: 'slap', trigger: { type: 'likes', threshold: 10 } }];
  const { like, 'wheel:fire': requestFire, 'actions:test': testAction } = play('wire-snip');
  const sounds = () => messages.splice(0).flatMap(([receiver, id]) => (receiver === 'sound' ? [id] : []));
  like(35);
  expect(getFiredActions()).toEqual(['slap', 'slap', 'slap']);
  expect(sounds()).toEqual(['mine']);
  for (let copy = 0; copy < 3; copy++)
    requestFire(page, { gameId: 'wire-snip', actionId: 'mine', key: 'wheel:a:b' });
  expect(sounds()).toEqual(['mine']);
  testAction(page, { gameId: 'wire-snip', actionId: 'mine' });
  expect(sounds()).toEqual(['mine']);
  // Likes from the realtime server are counted separately. The server fires their action itself, and the
  // launcher only plays the sound.
  like(9, true);
  like(1, true);
  expect(getFiredActions()).toEqual([]);
  expect(sounds()).toEqual(['mine']);
  like(4);
  expect(sounds()).toEqual([]);
});

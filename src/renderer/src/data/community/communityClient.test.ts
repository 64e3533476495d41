// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { chatSegments, mentionsMe } from './chatSegments.ts';
import { isValidChatName, suggestChatName } from './chatNames.ts';
import { cleanChatText, quotePreview, sameMaskedText } from './chatText.ts';
import { createCommunityClient } from './communityClient.ts';

/**
 * Mirrors the arguments of a socket's `emit`. The third one is the client's own callback, so
 * calling it delivers the server's answer to exactly that request.
 */
type SentRequest = [name: string, payload: Record<string, unknown>, answer: (response: unknown) => void];

/**
 * Builds a client whose clock, storage, token source and sockets are all controlled by the test.
 * Nothing connects until the test calls `client.start()`. `storedTexts` fills the storage
 * beforehand, so that a second client can continue from what a first one has saved.
 */
function openClient(storedTexts: Record<string, string> = {}) {
  // The fake clock. It moves only in `advanceTime`, so a timeout can't run out while a test merely
  // waits for promises.
  let time = Date.parse('2026-12-01T12:00:00Z');
  const timers = new Set<{ at: number; run(): void }>();
  // Gets one entry per `connect` call and never loses any, so its length counts the connections
  // opened and the last entry is the current one.
  const sockets: { receive(event: string, payload?: unknown): void; auth: object | null; isUp: boolean }[] =
    [];
  const sentRequests: SentRequest[] = [];
  const storage = new Map(Object.entries(storedTexts));
  // Records the `refresh` flag of each token request, not the token that was returned.
  const tokens: unknown[] = [];
  let token: string | null = 'token';
  const client = createCommunityClient({
    serverUrl: 'https://realtime/',
    ackTimeoutMs: 10_000,
    // A constant, so that whatever the client derives from chance comes out the same in each run.
    random: () => 0.5,
    clock: {
      now: () => time,
      after(ms, run) {
        const timer = { at: time + ms, run };
        timers.add(timer);
        return () => timers.delete(timer);
      },
    },
    storage: {
      read: (key) => storage.get(key) ?? null,
      write(key, text) {
        if (text === null) storage.delete(key);
        else storage.set(key, text);
      },
    },
    async getToken(options) {
      tokens.push(options.refresh);
      return token;
    },
    connect(_url, auth) {
      // Holds one listener per event name: registering the same event again replaces the earlier
      // listener.
      const listeners = new Map<string, (payload: unknown) => void>();
      const socketState = {
        auth: null as object | null,
        isUp: false,
        // An event without a listener is ignored, which also applies to every event after `off`
        // has cleared the map.
        receive: (event: string, payload?: unknown) => listeners.get(event)?.(payload),
      };
      sockets.push(socketState);
      return {
        // A getter, so that the client sees the current value of `isUp` and not the one from the
        // moment of connecting.
        get connected() {
          return socketState.isUp;
        },
        active: true,
        on: (event, listener) => void listeners.set(event, listener),
        off: () => listeners.clear(),
        // Only records the request. It stays unanswered until a test calls `respond`, which is how
        // lost and late responses are simulated.
        emit: (...call) => void sentRequests.push(call as SentRequest),
        // Asks the client for its auth data but leaves `isUp` false. The connection counts as up
        // only after `sendHello`.
        connect: () => auth((authData) => (socketState.auth = authData)),
        disconnect: () => void (socketState.isUp = false),
      };
    },
  });
  // `setImmediate` runs after the pending promise callbacks, so chains of already resolved
  // promises have finished by then.
  const flushPromises = () => new Promise((next) => setImmediate(next));
  // Runs the due timers one by one in order of time, including those that a timer's callback adds.
  // For example, with `advanceTime(10_000)`, a timer due after 3 seconds that sets another one for
  // 3 seconds later leads to runs at 3 and at 6 seconds.
  const advanceTime = async (ms: number) => {
    const until = time + ms;
    for (;;) {
      // Searched afresh in each round, because the previous callback may have added or cancelled
      // timers. Timers due at the same moment run in the order in which they were added, since the
      // sort is stable.
      const [next] = [...timers]
        .filter(({ at }) => at <= until)
        .toSorted((first, second) => first.at - second.at);
      // The clock is set before the callback runs, so the callback sees its own due time. When no
      // timer is left, the clock jumps to the end of the period.
      time = next?.at ?? until;
      if (!next) break;
      // Must be removed before the next round, or the loop would find the same timer again and
      // never end.
      timers.delete(next);
      next.run();
      await flushPromises();
    }
  };
  const getLastSocket = () => sockets.at(-1);
  // Plays the server's side of a successful connection on the latest socket. Fields in `hello`
  // replace the defaults as a whole: passing `channels` drops all three default channels.
  const sendHello = async (hello: object = {}) => {
    const socket = getLastSocket();
    // Set before the events are delivered, so that a handler that reads `connected` already finds
    // it true.
    if (socket) socket.isUp = true;
    socket?.receive('connect');
    socket?.receive('chat:hello', {
      me: { id: 'u1', name: 'mia' },
      channels: [{ id: 'general', last: { id: '10' } }, { id: 'help' }, { id: 'ideas', kind: 'forum' }],
      proto: 3,
      features: { replies: true, edit: true, reactions: true, names: true },
      ...hello,
    });
    await flushPromises();
  };
  /** Responds to the oldest request of this name. */
  const respond = async (name: string, response: unknown) => {
    const index = sentRequests.findIndex(([known]) => known === name);
    // The index is checked first because `splice(-1, 1)` would remove the last request, whatever
    // its name. Removing the request lets the next `respond` with this name reach the following
    // one.
    const [call] = index === -1 ? [] : sentRequests.splice(index, 1);
    if (!call) throw new Error(`nobody asked ${name}`);
    call[2](response);
    await flushPromises();
    return call[1];
  };
  const receive = (event: string, payload: object) => getLastSocket()?.receive(event, payload);
  // Gives the bodies in the order shown. A message that exists only locally gets its state in
  // front, as in `pending: hi`. The result is undefined if the channel has no view.
  const getShownMessages = (channel = 'general') =>
    client
      .getState()
      .views[channel]?.messages.map(({ body, local }) => (local ? `${local.state}: ${body}` : body));
  return {
    client,
    sentRequests,
    sockets,
    storage,
    tokens,
    advanceTime,
    flushPromises,
    sendHello,
    respond,
    receive,
    getShownMessages,
    // Takes effect at the next `getToken` call. A null stands for an accounts service that gives
    // no token.
    setToken: (next: typeof token) => (token = next),
  };
}
/**
 * The id also sets the time, so that ids and times have the same order: message 11 was sent at
 * 11:00:11, almost an hour before the fake clock starts.
 */
const message = (id: number, body: string, userId = 'u2', fields = {}) => ({
  id: String(id),
  channel: 'general',
  userId,
  name: userId,
  body,
  at: new Date(Date.parse('2026-12-01T11:00:00Z') + id * 1000).toISOString(),
  ...fields,
});

/**
 * Brings a client to the point where `general` is joined. The order matters: the client asks for
 * `chat:join` only once the hello has arrived, and `respond` throws if nobody has asked.
 */
async function openJoined(
  messages: object[] = [],
  hasMore = false,
  storedTexts: Record<string, string> = {},
) {
  const chat = openClient(storedTexts);
  chat.client.start();
  await chat.flushPromises();
  await chat.sendHello();
  await chat.respond('chat:join', { ok: true, messages, hasMore });
  return chat;
}

test('the streamer sees an error after three refused tokens, but not while the accounts service cannot be reached', async () => {
  const { client, sockets, tokens, flushPromises, advanceTime, setToken } = openClient();
  client.start();
  await flushPromises();
  // Three refusals but only two pauses: after the third refusal the client must already have given
  // up, so no time passes before the check.
  for (let time = 0; time < 3; time++) {
    sockets.at(-1)?.receive('connect_error', { data: { code: 'auth' } });
    if (time < 2) await advanceTime(3_000);
  }
  // The first token may come from a cache; after each refusal the client asks for a refreshed one.
  expect(tokens).toEqual([false, true, true]);
  expect(client.getState()).toMatchObject({ conn: 'refused', refusal: { code: 'auth' } });

  client.stop();
  setToken(null);
  client.start();
  await flushPromises();
  await advanceTime(120_000);
  // Even after two minutes without a token the client is still trying, and the reason given is
  // `unavailable` rather than `auth`.
  expect(client.getState()).toMatchObject({ conn: 'connecting', refusal: { code: 'unavailable' } });
  expect(sockets.at(-1)?.auth).toBeNull();
});

test('after a refusal in the background the client stops; after a closed or postponed connection it reconnects', async () => {
  const { client, sockets, flushPromises, advanceTime, sendHello } = openClient();
  client.setForeground(false);
  client.start();
  await flushPromises();
  sockets.at(-1)?.receive('connect_error', { data: { code: 'revoked' } });
  // In the background, a refusal ends in `idle` instead of `refused`, so no error is left in the
  // state.
  expect([client.isRunning(), client.getState().conn]).toEqual([false, 'idle']);

  client.setForeground(true);
  client.start();
  await flushPromises();
  sockets.at(-1)?.receive('connect_error', { data: { code: 'unavailable', retryInMs: 90_000 } });
  const socketCount = sockets.length;
  // The server asked for a pause of 90 seconds. After 59 seconds there must be no further socket;
  // the hello one second later goes to whichever socket is the latest then.
  await advanceTime(59_000);
  expect(sockets).toHaveLength(socketCount);
  await advanceTime(1_000);
  await sendHello();
  sockets.at(-1)?.receive('chat:closed', { code: 'staged', message: 'Soon' });
  expect(client.getState()).toMatchObject({ conn: 'refused', refusal: { code: 'staged', message: 'Soon' } });
  await advanceTime(120_000);
  await sendHello();
  expect(client.getState().conn).toBe('online');
});

test('after another launcher has taken over the connection, it is reclaimed when the streamer uses the chat, or after two minutes', async () => {
  const { client, sockets, receive, advanceTime, sendHello } = await openJoined();
  // Has no effect while the connection is still the client's own: there is still one socket.
  client.reconnectIfTakenOver();
  expect(sockets).toHaveLength(1);
  receive('chat:closed', { code: 'replaced' });
  expect(client.getState()).toMatchObject({ conn: 'reconnecting', isTakenOverByOtherLauncher: true });
  client.reconnectIfTakenOver();
  await sendHello();
  expect(client.getState()).toMatchObject({ conn: 'online', isTakenOverByOtherLauncher: false });
  receive('chat:closed', { code: 'replaced' });
  // 119 seconds and then 1 second lie on either side of the two-minute limit. The second socket
  // came from the reclaim by hand, the third comes from the timer.
  await advanceTime(119_000);
  expect(sockets).toHaveLength(2);
  await advanceTime(1_000);
  expect(sockets).toHaveLength(3);
  // The other launcher is still open and takes over again. So the pause before the next attempt is doubled.
  await sendHello();
  receive('chat:closed', { code: 'replaced' });
  await advanceTime(239_000);
  expect(sockets).toHaveLength(3);
  await advanceTime(1_000);
  expect(sockets).toHaveLength(4);
});

test('invalid messages from the server do not break the chat', async () => {
  const { client, receive, getShownMessages, sendHello, respond } = await openJoined([message(11, 'hi')]);
  // Used in two ways: each value is sent as the payload of an event, and the whole list serves as
  // a field whose entries are all invalid.
  const invalidValues = [
    null,
    5,
    'x',
    [],
    [null],
    {},
    { id: {}, channel: 'general', userId: [], body: 5, people: {} },
  ];
  const events = ['message', 'deleted', 'edited', 'reactions', 'activity', 'mention', 'typing', 'presence'];
  for (const event of [...events, 'name', 'features', 'reportsOpen', 'banned', 'unbanned']) {
    for (const payload of invalidValues) receive(`chat:${event}`, payload as object);
  }
  // The valid message must survive all of these events, and no handler may throw, because
  // `receive` calls the handlers directly and an error would end the test.
  expect(getShownMessages()).toEqual(['hi']);
  // Contains no usable channel, ban or limits. The client must still go online and keep `general`
  // as its channel.
  await sendHello({
    channels: invalidValues,
    limits: invalidValues,
    ban: [],
    last: 5,
    features: invalidValues,
  });
  await respond('chat:join', { ok: true, messages: invalidValues, hasMore: 'yes' });
  expect(client.getState()).toMatchObject({ conn: 'online', current: 'general' });
});

test('changes that arrive while messages are being loaded are applied to the loaded messages', async () => {
  const { client, flushPromises, sendHello, respond, receive, getShownMessages } = openClient();
  client.start();
  await flushPromises();
  await sendHello();
  // These three events overtake the response to `chat:join`. The page still has the older state,
  // so the client must remember the events: 11 is dropped, 12 gets its new text and 13 is kept
  // although the page lacks it.
  receive('chat:message', message(13, 'late'));
  receive('chat:deleted', { id: '11' });
  receive('chat:edited', { id: '12', text: 'mended' });
  await respond('chat:join', {
    ok: true,
    messages: [message(11, 'gone'), message(12, 'old')],
    hasMore: true,
  });
  expect(getShownMessages()).toEqual(['mended', 'late']);

  // Not awaited here, because the promise can settle only after the response below. Message 8 is
  // deleted in between and must not come back with the page.
  const loadOlderPage = client.loadOlder();
  receive('chat:deleted', { id: '8' });
  await respond('chat:history', { ok: true, messages: [message(7, 'seven'), message(8, 'eight')] });
  await loadOlderPage;
  expect(getShownMessages()).toEqual(['seven', 'mended', 'late']);
});

test('a message that the streamer has sent is shown once, even if responses get lost', async () => {
  const { client, respond, receive, getShownMessages, advanceTime, sendHello } = await openJoined();
  const send = (text: string) => client.send(text);
  // The server's copy arrives before the response, with a masked word.
  send('you fool');
  expect(getShownMessages()).toEqual(['pending: you fool']);
  // `u1` is the streamer's own id, so this is the server's copy of the pending message, although
  // its text differs. The response that follows carries the same id 20 and must not add it a
  // second time.
  receive('chat:message', message(20, 'you ****', 'u1'));
  await respond('chat:send', { ok: true, message: message(20, 'you ****', 'u1') });
  expect(getShownMessages()).toEqual(['you ****']);

  // The response doesn't arrive in time, but the server's copy does later.
  send('late');
  // Equal to `ackTimeoutMs` in `openClient`, so the request fails exactly now.
  await advanceTime(10_000);
  expect(getShownMessages()).toEqual(['you ****', 'failed: late']);
  receive('chat:message', message(21, 'late', 'u1'));
  expect(getShownMessages()).toEqual(['you ****', 'late']);

  // The connection breaks while "lost" is being sent. When the client is connected again, the channel already
  // contains the server's copy of "lost", which must not be shown twice.
  send('lost');
  // `receive` expects an object, but a socket reports the reason for a disconnect as a string;
  // hence the cast.
  receive('disconnect', 'transport close' as never);
  await sendHello();
  await respond('chat:join', {
    ok: true,
    messages: [20, 21, 22].map((id) => message(id, ['you ****', 'late', 'lost'][id - 20] ?? '', 'u1')),
  });
  expect(getShownMessages()).toEqual(['you ****', 'late', 'lost']);
});

type Client = ReturnType<typeof createCommunityClient>;
// Each row names a request, says whether it is sent again after a reconnection, and contains the
// call that triggers it.
test.each<[name: string, isAskedAgain: boolean, ask: (client: Client) => Promise<object>]>([
  ['chat:ban', true, (client) => client.ban('u2', 10, 'Spam')],
  ['chat:edit', true, (client) => client.edit('11', 'ho')],
  ['chat:pgTakedown', true, (client) => client.takeDownPlaygroundGame('g-1', '')],
  ['post:vote', true, ({ boardCall }) => boardCall('post:vote', { id: '1', on: true })],
  ['ticket:reply', true, ({ boardCall }) => boardCall('ticket:reply', { id: '1', body: 'hi', nonce: 'n' })],
  // These requests aren't repeated. For instance, `post:close` closes the post that is open, and the streamer
  // may have opened another one since.
  ['post:close', false, ({ boardCall }) => boardCall('post:close', {})],
  ['chat:report', false, (client) => client.report('1', 'spam')],
])('the request %s is repeated after a lost connection: %s', async (name, isRepeated, sendRequest) => {
  const { client, sentRequests, receive, sendHello, respond, advanceTime } = await openJoined();
  // Breaks the connection and greets the client again, by default as the same user. With another
  // id, the client has to treat it as a change of account.
  const interruptConnection = async (me = 'u1') => {
    receive('disconnect', 'transport close' as never);
    await sendHello({ me: { id: me, name: me } });
  };
  // Lists the payloads of the unanswered requests with this name; `respond` takes answered ones
  // out of the list.
  const payloads = () => sentRequests.filter(([known]) => known === name).map(([, payload]) => payload);
  const result = sendRequest(client);
  const [first] = payloads();
  await interruptConnection();
  // The repeated request must have the same payload as the first, including the `nonce` where
  // there is one.
  expect(payloads()).toEqual(isRepeated ? [first, first] : [first]);
  // A request is repeated only once, even if the connection breaks again.
  await interruptConnection();
  expect(payloads()).toHaveLength(isRepeated ? 2 : 1);
  if (isRepeated) {
    // Removes everything up to and including the first request, which was lost with the old
    // connection. `respond` picks the oldest, so it now answers the repeated one.
    sentRequests.splice(0, 1 + sentRequests.findIndex(([known]) => known === name));
    // If the game no longer exists, it counts as taken down.
    await respond(name, name === 'chat:pgTakedown' ? { ok: false, code: 'not-found' } : { ok: true });
    expect(await result).toEqual({ ok: true });
  } else {
    await advanceTime(10_000);
    expect(await result).toMatchObject({ ok: false, code: 'timeout' });
  }

  // Emptied in place, because the fake sockets keep adding to this same array.
  sentRequests.length = 0;
  void sendRequest(client);
  // Back as another user, the client must not repeat what `u1` asked for. The second call is made
  // as `u9` and the client returns as `u9`, so there it is `stop` that prevents the repetition.
  // That leaves one request per call, two in total.
  await interruptConnection('u9');
  void sendRequest(client);
  client.stop();
  client.start();
  await interruptConnection('u9');
  expect(payloads()).toHaveLength(2);
});

// In the first row the server never received the second "hi"; in the second row it did, as message
// 12. Since message 11 has the same text and was there before, the text alone can't tell the
// client whether its message arrived.
test.each<[there: string, page: object[], shown: string[]]>([
  ["yesterday's alone", [message(11, 'hi', 'u1')], ['hi', 'failed: hi']],
  ['both', [message(11, 'hi', 'u1'), message(12, 'hi', 'u1')], ['hi', 'hi']],
])(
  'a message that was being sent when the launcher was closed is shown as unsent after the next start: %s',
  async (_, page, getShownMessages) => {
    const closedChat = await openJoined([message(11, 'hi', 'u1')]);
    closedChat.client.send('hi');
    const [, sent] = closedChat.sentRequests.find(([name]) => name === 'chat:send') ?? [];

    // The new client gets a copy of the closed client's storage, as it would after a restart.
    const after = await openJoined(page, false, Object.fromEntries(closedChat.storage));
    expect(after.getShownMessages()).toEqual(getShownMessages);
    const unsent = after.client.getState().views.general?.messages.find(({ local }) => local)?.local;
    if (unsent) {
      after.client.retry(unsent.nonce);
      // The retry must send exactly the payload of the first attempt, with the same nonce.
      expect(await after.respond('chat:send', { ok: true, message: message(12, 'hi', 'u1') })).toEqual(sent);
    }
    expect(after.getShownMessages()).toEqual(['hi', 'hi']);
    // A third start from the latest storage shows only the page, so the message is no longer
    // stored as unsent.
    const getLastSocket = await openJoined(page, false, Object.fromEntries(after.storage));
    expect(getLastSocket.getShownMessages()).toHaveLength(page.length);
  },
);

test('an invalid message in a page does not count as the end of the history', async () => {
  // Makes 50 messages with consecutive ids: `page(101)` has 101 to 150, and `page(51)` the 50
  // before them.
  const page = (first: number) => Array.from({ length: 50 }, (_, n) => message(first + n, `${first + n}`));
  const { client, sendHello, respond } = await openJoined();
  const hasMore = () => client.getState().views.general?.hasMore;
  const loadOlderPage = async (messages: unknown[]) => {
    const loaded = client.loadOlder();
    await respond('chat:history', { ok: true, messages });
    await loaded;
  };
  await sendHello();
  // `with(7, …)` replaces the eighth message by an empty object. Only 49 valid ones remain, which
  // must not be taken for a short and therefore last page.
  await respond('chat:join', { ok: true, messages: page(101).with(7, {} as never) });
  expect(hasMore()).toBe(true);
  await loadOlderPage(page(51).with(7, {} as never));
  expect(hasMore()).toBe(true);
  // This page contains nothing new, so `hasMore` must become false. Otherwise the button would load the same
  // page again and again.
  await loadOlderPage(page(51).with(7, {} as never));
  expect(hasMore()).toBe(false);
});

test('the sixth message within ten seconds is refused, and listeners are notified when sending is possible again', async () => {
  const { client, advanceTime } = await openJoined();
  const sent = Array.from({ length: 6 }, (_, n) => client.send(String(n)));
  expect(sent.map(({ ok }) => ok)).toEqual([true, true, true, true, true, false]);
  expect(client.sendGate()?.code).toBe('rate');
  let notifications = 0;
  const stop = client.subscribe(() => notifications++);
  await advanceTime(9_999);
  // Reset so that only the next 2 milliseconds are counted. They lead from 9,999 to 10,001 and so
  // pass the end of the ten seconds.
  notifications = 0;
  await advanceTime(2);
  expect([notifications > 0, client.sendGate()]).toEqual([true, null]);
  stop();
});

test('messages after the read mark are counted as unread, except those of blocked users', async () => {
  const { client, receive, storage, respond, sendHello } = await openJoined();
  client.selectChannel('help');
  await respond('chat:join', { ok: true, messages: [] });
  const mentions: string[] = [];
  client.onMention(({ from }) => mentions.push(from));
  // The hello named 10 as the last message of `general`. So 9 isn't counted, while 11 and 12 are,
  // which makes two unread messages.
  receive('chat:activity', { channel: 'general', id: '9', userId: 'u2' });
  receive('chat:activity', { channel: 'general', id: '11', userId: 'u2' });
  receive('chat:mention', { channel: 'general', id: '11', fromId: 'u2', from: 'lee' });
  receive('chat:activity', { channel: 'general', id: '12', userId: 'u3' });
  expect([client.unreadTotals(), mentions]).toEqual([{ unread: 2, mentions: 1 }, ['lee']]);
  client.block('u3', 'troll');
  expect(client.unreadTotals().unread).toBe(1);
  // Without a connection, opening a channel doesn't mark its new messages as read, because they can't be
  // loaded.
  receive('disconnect', 'transport close' as never);
  client.setViewing('general');
  client.setViewing(null);
  expect(client.unreadTotals().unread).toBe(1);
  await sendHello({ channels: [{ id: 'general' }, { id: 'help' }] });
  client.setViewing('general');
  expect(client.unreadTotals().unread).toBe(0);
  // The mark moves to 12, although that message is from the blocked user. The key contains the
  // account's id, so each account has its own marks.
  expect(storage.get('zl-community-read:u1')).toBe('{"general":"12"}');
  client.setAccount('u9');
  expect(client.getState().blocked).toEqual([]);
});

test('a reaction is shown at once, and replaced by what the server has last sent if it fails', async () => {
  const originalMessage = message(11, 'hi', 'u2', { reactions: { like: 2 } });
  const { client, sentRequests, respond, receive, sendHello, advanceTime } = await openJoined([
    originalMessage,
  ]);
  // `mine` is undefined, not an empty list, when the streamer has no reaction on the message.
  const reactions = () => {
    const { reactions: counts, myReactions: ownReactions } = client.findMessage('11') ?? {};
    return { counts, mine: ownReactions };
  };
  const refused = client.react('11', 'like');
  expect(reactions()).toEqual({ counts: { like: 3 }, mine: ['like'] });
  await respond('chat:react', { ok: false, code: 'rate' });
  expect(await refused).toEqual({ ok: false, code: 'rate' });
  expect(reactions()).toEqual({ counts: { like: 2 }, mine: undefined });

  void client.react('11', 'like');
  void client.react('11', 'fire');
  // Arrives while both reactions are unanswered. When they time out, the counts must become the 7
  // sent here, not the 2 from before the clicks.
  receive('chat:reactions', { id: '11', counts: { like: 7 } });
  await advanceTime(10_000);
  expect(reactions()).toEqual({ counts: { like: 7 }, mine: undefined });

  // The connection breaks. When the client is connected again, the server sends the message once more, now
  // with the streamer's reaction.
  sentRequests.length = 0;
  void client.react('11', 'fire');
  receive('disconnect', 'transport close' as never);
  await sendHello();
  const reactRequests = sentRequests.filter(([name]) => name === 'chat:react').map(([, payload]) => payload);
  // The first request and its repetition after the reconnection. `on: true` states the wanted
  // result, so both are identical.
  expect(reactRequests).toEqual(Array(2).fill({ id: '11', emoji: 'fire', on: true }));
  const messages = [{ ...originalMessage, reactions: { fire: 1, like: 9 }, myReactions: ['fire'] }];
  await respond('chat:join', { ok: true, messages });
  // The repeated request now times out as well. This must not undo the reaction, because the newer
  // page already contains it.
  await advanceTime(10_000);
  expect(reactions()).toEqual({ counts: { fire: 1, like: 9 }, mine: ['fire'] });
});

test('an edit that the server had already made is shown, and an edit without a change does not mark the message as edited', async () => {
  const { client, respond, getShownMessages } = await openJoined([
    message(11, 'you ****', 'u1'),
    message(12, 'hi', 'u1'),
  ]);
  // Both responses say `unchanged`. For 11 the server has the masked form of the same text, so the
  // masked text stays; for 12 it already has "ho", so that replaces "hi".
  for (const [id, text] of Object.entries({ 11: 'you fool', 12: 'ho' })) {
    const edited = client.edit(id, text);
    await respond('chat:edit', { ok: true, unchanged: true });
    expect(await edited).toEqual({ ok: true });
  }
  expect(getShownMessages()).toEqual(['you ****', 'ho']);
  expect(client.findMessage('11')).not.toHaveProperty('editedAt');
});

// The rows show that runs of spaces shrink to one, that at most one blank line remains in a row,
// that the seventh and later line breaks become spaces, and that invisible control characters are
// removed.
test.each([
  ['  hello   world\t', 'hello world'],
  ['a\r\n\r\n\r\nb', 'a\n\nb'],
  ['1\n2\n3\n4\n5\n6\n7\n8\n9\n10', '1\n2\n3\n4\n5\n6\n7 8 9 10'],
  ['a\u202eb\u200b', 'ab'],
])('%j is sent as %j', (input, sent) => {
  expect(cleanChatText(input)).toBe(sent);
});

test('quotes are shortened, and a message with masked words is recognised', () => {
  expect([quotePreview('x'.repeat(121)), quotePreview('x'.repeat(120))]).toEqual([
    `${'x'.repeat(120)}…`,
    'x'.repeat(120),
  ]);
  // The number of asterisks needn't match the word's length, as `***` for "fool" shows, but a word
  // that is only partly masked doesn't count.
  expect([
    sameMaskedText('a fool', 'a ****'),
    sameMaskedText('fool', '***'),
    sameMaskedText('fool', 'f*o'),
  ]).toEqual([true, true, false]);
});

test.each<[body: string, mentions: string[]]>([
  ['hi @bob.', ['@bob']],
  ['@bobby and mail@bob', ['@bobby']],
  ['@bob.smith @@bob (@BOB)', ['@BOB']],
  // "İ" becomes two characters in lower case, which must not move the positions behind it.
  ['İİİ @bob!', ['@bob']],
  [Array(11).fill('@bob').join(' '), Array<string>(10).fill('@bob')],
])('%s mentions %j', (body, mentions) => {
  const segments = chatSegments(body, { names: ['bob', 'bobby'], me: null });
  // Joined together, the segments must give the body again, so no character is lost or doubled.
  expect(segments.map(({ text }) => text).join('')).toBe(body);
  expect(segments.flatMap(({ kind, text }) => (kind === 'mention' ? [text] : []))).toEqual(mentions);
  expect(mentionsMe({ userId: 'x', body }, { id: 'y', name: 'bob' })).toBe(
    mentions.some((name) => name.toLowerCase() === '@bob'),
  );
});

test('links to other sites are only recognised with `trustLinks`, and without trailing punctuation', () => {
  const links = (trustLinks: boolean) =>
    chatSegments('(see example.com/a), or c++ at 5.30', { names: [], me: null, trustLinks })
      .filter(({ kind }) => kind === 'link')
      .map(({ text }) => text);
  // The link loses the `),` behind it, and neither `c++` nor `5.30` is taken for a link.
  expect([links(false), links(true)]).toEqual([[], ['example.com/a']]);
});

test('the suggested name does not reveal the email address', () => {
  // "Anna Maria" differs from the address's `anna_maria` only in case and separator. The result is
  // the second candidate, without its `@`.
  expect(suggestChatName(['Anna Maria', '@anna.m'], 'anna_maria@example.com')).toBe('anna.m');
  // Two characters are too few and 25 too many. A dot can't come first, and underscores alone
  // aren't a name, but two dots inside one are allowed.
  expect(['a..b', '___', '.abc', 'ab', 'x'.repeat(25)].map(isValidChatName)).toEqual([
    true,
    false,
    false,
    false,
    false,
  ]);
});

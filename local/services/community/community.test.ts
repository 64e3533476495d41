/*
 * Tests the community over real Socket.IO connections to local services that run on a temporary
 * folder. `beforeEach` starts the services with an empty folder, and `connectPerson` signs an
 * account in, connects it and returns helpers that send requests and wait for events. The helpers
 * share `services`, `time`, `tokens` and `sockets`, which `afterEach` closes or resets. A test has
 * to start waiting for an event before the step that triggers it, because an event that arrives
 * without a listener is lost.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { io, type Socket } from 'socket.io-client';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { startLocalServices, type LocalServices } from '../index.ts';

/**
 * Stays the same when a test restarts the services, which is how saved data can be checked.
 */
let dataDir: string;
let services: LocalServices;
/**
 * While this is undefined, the services follow the real clock. A number stops their clock at that
 * moment. They read it through a closure, so a change also reaches services that are already
 * running.
 */
let time: number | undefined;
const sockets: Socket[] = [];

/**
 * Replaces `services`, so the helpers read the addresses from it on each call and keep no copies.
 */
const startServices = async () => {
  services = await startLocalServices({ dataDir, packagesDir: dataDir, now: () => time ?? Date.now() });
};
beforeEach(async () => {
  dataDir = mkdtempSync(join(tmpdir(), 'zanderloop-community-'));
  await startServices();
});
// The folder is removed last, once `close` has resolved, because the services keep their data in
// it. `splice(0)` returns the sockets and empties the list at once, so the next test starts with
// none.
afterEach(async () => {
  time = undefined;
  tokens.clear();
  for (const socket of sockets.splice(0)) socket.disconnect();
  await services.close();
  rmSync(dataDir, { recursive: true });
});

type EventData = Record<string, unknown>;

/** Access tokens by email. They still work after a restart of the services. */
const tokens = new Map<string, string>();
/**
 * Signs up first and takes the token from the password request that follows. The reply to the
 * signup is ignored.
 */
async function signIn(email: string) {
  const post = async (path: string) => {
    const response = await fetch(`${services.launcherEnvironment.ZANDERLOOP_ACCOUNTS_URL}/auth/v1/${path}`, {
      method: 'POST',
      body: JSON.stringify({ email, password: 'secret-1' }),
    });
    return (await response.json()) as { access_token: string };
  };
  await post('signup');
  const { access_token: token } = await post('token?grant_type=password');
  tokens.set(email, token);
  return token;
}

/**
 * Resolves for refused connections too: `hello` is then the connection error, whose `data` holds
 * the code of the refusal. An account that has signed in before reuses its token, so one email can
 * have several connections.
 */
async function connectPerson(email: string) {
  const token = tokens.get(email) ?? (await signIn(email));
  // Without `reconnection: false`, a launcher that was replaced could connect again and push out
  // its successor. `forceNew` gives each person a connection of their own, where the client
  // library could otherwise share one between sockets with the same address.
  const socket = io(`${services.launcherEnvironment.ZANDERLOOP_REALTIME_URL}/community`, {
    auth: { token, proto: 3 },
    reconnection: false,
    forceNew: true,
  });
  sockets.push(socket);
  const waitForEvent = (event: string) => new Promise<EventData>((resolve) => socket.once(event, resolve));
  // The event that doesn't come leaves its promise pending, so a refusal ends the wait as well as
  // a greeting does.
  const hello = await Promise.race([waitForEvent('chat:hello'), waitForEvent('connect_error')]);
  const sendRequest = (name: string, payload: object = {}) =>
    socket.emitWithAck(name, payload) as Promise<EventData>;
  // The nonce defaults to the text, so the same text sent twice counts as one message that arrived
  // twice. `moreFields` comes last and can replace the nonce or the channel.
  const send = (body: string, moreFields: object = {}) =>
    sendRequest('chat:send', { channel: 'general', body, nonce: body, ...moreFields });
  return { hello, waitForEvent, sendRequest, send };
}

test('a message that is sent twice is saved once, reaches everybody in the channel, and survives a restart', async () => {
  const mia = await connectPerson('mia@example.com');
  const tom = await connectPerson('tom@example.com');
  expect(await mia.sendRequest('chat:setName', { name: 'mia.plays' })).toMatchObject({ ok: true });
  await tom.sendRequest('chat:join', { channel: 'general' });
  const messageReceived = tom.waitForEvent('chat:message');
  // The elements are awaited in order, so the second message leaves only after the first has its
  // reply.
  const [firstReply, secondReply] = [
    await mia.send('hello there, dang'),
    await mia.send('hello there, dang'),
  ];
  expect(await messageReceived).toMatchObject({ name: 'mia.plays', body: 'hello there, ****' });
  // Equal replies include equal ids: the second request got the saved message back.
  expect(secondReply).toEqual(firstReply);

  const mention = mia.waitForEvent('chat:mention');
  const { id } = firstReply.message as { id: string };
  await tom.send('welcome', { replyTo: id });
  expect(await mention).toMatchObject({ channel: 'general', kind: 'reply', snippet: 'welcome' });

  await services.close();
  await startServices();
  const returnedMia = await connectPerson('mia@example.com');
  const { messages } = await returnedMia.sendRequest('chat:join', { channel: 'general' });
  // The reply can contain other messages too, so only the presence of these two is checked.
  expect((messages as EventData[]).map(({ body }) => body)).toEqual(
    expect.arrayContaining(['hello there, ****', 'welcome']),
  );
});

test('refuses messages, names and edits that break the rules, with the right reason', async () => {
  // A stopped clock makes the waiting times and dates below exact.
  time = Date.parse('2026-12-01T12:00:00Z');
  const mia = await connectPerson('mia@example.com');
  const sendAndGetCode = async (body: string, moreFields?: object) => (await mia.send(body, moreFields)).code;
  expect(await sendAndGetCode('x'.repeat(501))).toBe('too-long');
  // The full stop that ends the sentence isn't part of the reported link.
  expect(await mia.send('see www.example.com.')).toMatchObject({ code: 'link', match: 'www.example.com' });
  expect(await sendAndGetCode('buy scamcoin now')).toBe('filtered');
  expect(await sendAndGetCode('hi', { channel: 'announcements' })).toBe('readonly');
  const { message } = (await mia.send('one')) as { message: { id: string } };
  // With another nonce this is a new message, not a repeated delivery, so the repeated text itself
  // is refused.
  expect(await sendAndGetCode('one', { nonce: 'other' })).toBe('duplicate');
  for (const body of ['two', 'three', 'four', 'five']) expect(await sendAndGetCode(body)).toBeUndefined();
  // No time has passed since "one", so the wait can be compared as an exact number.
  expect(await mia.send('six')).toMatchObject({ code: 'rate', retryAfterMs: 10_000 });

  // An undefined code means that the name was accepted. That name comes last, because the change
  // starts the cooldown that is checked at the end.
  for (const [name, code] of [
    ['mira_plays', 'taken'],
    ['zanderloop_fan', 'reserved'],
    ['.mia', 'invalid'],
    ['mia', undefined],
  ]) {
    expect((await mia.sendRequest('chat:setName', { name })).code).toBe(code);
  }
  // Moves the clock from 12:00 to 12:16, when "one" is too old to edit.
  time += 16 * 60_000;
  expect((await mia.sendRequest('chat:edit', { id: message.id, text: 'uno' })).code).toBe('too-old');
  // The cooldown runs for 24 hours from the change at 12:00, not from this attempt at 12:16.
  expect(await mia.sendRequest('chat:setName', { name: 'mia2' })).toMatchObject({
    code: 'cooldown',
    until: '2026-12-02T12:00:00.000Z',
  });
});

test('can close for everybody or for one account, and each account can connect only one launcher', async () => {
  const mia = await connectPerson('mia@example.com');
  const firstClosed = mia.waitForEvent('chat:closed');
  const secondConnection = await connectPerson('mia@example.com');
  expect(await firstClosed).toMatchObject({ code: 'replaced' });
  const secondClosed = secondConnection.waitForEvent('chat:closed');
  services.testControls.closeCommunity();
  expect(await secondClosed).toMatchObject({ code: 'staged' });
  expect((await connectPerson('mia@example.com')).hello).toMatchObject({ data: { code: 'staged' } });
  // A closed community refuses everybody before it looks at single accounts, so it has to open
  // before the code "revoked" can appear.
  services.testControls.openCommunity();
  services.testControls.excludeFromCommunity('mia@example.com', 'Spam');
  expect((await connectPerson('mia@example.com')).hello).toMatchObject({
    data: { code: 'revoked', message: 'Spam' },
  });
  services.testControls.setCommunityVersion(1);
  // Mia is still excluded, so another account reads the new version from the greeting.
  expect((await connectPerson('admin@example.com')).hello).toMatchObject({ proto: 1, me: { admin: true } });
});

test('saves a repeated suggestion once, and shows a ticket only to its author and the team', async () => {
  const mia = await connectPerson('mia@example.com');
  const tom = await connectPerson('tom@example.com');
  const suggestion = { title: 'More hats', body: 'For everyone.', nonce: 'n1' };
  const [firstReply, secondReply] = [
    await mia.sendRequest('post:create', suggestion),
    await mia.sendRequest('post:create', suggestion),
  ];
  expect(secondReply).toEqual(firstReply);
  const { id } = firstReply.post as { id: string };
  // Tom votes once and the count is 2, so the suggestion had one vote before his.
  expect(await tom.sendRequest('post:vote', { id, on: true })).toMatchObject({ votes: 2 });
  expect(await tom.sendRequest('post:pin', { id, pinned: true })).toMatchObject({ code: 'forbidden' });
  expect(await tom.sendRequest('post:delete', { id })).toMatchObject({ code: 'forbidden' });

  const { ticket } = await mia.sendRequest('ticket:create', {
    subject: 'Help',
    category: 'bug',
    body: 'It broke',
  });
  const ticketId = (ticket as { id: string }).id;
  // The code is "not-found" and not "forbidden", so the reply doesn't reveal that the ticket
  // exists.
  expect(await tom.sendRequest('ticket:get', { id: ticketId })).toMatchObject({ code: 'not-found' });
  const admin = await connectPerson('admin@example.com');
  const nextMessage = mia.waitForEvent('ticket:message');
  await admin.sendRequest('ticket:reply', { id: ticketId, body: 'Mended' });
  expect(await nextMessage).toMatchObject({ ticketId, message: { staff: true, body: 'Mended' } });
  expect(await mia.sendRequest('ticket:get', { id: ticketId })).toMatchObject({
    ticket: { status: 'answered' },
  });
});

test('admins receive reports, ban people and filter words', async () => {
  const mia = await connectPerson('mia@example.com');
  const admin = await connectPerson('admin@example.com');
  const { message } = (await mia.send('buy my course')) as { message: { id: string; userId: string } };
  const reportCountReceived = admin.waitForEvent('chat:reportsOpen');
  const tom = await connectPerson('tom@example.com');
  await tom.sendRequest('chat:report', { id: message.id, reason: 'spam' });
  // Tom sends one report, so the count includes another that was already open.
  expect(await reportCountReceived).toEqual({ count: 2 });
  expect(await tom.sendRequest('chat:reports')).toMatchObject({ code: 'forbidden' });
  const banned = mia.waitForEvent('chat:banned');
  const ban = { userId: message.userId, minutes: 10, reason: 'Spam', purge: true };
  // `purge` also deletes what the person wrote, here the one message from above.
  expect(await admin.sendRequest('chat:ban', ban)).toMatchObject({ ok: true, removed: 1 });
  expect(await banned).toMatchObject({ reason: 'Spam' });
  // A ban leaves the connection open: Mia still gets replies, but her messages are refused.
  expect(await mia.send('but why')).toMatchObject({ code: 'banned' });
  // A term that can't be used is returned in `ignored`, and the rest of the list still takes
  // effect, as the next message shows.
  expect(await admin.sendRequest('chat:filterSet', { block: ['pumpkin', '!!'], mask: [] })).toMatchObject({
    ignored: [{ term: '!!' }],
  });
  expect(await tom.send('a pumpkin')).toMatchObject({ code: 'filtered' });
});

test('replies to malformed requests without crashing', async () => {
  const mia = await connectPerson('mia@example.com');
  // Survives the transfer as plain JSON, but throws a TypeError when code converts it to a string
  // or a number, because its `toString` isn't a function.
  const invalidValue = { toString: 1 };
  // `__proto__` as a sort order finds something on a plain object even though nobody defined it
  // there.
  const nonsense = {
    id: invalidValue,
    channel: invalidValue,
    since: { general: invalidValue },
    sort: '__proto__',
    offset: invalidValue,
  };
  const names = ['send', 'edit', 'react', 'setName', 'history', 'unread', 'report', 'delete', 'gameCard'];
  const requests = [
    ...names.map((name) => `chat:${name}`),
    'post:list',
    'post:get',
    'post:vote',
    'ticket:get',
  ];
  // Each request goes out twice. The second has a valid channel, so that handlers get past that
  // check and reach the other fields. Either value of `ok` passes: what counts is that a reply
  // arrives.
  for (const name of requests) {
    expect(await mia.sendRequest(name, nonsense), name).toHaveProperty('ok');
    expect(
      await mia.sendRequest(name, { ...nonsense, channel: 'general', before: invalidValue }),
      name,
    ).toHaveProperty('ok');
  }
});

/*
 * Supplies the disturbances of a simulated busy evening as a record of named functions, each of
 * which makes something happen to the running launcher when it is called. They take three routes:
 * the test controls of the services, messages that Electron's main process sends to its windows,
 * and calls through the page's own bridge to the main process. Many share one counter, so that
 * texts and some values differ from call to call. Nothing here runs by itself: the caller decides
 * when each function is called.
 */
import { PAGE_IDS } from '../../src/renderer/src/app/pageIds.ts';
import type { EventChannel, MessagesFromMain } from '../../src/shared/channels.ts';
import type { SettingKey } from '../../src/shared/records/launcher.ts';
import type { OpenedLauncher, TestComputers } from '../startServicesForTestComputers.ts';

export const GAME = 'kite-loop';
const GAME_RUNS = { game: true, gameId: GAME };

/** For each page of the launcher, a notice whose button opens that page. */
export const PAGE_NOTICES = PAGE_IDS.map((id) => ({
  id,
  title: `About ${id}`,
  action_url: `page:${id}`,
  action_label: `Open ${id}`,
}));

/**
 * Returns what arrives by itself on a busy evening, by name. Calling the functions in this order lets connections drop
 * and return, and games start and end.
 */
export function createArrivals(
  { app, page }: OpenedLauncher,
  { testControls }: TestComputers['services'],
  email: string,
): Readonly<Record<string, () => unknown>> {
  const { actInRoom, postInCommunity, sendCommunityRequest, setLauncherStatus } = testControls;
  let count = 0;
  // Raises the count before using it, so no text comes twice, and the length varies in a cycle of
  // nine: call 1 gives "of many " once, call 8 eight times, call 9 not at all.
  const createText = () => `Number ${(count += 1)} ${'of many '.repeat(count % 9)}`;

  /** Sends a message of the main process to all pages. */
  const sendToPages = <Name extends EventChannel>(channel: Name, ...args: MessagesFromMain[Name]) =>
    app.evaluate(
      ({ BrowserWindow }, [name, values]) => {
        // This callback runs in the main process and can't see the variables around it, so the
        // channel and its values are passed in as an argument.
        for (const { webContents } of BrowserWindow.getAllWindows()) webContents.send(name, ...values);
      },
      [channel, args] as const,
    );
  /** Changes the settings of the game as a sync with another computer does. */
  const syncGameSettings = (key: SettingKey, settings: unknown) =>
    page.evaluate(
      async ([settingKey, gameId, gameSettings]) => {
        const ipc = window.desktop?.ipc;
        // The current settings are read first, so that the object applied below keeps the entries
        // of the other games and replaces only the one of this game.
        const allSettings = await ipc?.invoke('cloud:get-local', settingKey);
        await ipc?.invoke('cloud:apply', settingKey, { ...allSettings, [gameId]: gameSettings });
      },
      [key, GAME, settings] as const,
    );
  const newGifts: MessagesFromMain['gifts:catalog'][0]['gifts'] = [];
  const sendUnknownGift = () => {
    // Uses the length before the push, so the ids run 990000, 990001 and so on without repeating.
    const id = 990_000 + newGifts.length;
    newGifts.push({ id, name: `A new gift ${id}`, coins: 1, imageUrl: '' });
    // Each message carries the whole list so far, not just the newest gift.
    return sendToPages('gifts:catalog', {
      gifts: newGifts,
      learnedIds: newGifts.map((gift) => gift.id),
      capturedAt: null,
    });
  };
  // The name and the ids are fixed when the record is built, but the texts are created on each
  // call. The requests are not returned, so awaiting such an arrival does not wait for them.
  const replyToAll = (name: string, request: string, ids: readonly number[]) => () => {
    for (const id of ids)
      sendCommunityRequest(name, request, { id: String(id), body: createText(), nonce: createText() });
  };

  // Object.entries returns these keys in the order written here, and some entries rely on it:
  // "settings:stuck" is sent as true before it is sent as false.
  return {
    gift: () => actInRoom({ do: 'gift', gift: 5655, count: 3 }),
    message: () => postInCommunity('kofi.plays', 'general', createText()),
    likes: () => actInRoom({ do: 'like' }),
    'unknown gift': sendUnknownGift,
    suggestion: () =>
      sendCommunityRequest(createText(), 'post:create', {
        title: createText(),
        body: 'Please',
        nonce: createText(),
      }),
    'message in another channel': () => postInCommunity('tomasz_tv', 'lounge', createText()),
    'another game starts': () => sendToPages('game:running-status', { game: true, gameId: 'cube-meld' }),
    follow: () => actInRoom({ do: 'follow' }),
    // Sends the page notices again behind the new one, so that the status still holds the buttons
    // that open the pages.
    notice: () =>
      setLauncherStatus({ notices: [{ id: createText(), title: createText() }, ...PAGE_NOTICES] }),
    'replies to tickets': replyToAll('Nora', 'ticket:reply', [1041, 1042, 1043, 1044, 1045]),
    'the community closes': () => testControls.closeCommunity({ code: 'unavailable', retryInMs: 100 }),
    'the room disconnects': () => actInRoom({ do: 'drop' }),
    'a download continues': () =>
      sendToPages('games:download-progress', {
        gameId: 'halo-stairs',
        status: 'downloading',
        percent: count % 100,
      }),
    'the community opens': () => testControls.openCommunity(),
    'settings can’t be saved': () => sendToPages('settings:stuck', true),
    chat: () => actInRoom({ do: 'chat' }),
    'the game ends': () => sendToPages('game:running-status', { game: false, gameId: null }),
    'synced settings': () => syncGameSettings('gift-bindings', { rose: 5655 + (count % 2) }),
    'big gift': () => actInRoom({ do: 'gift', gift: 11046 }),
    'settings are saved': () => sendToPages('settings:stuck', false),
    'the game crashes': () => sendToPages('game:crashed', GAME),
    tokens: () => testControls.pay(email, { tokens: 5 }),
    ticket: () =>
      sendCommunityRequest(createText(), 'ticket:create', {
        subject: createText(),
        body: 'Help',
        nonce: createText(),
      }),
    'second message': () => postInCommunity('emma_ontour', 'general', createText()),
    'the game starts': () => sendToPages('game:running-status', GAME_RUNS),
    'maintenance of a game': () =>
      setLauncherStatus({ games: { 'cube-meld': { status: count % 2 ? 'hidden' : 'active' } } }),
    'gift box': () => testControls.sendGiftBox(email),
    'replies to suggestions': replyToAll('viewer', 'post:reply', [1, 2, 3, 4, 5, 6, 7, 8, 9]),
  };
}

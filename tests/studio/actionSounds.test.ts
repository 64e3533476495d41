import type { Browser, Frame, Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type {} from '../../local/games/page/main.ts';
import type { RoomCommand } from '../../local/room/roomEvents.ts';
import type { GiftEvent } from '../../src/shared/records/live.ts';
import type { SoundRule, SoundTrigger } from '../../src/shared/records/sounds.ts';
import { openPageWithoutDrawingAndSound } from '../browser.ts';
import {
  connectToCaptureWindow,
  connectToGamePage,
  installGame,
  launchGame,
  startLauncherWithServices,
  type LauncherWithServices,
} from '../startLauncherWithServices.ts';
import { findWidgetFrame } from '../findWidgetFrame.ts';

declare global {
  interface Window {
    /** The sounds that the page has played, with their volume: "coin 0.5". */
    sounds: string[];
  }
}

const ROSE = 5655;
const ROSA = 8913;
const FINGER_HEART = 5487;
const GALAXY = 11046;

let launcherWithServices: LauncherWithServices;
let game: Page;
let overlayPages: Page[];
const childBrowsers: Browser[] = [];
/** The frames that play the sounds, in the capture window and in the web source. */
let soundFrames: Frame[];

const createRule = (
  gameId: string,
  actionId: string | undefined,
  pack: string,
  trigger: SoundTrigger,
): SoundRule => ({
  id: `r_${gameId}_${pack}`,
  gameId,
  ...(actionId !== undefined && { actionId }),
  soundId: `pack:${pack}`,
  volume: 50,
  cooldownMs: 0,
  trigger,
});
const anyTrigger: SoundTrigger = { type: 'gift' };
const RULES = [
  createRule('pixie-climb', 'rainbow', 'coin', anyTrigger),
  createRule('pixie-climb', 'giant', 'thunder', anyTrigger),
  createRule('pixie-climb', 'cheer', 'tada', anyTrigger),
  createRule('pixie-climb', 'heckle', 'boing', anyTrigger),
  createRule('pixie-climb', 'reaper', 'laser', anyTrigger),
  createRule('pixie-climb', 'custom_gone', 'siren', { type: 'likes', threshold: 1 }),
  createRule('cube-meld', 'cheer', 'cow_moo', anyTrigger),
  createRule('cube-meld', 'rose', 'rooster', anyTrigger),
  createRule('*', undefined, 'fanfare', { type: 'anygift', minCoins: 15 }),
  createRule('*', undefined, 'chime', { type: 'likes', threshold: 50 }),
];

async function startGame(gameId: string) {
  await launchGame(launcherWithServices, gameId);
  const child = await connectToGamePage(launcherWithServices, gameId);
  game = child.game;
  // Connect only in the first game: the launcher then stays connected, and passes the events to all later
  // games.
  if (childBrowsers.length === 0) {
    await game.getByPlaceholder('your TikTok name').fill('@practice');
    await game.getByRole('button', { name: 'Connect' }).click();
  }
  childBrowsers.push(child.browser);
  await game.getByRole('button', { name: 'Leave' }).waitFor();
}

const recordSounds = (soundFrame: Frame) =>
  soundFrame.evaluate(() => {
    window.sounds = [];
    HTMLMediaElement.prototype.play = function (this: HTMLMediaElement) {
      window.sounds.push(`${this.src.replace(/.*\/|\.mp3/g, '')} ${this.volume}`);
      return Promise.resolve();
    };
  });

beforeAll(async () => {
  launcherWithServices = await startLauncherWithServices({ isPackaged: true });
  await installGame(launcherWithServices, 'pixie-climb');
  await startGame('pixie-climb');
  overlayPages = await openOverlayPages();
});
afterAll(async () => {
  await Promise.all(childBrowsers.map((browser) => browser.close()));
  await launcherWithServices?.close();
});

/** Opens the capture window and a web source, both with a wheel that the gift "Rosa" spins. */
async function openOverlayPages(): Promise<Page[]> {
  const { page } = launcherWithServices;
  const url = await page.evaluate(async (rules) => {
    await window.api?.setSoundRules(rules);
    window.desktop?.ipc.send('studio:open-overlay', { gameId: 'pixie-climb' });
    return (await window.api?.linkOverlayStart({}))?.url ?? '';
  }, RULES);
  const capture = await connectToCaptureWindow(launcherWithServices);
  childBrowsers.push(capture.browser);
  const webSource = await openPageWithoutDrawingAndSound({ viewport: { width: 960, height: 1008 } });
  await webSource.goto(url);
  await page.evaluate(async (rosa) => {
    const library = await window.desktop?.ipc.invoke('studio:get-asset-library');
    const { url: address = '' } = library?.find(({ kind }) => kind === 'wheel') ?? {};
    const query = `gift=${rosa}&wg=pixie-climb&n=2&a1=reaper&a2=reaper&spin=1500&id=w`;
    for (const mode of ['window', 'link'] as const)
      window.desktop?.ipc.send('studio:update-overlay-layout', {
        mode,
        layout: [{ id: 'w', url: `${address}?${query}`, x: 0, y: 0, width: 620, height: 720 }],
      });
  }, ROSA);
  return [capture.page, webSource];
}

async function recordAllSounds() {
  await Promise.all(overlayPages.map((surface) => findWidgetFrame(surface, 'wheel.html')));
  soundFrames = await Promise.all(overlayPages.map((surface) => findWidgetFrame(surface, 'sound_engine')));
  await Promise.all(soundFrames.map(recordSounds));
}

type ReceivedMessage = (typeof window.received)[number];
const isOnChannel =
  (channel: string) =>
  ({ channel: receivedChannel }: ReceivedMessage) =>
    receivedChannel === channel;
/**
 * Whether this is a single gift, or the message that ends a streak. That one follows some seconds after the
 * last gift.
 */
const isEndOfGift = ({ channel, payload }: ReceivedMessage) => {
  const { giftType, repeatEnd } = payload as GiftEvent;
  return channel === 'tiktok:gift' && (giftType !== 1 || repeatEnd);
};

/**
 * Runs `trigger` and waits until its last message has reached the game. Returns the actions that the game has
 * played, and the sounds of the surfaces.
 */
async function collectPlayed(trigger: () => unknown, isLastMessage: (message: ReceivedMessage) => boolean) {
  await game.evaluate(() => ([window.received, window.played] = [[], []]));
  await trigger();
  const waitForMessage = (isWanted: typeof isLastMessage) =>
    expect.poll(async () => (await game.evaluate(() => window.received)).some(isWanted)).toBe(true);
  await waitForMessage(isLastMessage);
  // Send a chat message and wait for it: by then, the actions that the launcher has fired have arrived as
  // well.
  createRoomAction({ do: 'chat', text: 'gg', from: 'rui.pt' })();
  await waitForMessage(isOnChannel('tiktok:chat'));
  await launcherWithServices.page.evaluate(() => window.api?.testSound('pack:blip', 100));
  const sounds = await Promise.all(
    soundFrames.map(async (soundFrame) => {
      await soundFrame.waitForFunction(() => window.sounds.includes('blip 1'));
      return soundFrame.evaluate(() => window.sounds.splice(0).slice(0, -1));
    }),
  );
  const playedActionIds = await game.evaluate(() => window.played.map(({ actionId }) => actionId));
  expect(sounds[1]?.toSorted()).toEqual(sounds[0]?.toSorted());
  return { played: playedActionIds, sounds: sounds[0]?.toSorted() };
}
const createRoomAction = (command: RoomCommand) => () =>
  launcherWithServices.services.testControls.actInRoom(command);
const sendGift = (gift: number, count = 1) =>
  collectPlayed(createRoomAction({ do: 'gift', gift, count, from: 'rui.pt' }), isEndOfGift);
const sendLikes = (count: number) =>
  collectPlayed(createRoomAction({ do: 'like', count, from: 'rui.pt' }), isOnChannel('tiktok:like'));

test('the sound of a gift’s action plays once on each surface, and the sound for any gift once the whole streak is worth enough', async () => {
  await recordAllSounds();
  expect(await sendGift(ROSE)).toEqual({ played: ['rainbow'], sounds: ['coin 0.5'] });
  expect(await sendGift(FINGER_HEART, 4)).toEqual({ played: [], sounds: ['fanfare 0.5'] });
  // Send roses between the two gifts that play a fanfare: a fanfare that follows another too soon is skipped.
  expect(await sendGift(ROSE, 3)).toEqual({
    played: Array(3).fill('rainbow'),
    sounds: Array(3).fill('coin 0.5'),
  });
  expect(await sendGift(GALAXY)).toEqual({ played: ['giant'], sounds: ['fanfare 0.5', 'thunder 0.5'] });
});

test('sounds also play for actions that are fired by likes, a follow or a wheel', async () => {
  expect(await sendLikes(19)).toEqual({ played: [], sounds: [] });
  expect(await sendLikes(1)).toEqual({ played: ['cheer'], sounds: ['tada 0.5'] });
  expect(await sendLikes(45)).toEqual({ played: ['cheer', 'cheer'], sounds: ['chime 0.5', 'tada 0.5'] });
  const follow = createRoomAction({ do: 'follow', from: 'rui.pt' });
  expect(await collectPlayed(follow, isOnChannel('tiktok:follow'))).toEqual({
    played: ['heckle'],
    sounds: ['boing 0.5'],
  });
  const wheelGift = createRoomAction({ do: 'gift', gift: ROSA, from: 'rui.pt' });
  expect(await collectPlayed(wheelGift, isOnChannel('actions:test-fire'))).toEqual({
    played: ['eagle', 'reaper'],
    sounds: ['laser 0.5'],
  });
});

test('sounds that are tested in Studio play as loud as on the stream', async () => {
  const windowOpened = launcherWithServices.launcher.app.waitForEvent('window');
  await launcherWithServices.page.evaluate(() =>
    window.desktop?.ipc.send('launch-studio', { gameId: 'pixie-climb' }),
  );
  const studio = await windowOpened;
  await studio.getByRole('button', { name: /^Actions/ }).click();
  const card = studio.getByRole('group', { name: 'Reaper', exact: true });
  const clickTest = () => card.getByRole('button', { name: 'Test' }).click();
  expect(await collectPlayed(clickTest, isOnChannel('actions:test-fire'))).toEqual({
    played: ['reaper'],
    sounds: ['laser 0.5'],
  });
  await studio.getByRole('button', { name: /^Sounds/ }).click();
  const row = studio.getByRole('listitem').filter({ hasText: 'Reaper' });
  await row.getByRole('button', { name: 'Play it on your stream' }).click();
  expect(await sendLikes(1)).toEqual({ played: [], sounds: ['laser 0.5'] });
});

test('the next game counts likes from zero and has its own sounds', async () => {
  await sendLikes(10);
  await installGame(launcherWithServices, 'cube-meld');
  await startGame('cube-meld');
  expect(await sendLikes(15)).toEqual({ played: [], sounds: [] });
  expect(await sendLikes(5)).toEqual({ played: ['cheer'], sounds: ['cow_moo 0.5'] });
  expect(await sendGift(ROSE)).toEqual({ played: ['rose'], sounds: ['rooster 0.5'] });
});

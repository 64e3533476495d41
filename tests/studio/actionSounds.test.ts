import type { Browser, Frame, Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type {} from '../../local/games/page/main.ts';
import type { RoomCommand } from '../../local/room/roomEvents.ts';
import type { GiftEvent } from '../../src/shared/records/live.ts';
import type { SoundRule, SoundTrigger } from '../../src/shared/records/sounds.ts';
import { openUnseen } from '../browser.ts';
import {
  connectToCapturePage,
  connectToGamePage,
  installGame,
  launchGame,
  startJourney,
  type Journey,
} from '../startJourney.ts';
import { frameOf } from './frameOf.ts';

declare global {
  interface Window {
    /** What the page has played, and how loud. */
    sounds: string[];
  }
}

const ROSE = 5655;
const ROSA = 8913;
const FINGER_HEART = 5487;
const GALAXY = 11046;

let journey: Journey;
let game: Page;
let surfaces: Page[];
const children: Browser[] = [];
/** The pages that play the sounds: the capture window's, and the link's in streaming software. */
let engines: Frame[];

const rule = (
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
const none: SoundTrigger = { type: 'gift' };
const RULES = [
  rule('pixie-climb', 'rainbow', 'coin', none),
  rule('pixie-climb', 'giant', 'thunder', none),
  rule('pixie-climb', 'cheer', 'tada', none),
  rule('pixie-climb', 'heckle', 'boing', none),
  rule('pixie-climb', 'reaper', 'laser', none),
  rule('pixie-climb', 'custom_gone', 'siren', { type: 'likes', threshold: 1 }),
  rule('cube-meld', 'cheer', 'cow_moo', none),
  rule('cube-meld', 'rose', 'rooster', none),
  rule('*', undefined, 'fanfare', { type: 'anygift', minCoins: 15 }),
  rule('*', undefined, 'chime', { type: 'likes', threshold: 50 }),
];

async function play(gameId: string) {
  await launchGame(journey, gameId);
  const child = await connectToGamePage(journey, gameId);
  game = child.game;
  // The next game finds the stream connected.
  if (children.length === 0) {
    await game.getByPlaceholder('your TikTok name').fill('@practice');
    await game.getByRole('button', { name: 'Connect' }).click();
  }
  children.push(child.browser);
  await game.getByRole('button', { name: 'Leave' }).waitFor();
}

const listen = (engine: Frame) =>
  engine.evaluate(() => {
    window.sounds = [];
    HTMLMediaElement.prototype.play = function (this: HTMLMediaElement) {
      window.sounds.push(`${this.src.replace(/.*\/|\.mp3/g, '')} ${this.volume}`);
      return Promise.resolve();
    };
  });

beforeAll(async () => {
  journey = await startJourney({ isPackaged: true });
  await installGame(journey, 'pixie-climb');
  await play('pixie-climb');
  surfaces = await openSurfaces();
});
afterAll(async () => {
  await Promise.all(children.map((browser) => browser.close()));
  await journey?.close();
});

/** The capture window and the link, with a wheel that a Rosa turns. */
async function openSurfaces(): Promise<Page[]> {
  const { page } = journey;
  const url = await page.evaluate(async (rules) => {
    await window.api?.setSoundRules(rules);
    window.desktop?.ipc.send('studio:open-overlay', { gameId: 'pixie-climb' });
    return (await window.api?.linkOverlayStart({}))?.url ?? '';
  }, RULES);
  const capture = await connectToCapturePage(journey);
  children.push(capture.browser);
  const source = await openUnseen({ viewport: { width: 960, height: 1008 } });
  await source.goto(url);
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
  return [capture.page, source];
}

async function listenIn() {
  await Promise.all(surfaces.map((surface) => frameOf(surface, 'wheel.html')));
  engines = await Promise.all(surfaces.map((surface) => frameOf(surface, 'sound_engine')));
  await Promise.all(engines.map(listen));
}

type Heard = (typeof window.received)[number];
const arrives =
  (channel: string) =>
  ({ channel: heard }: Heard) =>
    heard === channel;
/** A streak's end comes some seconds after its last gift. */
const isGiftOver = ({ channel, payload }: Heard) => {
  const { giftType, repeatEnd } = payload as GiftEvent;
  return channel === 'tiktok:gift' && (giftType !== 1 || repeatEnd);
};

/** What the game plays for this, and what sounds on each surface, once the last of it has arrived everywhere. */
async function hear(happen: () => unknown, isLast: (message: Heard) => boolean) {
  await game.evaluate(() => ([window.received, window.played] = [[], []]));
  await happen();
  const arrived = (isWanted: typeof isLast) =>
    expect.poll(async () => (await game.evaluate(() => window.received)).some(isWanted)).toBe(true);
  await arrived(isLast);
  // What the launcher has the game play comes right behind, and before the next word in the chat.
  act({ do: 'chat', text: 'gg', from: 'rui.pt' })();
  await arrived(arrives('tiktok:chat'));
  await journey.page.evaluate(() => window.api?.testSound('pack:blip', 100));
  const sounds = await Promise.all(
    engines.map(async (engine) => {
      await engine.waitForFunction(() => window.sounds.includes('blip 1'));
      return engine.evaluate(() => window.sounds.splice(0).slice(0, -1));
    }),
  );
  const played = await game.evaluate(() => window.played.map(({ actionId }) => actionId));
  expect(sounds[1]?.toSorted()).toEqual(sounds[0]?.toSorted());
  return { played, sounds: sounds[0]?.toSorted() };
}
const act = (command: RoomCommand) => () => journey.services.control.actInRoom(command);
const give = (gift: number, count = 1) => hear(act({ do: 'gift', gift, count, from: 'rui.pt' }), isGiftOver);
const like = (count: number) => hear(act({ do: 'like', count, from: 'rui.pt' }), arrives('tiktok:like'));

test('one gift sounds once on each surface, and any gift once its whole streak is worth it', async () => {
  await listenIn();
  expect(await give(ROSE)).toEqual({ played: ['rainbow'], sounds: ['coin 0.5'] });
  expect(await give(FINGER_HEART, 4)).toEqual({ played: [], sounds: ['fanfare 0.5'] });
  // Also time between two fanfares: a surface that is late with the first would leave out the second.
  expect(await give(ROSE, 3)).toEqual({
    played: Array(3).fill('rainbow'),
    sounds: Array(3).fill('coin 0.5'),
  });
  expect(await give(GALAXY)).toEqual({ played: ['giant'], sounds: ['fanfare 0.5', 'thunder 0.5'] });
});

test('an action that likes, a follower or a wheel sets off sounds with it', async () => {
  expect(await like(19)).toEqual({ played: [], sounds: [] });
  expect(await like(1)).toEqual({ played: ['cheer'], sounds: ['tada 0.5'] });
  expect(await like(45)).toEqual({ played: ['cheer', 'cheer'], sounds: ['chime 0.5', 'tada 0.5'] });
  const follow = act({ do: 'follow', from: 'rui.pt' });
  expect(await hear(follow, arrives('tiktok:follow'))).toEqual({ played: ['heckle'], sounds: ['boing 0.5'] });
  const spin = act({ do: 'gift', gift: ROSA, from: 'rui.pt' });
  expect(await hear(spin, arrives('actions:test-fire'))).toEqual({
    played: ['eagle', 'reaper'],
    sounds: ['laser 0.5'],
  });
});

test('what is tried out in Studio sounds as loud as it will on the stream', async () => {
  const opened = journey.launcher.app.waitForEvent('window');
  await journey.page.evaluate(() => window.desktop?.ipc.send('launch-studio', { gameId: 'pixie-climb' }));
  const studio = await opened;
  await studio.getByRole('button', { name: /^Actions/ }).click();
  const card = studio.getByRole('group', { name: 'Reaper', exact: true });
  const test = () => card.getByRole('button', { name: 'Test' }).click();
  expect(await hear(test, arrives('actions:test-fire'))).toEqual({
    played: ['reaper'],
    sounds: ['laser 0.5'],
  });
  await studio.getByRole('button', { name: /^Sounds/ }).click();
  const row = studio.getByRole('listitem').filter({ hasText: 'Reaper' });
  await row.getByRole('button', { name: 'Play it on your stream' }).click();
  expect(await like(1)).toEqual({ played: [], sounds: ['laser 0.5'] });
});

test('the next game of the evening counts for itself, and has its own sounds', async () => {
  await like(10);
  await installGame(journey, 'cube-meld');
  await play('cube-meld');
  expect(await like(15)).toEqual({ played: [], sounds: [] });
  expect(await like(5)).toEqual({ played: ['cheer'], sounds: ['cow_moo 0.5'] });
  expect(await give(ROSE)).toEqual({ played: ['rose'], sounds: ['rooster 0.5'] });
});

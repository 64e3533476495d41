import { afterEach, beforeEach, expect, test } from 'vitest';
import type { Fault } from '../../local/services/http/faultInjector.ts';
import type { Page } from 'playwright-core';
import type {} from '../../local/games/page/main.ts';
import { installGame } from '../startLauncherWithServices.ts';
import {
  startServicesForTestComputers,
  signIn,
  signOut,
  type TestComputers,
  type OpenedLauncher,
} from '../startServicesForTestComputers.ts';

let computers: TestComputers;
beforeEach(async () => void (computers = await startServicesForTestComputers()));
afterEach(() => computers.close());

const MIA = 'mia@example.com';
const LEO = 'leo@example.com';
const TABLE = '/rest/v1/user_settings';

type GameId = 'kite-loop' | 'cube-meld';
const bindRose = ({ page }: OpenedLauncher, gift: number, gameId: GameId = 'kite-loop') =>
  page.evaluate(
    async ([game, id]) => {
      const previousBindings = (await window.api?.getGiftBindings(game)) ?? {};
      await window.api?.setGiftBindings(game, { ...previousBindings, rose: id }, previousBindings);
    },
    [gameId, gift] as const,
  );
const readRoseBindings = ({ page }: OpenedLauncher) =>
  page.evaluate(async () => {
    const gifts = await Promise.all(
      (['kite-loop', 'cube-meld'] as const).map(async (game) => {
        const rose = (await window.api?.getGiftBindings(game))?.rose;
        return rose === undefined ? [] : [[game, { rose }]];
      }),
    );
    return Object.fromEntries(gifts.flat()) as Record<GameId, { rose: number }>;
  });
/** Simulates that the network connection returns. The launcher then synchronises its settings. */
const reconnect = ({ page }: OpenedLauncher) => page.evaluate(() => dispatchEvent(new Event('online')));

/** Waits until the account and all these launchers have these gift bindings. */
const expectBindingsEverywhere = (
  email: string,
  launchers: OpenedLauncher[],
  gifts: Partial<Record<GameId, number>>,
) => {
  const expected = Object.fromEntries(Object.entries(gifts).map(([game, rose]) => [game, { rose }]));
  return expect
    .poll(async () => {
      await Promise.all(launchers.map(reconnect));
      const { 'gift-bindings': accountBindings } = await computers.fetchSavedSettings(email);
      return [accountBindings, ...(await Promise.all(launchers.map(readRoseBindings)))];
    })
    .toEqual([expected, ...launchers.map(() => expected)]);
};

const createFaults = (methods: string[], fault: Omit<Fault, 'on'>): Fault[] =>
  methods.map((method) => ({ on: `${method} ${TABLE}`, times: 2, ...fault }));

const OUTDATED_ROW = {
  key: 'gift-bindings',
  value: { 'kite-loop': { rose: 1 } },
  updated_at: '2020-01-01T00:00:00+00:00',
};
const WEB_PAGE = { status: 200, headers: { 'content-type': 'text/html' }, body: '<!doctype html>' };
const FAULTS_BY_NAME = {
  'is slow': createFaults(['GET', 'PATCH', 'POST'], { delayMs: 3000, times: 1 }),
  fails: createFaults(['GET', 'PATCH', 'POST'], { status: 500 }),
  "doesn't say that it has saved": createFaults(['PATCH', 'POST'], { cut: 'answer' }),
  'answers with old rows': createFaults(['GET'], { status: 200, body: [OUTDATED_ROW] }),
  'answers with no rows': createFaults(['GET'], { status: 200, body: [] }),
  'answers with a web page': createFaults(['GET', 'PATCH', 'POST'], WEB_PAGE),
};

/**
 * For each of the account's seven documents, a function that reads the number that `changeAllSettings` has
 * written to it.
 */
const READ_NUMBER_BY_KEY: Record<string, (document: never) => unknown> = {
  'gift-bindings': (document: Record<string, { rose: number }>) => document['kite-loop']?.rose,
  'game-actions': (document: Record<string, { customs: { amount: number }[] }>) =>
    document['kite-loop']?.customs?.[0]?.amount,
  'overlay-layouts': (document: Record<string, { x: number }[]>) => document['kite-loop']?.[0]?.x,
  'sound-effects': ({ rules }: { rules?: { volume: number }[] }) => rules?.[0]?.volume,
  'game-prefs': (document: Record<string, { best: number }>) => document['kite-loop']?.best,
  'studio-prefs': ({ tiktokUsername: name }: { tiktokUsername?: string }) => name && Number(name),
  'app-prefs': ({ streakReminders }: { streakReminders?: boolean }) => streakReminders,
};
const readNumbers = (documents: Record<string, unknown>) =>
  Object.entries(READ_NUMBER_BY_KEY).map(([key, read]) => documents[key] && read(documents[key] as never));

/** Changes a setting in each document to this number, as the launcher's pages would. */
const changeAllSettings = ({ page }: OpenedLauncher, number: number) =>
  page.evaluate(async (number) => {
    const { api, desktop } = window;
    const game = 'kite-loop';
    const gifts = (await api?.getGiftBindings(game)) ?? {};
    await api?.setGiftBindings(game, { ...gifts, rose: number }, gifts);
    const actions = (await api?.getGameActions(game)) ?? { customs: [], overrides: {} };
    const ownAction = {
      id: 'own',
      label: 'Own',
      anim: 'wave',
      effect: 'up',
      giftId: null,
      dynamic: false,
    } as const;
    await api?.setGameActions(game, { ...actions, customs: [{ ...ownAction, amount: number }] }, actions);
    const element = { id: 'a', url: '', x: number, y: 2, width: 3, height: 4, enabled: true };
    const canvas = { width: 1920, height: 1080 };
    desktop?.ipc.send('studio:save-overlay-layout', {
      gameId: game,
      mode: 'window',
      canvas,
      layout: [element],
    });
    const rules = (await api?.getSounds())?.rules ?? [];
    const rule = { id: 'a', gameId: game, soundId: 'bell', cooldownMs: 0, volume: number };
    await api?.setSoundRules([{ ...rule, trigger: { type: 'follow' } } as never], [...rules] as never);
    // Save a name that ends with half an emoji, because games may cut a viewer's name there.
    await desktop?.ipc.invoke('gameprefs:set-for', game, { best: number, by: 'Lea \ud83c' });
    localStorage.setItem('zl-tiktok-username', String(number));
    desktop?.ipc.send('prefs:change', 'studio-prefs', { tiktokUsername: String(number) });
    localStorage.setItem('zl-app-prefs', JSON.stringify({ streakReminders: number % 2 === 0 }));
    desktop?.ipc.send('prefs:change', 'app-prefs', { streakReminders: number % 2 === 0 });
  }, number);
const createExpectedNumbers = (number: number) => [
  ...Array.from({ length: 6 }, () => number),
  number % 2 === 0,
];

const readLocalNumbers = async ({ page }: OpenedLauncher) =>
  readNumbers(
    await page.evaluate(async () => {
      const keys = [
        'gift-bindings',
        'game-actions',
        'overlay-layouts',
        'sound-effects',
        'game-prefs',
      ] as const;
      const documents = await Promise.all(
        keys.map(async (key) => [key, await window.api?.cloudGetLocal(key)]),
      );
      return {
        ...Object.fromEntries(documents),
        'studio-prefs': { tiktokUsername: localStorage.getItem('zl-tiktok-username') },
        'app-prefs': JSON.parse(localStorage.getItem('zl-app-prefs') ?? '{}'),
      } as Record<string, unknown>;
    }),
  );

/** Waits until the account and all these launchers have this number in every document. */
const expectNumberEverywhere = (email: string, launchers: OpenedLauncher[], number: number) =>
  expect
    .poll(async () => {
      await Promise.all(launchers.map(reconnect));
      return [
        readNumbers(await computers.fetchSavedSettings(email)),
        ...(await Promise.all(launchers.map(readLocalNumbers))),
      ];
    })
    .toEqual([createExpectedNumbers(number), ...launchers.map(() => createExpectedNumbers(number))]);

test('if two computers change the settings of different games, both changes are kept, even if the service fails', async () => {
  await computers.signUp(MIA);
  const pc = await computers.openLauncher('pc');
  await signIn(pc, MIA);
  await bindRose(pc, 1);
  await computers.services.testControls.waitForRequest(`POST ${TABLE}`, { key: 'gift-bindings' });
  const laptop = await computers.openLauncher('laptop');
  await signIn(laptop, MIA);
  await expectBindingsEverywhere(MIA, [pc, laptop], { 'kite-loop': 1 });
  let gift = 100;
  for (const faults of [[], ...Object.values(FAULTS_BY_NAME)]) {
    for (const [firstComputer, secondComputer] of [
      [pc, laptop],
      [laptop, pc],
    ] as const) {
      gift += 1;
      for (const fault of faults) computers.services.testControls.addFault(fault);
      await bindRose(firstComputer, gift, 'kite-loop');
      await bindRose(secondComputer, gift, 'cube-meld');
      await expectBindingsEverywhere(MIA, [pc, laptop], { 'kite-loop': gift, 'cube-meld': gift });
      computers.services.testControls.clearFaults();
    }
  }
});

test('a change is kept if the launcher closes while the previous change is being uploaded or after its reply was lost', async () => {
  await computers.signUp(MIA);
  let pc = await computers.openLauncher('pc');
  await signIn(pc, MIA);
  await bindRose(pc, 1);
  await expectBindingsEverywhere(MIA, [pc], { 'kite-loop': 1 });
  const faults: Omit<Fault, 'on'>[] = [{ delayMs: 3000 }, { cut: 'answer' }];
  for (const [index, fault] of faults.entries()) {
    const gift = 10 * (index + 1);
    computers.services.testControls.addFault({ on: `PATCH ${TABLE}`, ...fault });
    await bindRose(pc, gift);
    await computers.services.testControls.waitForRequest(`PATCH ${TABLE}`, {
      value: { 'kite-loop': { rose: gift } },
    });
    await bindRose(pc, gift + 1);
    await pc.close();
    pc = await computers.openLauncher('pc');
    await expectBindingsEverywhere(MIA, [pc], { 'kite-loop': gift + 1 });
  }
});

test('a late upload never replaces a newer one', async () => {
  await computers.signUp(MIA);
  const pc = await computers.openLauncher('pc');
  await signIn(pc, MIA);
  await bindRose(pc, 1);
  await expectBindingsEverywhere(MIA, [pc], { 'kite-loop': 1 });
  computers.services.testControls.addFault({ on: `PATCH ${TABLE}`, delayMs: 8000 });
  await bindRose(pc, 2);
  const lateUpload = await computers.services.testControls.waitForRequest(`PATCH ${TABLE}`, {
    value: { 'kite-loop': { rose: 2 } },
  });
  await bindRose(pc, 3);
  await expectBindingsEverywhere(MIA, [pc], { 'kite-loop': 3 });
  await expect.poll(() => Date.now() - lateUpload.at).toBeGreaterThan(8500);
  await expectBindingsEverywhere(MIA, [pc], { 'kite-loop': 3 });
});

test('each account has its own settings on a shared computer, even if the service fails during sign-in', async () => {
  for (const email of [MIA, LEO]) await computers.signUp(email);
  let [miaNumber, leoNumber] = [101, 200];
  const laptop = await computers.openLauncher('laptop');
  await signIn(laptop, LEO);
  await laptop.page.getByRole('navigation').waitFor();
  await changeAllSettings(laptop, leoNumber);
  await expectNumberEverywhere(LEO, [laptop], leoNumber);
  const pc = await computers.openLauncher('pc');
  await signIn(pc, MIA);
  await pc.page.getByRole('navigation').waitFor();
  await changeAllSettings(pc, miaNumber);
  await expectNumberEverywhere(MIA, [pc], miaNumber);

  for (const [index, [name, faults]] of Object.entries(FAULTS_BY_NAME).entries()) {
    const changeOnLaptop = () => changeAllSettings(laptop, (leoNumber += 2));
    const addFaults = () => faults.forEach(computers.services.testControls.addFault);
    // Mia's last change can't be uploaded.
    computers.services.testControls.addFault({ on: `PATCH ${TABLE}`, times: 99, cut: 'request' });
    await changeAllSettings(pc, (miaNumber += 2));
    await signOut(pc);
    computers.services.testControls.clearFaults();

    if (index % 2 === 0) await changeOnLaptop();
    addFaults();
    await signIn(pc, LEO);
    await pc.page.getByRole('navigation').waitFor();
    expect(await readLocalNumbers(pc), name).not.toContain(miaNumber);
    await bindRose(pc, leoNumber, 'cube-meld');
    if (index % 2 === 1) await changeOnLaptop();
    await expectNumberEverywhere(LEO, [pc, laptop], leoNumber);
    computers.services.testControls.clearFaults();
    await signOut(pc);

    addFaults();
    await signIn(pc, MIA);
    await pc.page.getByRole('navigation').waitFor();
    await expectNumberEverywhere(MIA, [pc], miaNumber);
    computers.services.testControls.clearFaults();
  }
  await signOut(pc);
  await computers.signUp('new@example.com');
  await signIn(pc, 'new@example.com');
  await pc.page.getByRole('navigation').waitFor();
  expect(await readLocalNumbers(pc)).not.toContain(miaNumber);
  await bindRose(pc, 9);
  await expectBindingsEverywhere('new@example.com', [pc], { 'kite-loop': 9 });
  expect(readNumbers(await computers.fetchSavedSettings('new@example.com'))).not.toContain(miaNumber);
});

/** Opens Cube Meld from the store and returns its page. */
async function startCubeMeld({ page, app }: OpenedLauncher): Promise<Page> {
  await page.getByRole('button', { name: 'Games', exact: true }).click();
  await page
    .getByRole('button', { name: /^Cube Meld — / })
    .first()
    .click();
  const [game] = await Promise.all([
    app.waitForEvent('window'),
    page.getByRole('button', { name: 'Open game — Cube Meld' }).click(),
  ]);
  await game.waitForFunction(() => location.search.includes('gameprefs=') && window.received);
  return game;
}

test('a running game keeps its account after another streamer signs in, while Studio reloads for the new account', async () => {
  for (const email of [MIA, LEO]) await computers.signUp(email);
  const laptop = await computers.openLauncher('laptop');
  await signIn(laptop, MIA);
  const pc = await computers.openLauncher('pc');
  const { page, app } = pc;
  await signIn(pc, MIA);
  await page.getByRole('navigation').waitFor();
  const token = (await page.evaluate(() => window.desktop?.ipc.invoke('game:session-token'))) ?? '';
  await installGame({ page, token }, 'cube-meld', '');
  const [studio] = await Promise.all([
    app.waitForEvent('window'),
    page.getByRole('button', { name: 'Studio Mode' }).click(),
  ]);
  const scene = { gameId: 'cube-meld', mode: 'window' } as const;
  const readSceneElement = async () => {
    await studio.getByRole('navigation').first().waitFor();
    const overlays = await studio.evaluate(
      (key) => window.desktop?.ipc.invoke('studio:get-overlays', key),
      scene,
    );
    return overlays?.saved?.[0]?.id;
  };
  const saveScene = async (id: string) => {
    await studio.getByRole('navigation').first().waitFor();
    await studio.evaluate(
      ([key, name]) => {
        const element = { id: name, url: '', x: 1, y: 2, width: 3, height: 4, enabled: true };
        const canvas = { width: 1920, height: 1080 };
        window.desktop?.ipc.send('studio:save-overlay-layout', { ...key, canvas, layout: [element] });
        window.desktop?.ipc.send('prefs:change', 'studio-prefs', { tiktokUsername: name });
      },
      [scene, id] as const,
    );
  };
  const expectSettings = (email: string, gift: number, best: number | undefined, id: string) =>
    expect
      .poll(async () => {
        await reconnect(pc);
        const rows = (await computers.fetchSavedSettings(email)) as Record<string, Record<string, unknown>>;
        return ['gift-bindings', 'game-prefs', 'overlay-layouts', 'studio-prefs'].map(
          (key) => rows[key]?.['cube-meld'] ?? rows[key],
        );
      })
      .toMatchObject([{ rose: gift }, best ? { best } : {}, [{ id }], { tiktokUsername: id }]);

  let gift = 100;
  const savedByAccount: Record<string, { gift: number; best?: number; scene: string }> = {};
  for (const [index, name] of (['is slow', 'answers with old rows'] as const).entries()) {
    const [playingAccount, nextAccount] = index % 2 === 0 ? [MIA, LEO] : [LEO, MIA];
    const addFaults = () => FAULTS_BY_NAME[name].forEach(computers.services.testControls.addFault);
    // Mia binds the gift on the laptop. The game may start on the PC before this binding arrives there, and
    // must still receive it. Leo binds the gift on the PC itself.
    if (playingAccount === MIA) {
      await expectBindingsEverywhere(
        MIA,
        [laptop],
        savedByAccount[MIA] ? { 'cube-meld': savedByAccount[MIA].gift } : {},
      );
      await bindRose(laptop, (gift += 1), 'cube-meld');
      await expectBindingsEverywhere(MIA, [laptop], { 'cube-meld': gift });
    } else {
      await bindRose(pc, (gift += 1), 'cube-meld');
    }
    addFaults();
    const game = await startCubeMeld(pc);
    const readGameBindings = () =>
      game.evaluate(() => {
        const [, bindings = ''] = /bindings=([^&]*)/.exec(location.search) ?? [];
        const lastMessage = window.received.filter(({ channel }) => channel === 'bindings:updated').at(-1);
        return lastMessage?.payload ?? (JSON.parse(atob(decodeURIComponent(bindings))) as unknown);
      });
    await expect.poll(async () => (await reconnect(pc), readGameBindings())).toEqual({ rose: gift });
    const savedScore = index * 2 + 1;
    const saveInGame = (bestScore: number) =>
      game.evaluate((score) => window.gameAPI?.setGamePrefs({ best: score }), bestScore);
    await saveInGame(savedScore);
    await saveScene(`${playingAccount} ${index}`);
    await expectSettings(playingAccount, gift, savedScore, `${playingAccount} ${index}`);
    computers.services.testControls.clearFaults();

    await signOut(pc);
    const studioReloads = studio.waitForEvent('load');
    addFaults();
    await signIn(pc, nextAccount);
    await page.getByRole('navigation').waitFor();
    await studioReloads;
    await saveInGame(savedScore + 1);
    expect(await readSceneElement(), name).toBe(savedByAccount[nextAccount]?.scene);
    await saveScene(`${nextAccount} ${index}`);
    await bindRose(pc, (gift += 1), 'cube-meld');
    await expectSettings(nextAccount, gift, savedByAccount[nextAccount]?.best, `${nextAccount} ${index}`);
    expect(await readGameBindings(), name).toEqual({ rose: gift - 1 });
    computers.services.testControls.clearFaults();
    savedByAccount[nextAccount] = {
      gift,
      scene: `${nextAccount} ${index}`,
      ...(savedByAccount[nextAccount]?.best && { best: savedByAccount[nextAccount].best }),
    };
    savedByAccount[playingAccount] = {
      gift: gift - 1,
      scene: `${playingAccount} ${index}`,
      best: savedScore + 1,
    };

    // After signing in again, the last state that the game has saved must be there.
    await signOut(pc);
    addFaults();
    await signIn(pc, playingAccount);
    await expectSettings(playingAccount, gift - 1, savedScore + 1, `${playingAccount} ${index}`);
    computers.services.testControls.clearFaults();
    await Promise.all([game.waitForEvent('close'), page.evaluate(() => window.api?.stopGame())]);
    await signOut(pc);
    await signIn(pc, nextAccount);
    await page.getByRole('navigation').waitFor();
  }
});

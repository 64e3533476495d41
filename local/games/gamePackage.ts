import { readdir, readFile } from 'node:fs/promises';
import { join, relative } from 'node:path';
import { fileURLToPath } from 'node:url';
import ENGLISH from '../../src/renderer/src/i18n/en/actions.json' with { type: 'json' };
import { actionAnims, builtInActions } from '../../src/shared/actions/builtInActions.ts';
import { GAMES_BY_ID } from '../../src/shared/games/games.ts';
import PICTURES from '../room/pictures.json' with { type: 'json' };
import { ROOM_GIFTS } from '../room/roomGifts.ts';
import type { GameConfig, GameAction, GameGift } from './page/gameConfig.ts';
import { createZip, type ZipEntry } from '../../src/main/zip.ts';

const englishTexts: Readonly<Record<string, Readonly<Record<string, { label: string }>>>> = ENGLISH.games;
const drawings = new Map(Object.entries(PICTURES));

/** The actions of games that have no actions of their own in the launcher. */
const DEFAULT_ACTIONS: GameAction[] = [
  { id: 'cheer', label: 'Cheer', effect: 'heal', gift: 5655, amount: 1 },
  { id: 'boost', label: 'Big Boost', effect: 'heal', gift: 8913, amount: 10 },
  { id: 'bonk', label: 'Bonk', effect: 'damage', gift: 5269, amount: 1 },
  { id: 'boom', label: 'Boom', effect: 'damage', gift: 5853, amount: 25 },
  { id: 'party', label: 'Party', effect: 'trigger', gift: 5585 },
  { id: 'reset', label: 'Start Over', effect: 'reset', gift: 11046 },
];

/** All gifts of the practice room: the streamer can choose any of them for an action. */
const GIFTS: GameGift[] = ROOM_GIFTS.map(({ id, name, picture }) => ({
  id,
  name,
  picture: `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32">${drawings.get(picture) ?? ''}</svg>`,
}));

/** Returns the game's built-in actions, with the same labels as in the launcher. Undefined if it has none. */
const getBuiltInActions = (gameId: string): GameAction[] | undefined =>
  builtInActions.get(gameId)?.map(({ id, defaultGiftId, defaultTrigger }) => {
    const anim = actionAnims.get(gameId)?.get(id);
    return {
      id,
      label: englishTexts[gameId]?.[id]?.label ?? id,
      effect: anim?.effect ?? 'trigger',
      ...(defaultTrigger ? { trigger: defaultTrigger } : defaultGiftId > 0 && { gift: defaultGiftId }),
      ...(anim?.baseAmount !== undefined && { amount: anim.baseAmount }),
    };
  });

/** Returns the content of `game.json`, by which the games' common page becomes a certain game. */
export function createGameConfig(gameId: string): GameConfig {
  const game = GAMES_BY_ID.get(gameId);
  if (!game) throw new Error(`There is no game ${gameId}.`);
  const { title, hasTwoTeams } = game;
  return {
    id: gameId,
    title,
    teams: hasTwoTeams === true,
    actions: getBuiltInActions(gameId) ?? DEFAULT_ACTIONS,
    gifts: GIFTS,
  };
}

/**
 * Reads the page's files. They are stored without compression: compressing them for dozens of games would
 * take longer than the larger download.
 */
async function readPageFiles(dir: string): Promise<ZipEntry[]> {
  const entries = await readdir(dir, { recursive: true, withFileTypes: true });
  return Promise.all(
    entries
      .filter((entry) => entry.isFile())
      .map(async (entry) => {
        const file = join(entry.parentPath, entry.name);
        return {
          name: relative(dir, file).replaceAll('\\', '/'),
          content: await readFile(file),
          isUncompressed: true,
        };
      }),
  );
}

/**
 * Builds the package of a practice game, which the launcher can install and run. All games have the same page
 * and differ in `game.json`. `pageDir`: the folder with the built page.
 */
export async function buildGamePackage(gameId: string, pageDir: URL): Promise<Uint8Array> {
  const configFile = { name: 'game.json', content: Buffer.from(JSON.stringify(createGameConfig(gameId))) };
  return createZip([...(await readPageFiles(fileURLToPath(pageDir))), configFile]);
}

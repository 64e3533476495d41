import { readdir, readFile } from 'node:fs/promises';
import { join, relative } from 'node:path';
import { fileURLToPath } from 'node:url';
import ENGLISH from '../../src/renderer/src/i18n/en/actions.json' with { type: 'json' };
import { actionAnims, builtInActions } from '../../src/shared/actions/builtInActions.ts';
import { GAMES_BY_ID } from '../../src/shared/games/games.ts';
import PICTURES from '../room/pictures.json' with { type: 'json' };
import { ROOM_GIFTS } from '../room/roomGifts.ts';
import type { GameFacts, GameAction, GameGift } from './page/gameFacts.ts';
import { zip, type ZipFile } from '../../src/main/zip.ts';

const texts: Readonly<Record<string, Readonly<Record<string, { label: string }>>>> = ENGLISH.games;
const pictures = new Map(Object.entries(PICTURES));

/** For the few games without actions of their own. */
const PLAIN_ACTIONS: GameAction[] = [
  { id: 'cheer', label: 'Cheer', effect: 'heal', gift: 5655, amount: 1 },
  { id: 'boost', label: 'Big Boost', effect: 'heal', gift: 8913, amount: 10 },
  { id: 'bonk', label: 'Bonk', effect: 'damage', gift: 5269, amount: 1 },
  { id: 'boom', label: 'Boom', effect: 'damage', gift: 5853, amount: 25 },
  { id: 'party', label: 'Party', effect: 'trigger', gift: 5585 },
  { id: 'reset', label: 'Start Over', effect: 'reset', gift: 11046 },
];

/** Every gift that a viewer can send: any of them may be bound to an action. */
const GIFTS: GameGift[] = ROOM_GIFTS.map(({ id, name, picture }) => ({
  id,
  name,
  picture: `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32">${pictures.get(picture) ?? ''}</svg>`,
}));

/** As the launcher's panels show them: one table serves both. */
const actionsOf = (gameId: string): GameAction[] | undefined =>
  builtInActions.get(gameId)?.map(({ id, defaultGiftId, defaultTrigger }) => {
    const anim = actionAnims.get(gameId)?.get(id);
    return {
      id,
      label: texts[gameId]?.[id]?.label ?? id,
      effect: anim?.effect ?? 'trigger',
      ...(defaultTrigger ? { trigger: defaultTrigger } : defaultGiftId > 0 && { gift: defaultGiftId }),
      ...(anim?.baseAmount !== undefined && { amount: anim.baseAmount }),
    };
  });

/** What a game's page has to know of its game. */
export function factsOf(gameId: string): GameFacts {
  const game = GAMES_BY_ID.get(gameId);
  if (!game) throw new Error(`There is no game ${gameId}.`);
  const { title, teams } = game;
  return {
    id: gameId,
    title,
    teams: teams === true,
    actions: actionsOf(gameId) ?? PLAIN_ACTIONS,
    gifts: GIFTS,
  };
}

/** Dozens of games have these files: to pack them each time takes longer than to send them as they are. */
async function readPage(dir: string): Promise<ZipFile[]> {
  const entries = await readdir(dir, { recursive: true, withFileTypes: true });
  return Promise.all(
    entries
      .filter((entry) => entry.isFile())
      .map(async (entry) => {
        const file = join(entry.parentPath, entry.name);
        return { name: relative(dir, file).replaceAll('\\', '/'), data: await readFile(file), stored: true };
      }),
  );
}

/**
 * A game that can be installed and played: the same page for every game, with the game's own facts.
 * `pageDir` is where the build has put that page.
 */
export async function buildGamePackage(gameId: string, pageDir: URL): Promise<Uint8Array> {
  const facts = { name: 'game.json', data: Buffer.from(JSON.stringify(factsOf(gameId))) };
  return zip([...(await readPage(fileURLToPath(pageDir))), facts]);
}

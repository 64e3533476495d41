/// <reference types="vite/types/importMeta.d.ts" />
import type { CountBinding, FollowBinding, GiftDefaults } from '../records/bindings.ts';
import type { ActionRow, EffectKind, GameActions } from './gameActions.ts';

export interface BuiltInAction {
  id: string;
  /** 0 where it ships without a gift. */
  defaultGiftId: number;
  /** Fires it in place of the gift until the streamer binds something else. */
  defaultTrigger?: CountBinding | FollowBinding;
}

export interface ActionAnimEntry {
  /** Key of the icon, and of the sticker where the action has none of its own. */
  anim: string;
  effect: EffectKind;
  /** Without one there is no amount to change. */
  baseAmount?: number;
  dynamicOptional?: true;
}

export interface CustomAnimation {
  id: string;
  effect: EffectKind;
  amount?: number;
}

const files = import.meta.glob<GameActions>('./games/*.ts', { eager: true, import: 'actions' });
const games = new Map(
  Object.entries(files).map(([path, game]) => [path.slice('./games/'.length, -'.ts'.length), game] as const),
);

/** One fact of each game, worked out when first asked for: most processes ask for one game. */
export interface GameTable<T> extends Iterable<[gameId: string, fact: T]> {
  get(gameId: string): T | undefined;
  has(gameId: string): boolean;
}

function tableOf<T>(
  read: (game: GameActions, gameId: string) => T,
  isListed: (game: GameActions) => boolean = () => true,
): GameTable<T> {
  const known = new Map<string, T>();
  const get = (gameId: string) => {
    const game = games.get(gameId);
    if (game && isListed(game) && !known.has(gameId)) known.set(gameId, read(game, gameId));
    return known.get(gameId);
  };
  return {
    get,
    has: (gameId) => get(gameId) !== undefined,
    *[Symbol.iterator]() {
      for (const gameId of games.keys()) {
        const fact = get(gameId);
        if (fact !== undefined) yield [gameId, fact];
      }
    },
  };
}

const triggerOf = ({ likes, follow }: ActionRow): CountBinding | FollowBinding | undefined => {
  if (likes) return { type: 'likes', threshold: likes };
  return follow && { type: 'follow' };
};

function animEntry(id: string, row: ActionRow): ActionAnimEntry | undefined {
  const { anim = id, effect, amount, dynamicOptional } = row;
  return (
    effect && {
      anim,
      effect,
      ...(amount !== undefined && { baseAmount: amount }),
      ...(dynamicOptional && { dynamicOptional }),
    }
  );
}

/** In the order of the panels. */
export const builtInActions = tableOf(({ builtIn }): readonly BuiltInAction[] =>
  Object.entries(builtIn).map(([id, row]) => {
    const defaultTrigger = triggerOf(row);
    return { id, defaultGiftId: row.gift ?? 0, ...(defaultTrigger && { defaultTrigger }) };
  }),
);

/** By action id; an action without an entry has neither effect nor amount. */
export const actionAnims = tableOf(
  ({ builtIn }): ReadonlyMap<string, ActionAnimEntry> =>
    new Map(
      Object.entries(builtIn).flatMap(([id, row]) => {
        const entry = animEntry(id, row);
        return entry ? [[id, entry] as const] : [];
      }),
    ),
);

/** A game that offers none has no editor for a streamer's own actions. */
export const customAnimations = tableOf(
  ({ custom }, gameId): readonly CustomAnimation[] => {
    const entries = [...(actionAnims.get(gameId)?.values() ?? [])];
    return Object.entries(custom ?? {}).flatMap(([id, { amount }]) => {
      const effect = entries.find(({ anim }) => anim === id)?.effect;
      return effect ? [{ id, effect, ...(amount !== undefined && { amount }) }] : [];
    });
  },
  ({ custom }) => custom !== undefined,
);

export const hasCustomAnimations = (gameId: string): boolean => customAnimations.has(gameId);

const rowOf = (gameId: string, actionId: string): ActionRow | undefined => {
  const rows = games.get(gameId)?.builtIn;
  return rows && Object.hasOwn(rows, actionId) ? rows[actionId] : undefined;
};

/** 0 for an action without a gift, null for an unknown one. */
export function defaultGiftIdOf(gameId: string, actionId: string): number | null {
  const row = rowOf(gameId, actionId);
  return row ? (row.gift ?? 0) : null;
}

export function defaultTriggerOf(gameId: string, actionId: string): CountBinding | FollowBinding | null {
  const row = rowOf(gameId, actionId);
  return (row && triggerOf(row)) ?? null;
}

export const isNewAction = (gameId: string, actionId: string): boolean =>
  rowOf(gameId, actionId)?.isNew === true;

export const isStudioHiddenAction = (gameId: string, actionId: string): boolean =>
  rowOf(gameId, actionId)?.studioHidden === true;

/** The key of the drawing that stands for an animation in this game. */
export function iconAnimFor(gameId: string, anim: string): string {
  const icons = games.get(gameId)?.icons;
  return (icons && Object.hasOwn(icons, anim) && icons[anim]) || anim;
}

/** By action id: what likes and follows set off before the streamer has bound anything. */
export const DEFAULT_LIVE_BINDINGS = tableOf(
  ({ builtIn }): Readonly<Record<string, CountBinding | FollowBinding>> =>
    Object.fromEntries(
      Object.entries(builtIn).flatMap(([id, row]) => {
        const trigger = triggerOf(row);
        return trigger ? [[id, trigger]] : [];
      }),
    ),
  ({ builtIn }) => Object.values(builtIn).some((row) => triggerOf(row)),
);

/** The gifts that fire actions until the streamer binds others. */
export const giftDefaults = (): GiftDefaults =>
  Object.fromEntries(
    [...builtInActions].map(([gameId, actions]) => [
      gameId,
      Object.fromEntries(
        actions
          .filter(({ defaultGiftId, defaultTrigger }) => defaultGiftId > 0 && !defaultTrigger)
          .map(({ id, defaultGiftId }) => [id, defaultGiftId]),
      ),
    ]),
  );

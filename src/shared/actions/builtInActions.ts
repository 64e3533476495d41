/// <reference types="vite/types/importMeta.d.ts" />
import type { CountBinding, FollowBinding, GiftDefaults } from '../records/bindings.ts';
import type { BuiltInActionRow, EffectKind, GameActions } from './gameActions.ts';

export interface BuiltInAction {
  id: string;
  /** 0 if no gift fires the action. */
  defaultGiftId: number;
  /** Fires the action instead of a gift, before the streamer has chosen something else. */
  defaultTrigger?: CountBinding | FollowBinding;
}

export interface ActionAnimEntry {
  /**
   * The id of the animation. It is also the icon's key, and the sticker's if the action has no sticker
   * itself.
   */
  anim: string;
  effect: EffectKind;
  /** The default amount. Missing if the action has none. */
  baseAmount?: number;
  dynamicOptional?: true;
}

export interface CustomAnimation {
  id: string;
  effect: EffectKind;
  amount?: number;
}

const gameModules = import.meta.glob<GameActions>('./games/*.ts', { eager: true, import: 'actions' });
const gameActionsById = new Map(
  Object.entries(gameModules).map(
    ([path, game]) => [path.slice('./games/'.length, -'.ts'.length), game] as const,
  ),
);

/**
 * Maps each game's id to a value, which is calculated when it is first read. Most processes need the value of
 * only one game.
 */
export interface LazyGameMap<T> extends Iterable<[gameId: string, value: T]> {
  get(gameId: string): T | undefined;
  has(gameId: string): boolean;
}

function createLazyGameMap<T>(
  computeValue: (game: GameActions, gameId: string) => T,
  isIncluded: (game: GameActions) => boolean = () => true,
): LazyGameMap<T> {
  const cache = new Map<string, T>();
  const get = (gameId: string) => {
    const game = gameActionsById.get(gameId);
    if (game && isIncluded(game) && !cache.has(gameId)) cache.set(gameId, computeValue(game, gameId));
    return cache.get(gameId);
  };
  return {
    get,
    has: (gameId) => get(gameId) !== undefined,
    *[Symbol.iterator]() {
      for (const gameId of gameActionsById.keys()) {
        const value = get(gameId);
        if (value !== undefined) yield [gameId, value];
      }
    },
  };
}

const toDefaultTrigger = ({ likes, follow }: BuiltInActionRow): CountBinding | FollowBinding | undefined => {
  if (likes) return { type: 'likes', threshold: likes };
  return follow && { type: 'follow' };
};

function toAnimEntry(id: string, row: BuiltInActionRow): ActionAnimEntry | undefined {
  const { animationId: anim = id, effect, amount, dynamicOptional } = row;
  return (
    effect && {
      anim,
      effect,
      ...(amount !== undefined && { baseAmount: amount }),
      ...(dynamicOptional && { dynamicOptional }),
    }
  );
}

/** The built-in actions by game id, in the order in which Studio lists them. */
export const builtInActions = createLazyGameMap(({ builtIn }): readonly BuiltInAction[] =>
  Object.entries(builtIn).map(([id, row]) => {
    const defaultTrigger = toDefaultTrigger(row);
    return { id, defaultGiftId: row.giftId ?? 0, ...(defaultTrigger && { defaultTrigger }) };
  }),
);

/**
 * The animation, effect and amount of each action, by game id and action id. Actions without an effect are
 * missing.
 */
export const actionAnims = createLazyGameMap(
  ({ builtIn }): ReadonlyMap<string, ActionAnimEntry> =>
    new Map(
      Object.entries(builtIn).flatMap(([id, row]) => {
        const entry = toAnimEntry(id, row);
        return entry ? [[id, entry] as const] : [];
      }),
    ),
);

/**
 * The animations that the streamer can use for their own actions, by game id. Games in which the streamer
 * can't create actions are missing.
 */
export const customAnimations = createLazyGameMap(
  ({ customAnimations: animationOptions }, gameId): readonly CustomAnimation[] => {
    const entries = [...(actionAnims.get(gameId)?.values() ?? [])];
    return Object.entries(animationOptions ?? {}).flatMap(([id, { amount }]) => {
      const effect = entries.find(({ anim }) => anim === id)?.effect;
      return effect ? [{ id, effect, ...(amount !== undefined && { amount }) }] : [];
    });
  },
  ({ customAnimations: animationOptions }) => animationOptions !== undefined,
);

export const hasCustomAnimations = (gameId: string): boolean => customAnimations.has(gameId);

const findBuiltInActionRow = (gameId: string, actionId: string): BuiltInActionRow | undefined => {
  const rows = gameActionsById.get(gameId)?.builtIn;
  return rows && Object.hasOwn(rows, actionId) ? rows[actionId] : undefined;
};

/**
 * Returns the gift that fires the action by default. 0 if no gift does, null if the game has no such action.
 */
export function defaultGiftIdOf(gameId: string, actionId: string): number | null {
  const row = findBuiltInActionRow(gameId, actionId);
  return row ? (row.giftId ?? 0) : null;
}

/** Returns the likes or the follow that fire the action by default. Null if a gift does. */
export function defaultTriggerOf(gameId: string, actionId: string): CountBinding | FollowBinding | null {
  const row = findBuiltInActionRow(gameId, actionId);
  return (row && toDefaultTrigger(row)) ?? null;
}

export const isNewAction = (gameId: string, actionId: string): boolean =>
  findBuiltInActionRow(gameId, actionId)?.isNew === true;

export const isStudioHiddenAction = (gameId: string, actionId: string): boolean =>
  findBuiltInActionRow(gameId, actionId)?.isHiddenInStudio === true;

/** Returns the key of an animation's icon in this game. */
export function iconAnimFor(gameId: string, animationId: string): string {
  const iconKeysByAnimationId = gameActionsById.get(gameId)?.iconKeys;
  return (
    (iconKeysByAnimationId &&
      Object.hasOwn(iconKeysByAnimationId, animationId) &&
      iconKeysByAnimationId[animationId]) ||
    animationId
  );
}

/** The actions that likes and follows fire by default, by game id and action id. */
export const DEFAULT_LIVE_BINDINGS = createLazyGameMap(
  ({ builtIn }): Readonly<Record<string, CountBinding | FollowBinding>> =>
    Object.fromEntries(
      Object.entries(builtIn).flatMap(([id, row]) => {
        const trigger = toDefaultTrigger(row);
        return trigger ? [[id, trigger]] : [];
      }),
    ),
  ({ builtIn }) => Object.values(builtIn).some((row) => toDefaultTrigger(row)),
);

/** Returns the gifts that fire actions by default, by game id and action id. */
export const getDefaultGiftIds = (): GiftDefaults =>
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

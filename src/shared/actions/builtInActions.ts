/// <reference types="vite/types/importMeta.d.ts" />
import type { AnimationId } from '../records/actions.ts';
import type { ActionId, GiftDefaults } from '../records/bindings.ts';
import type { BuiltInActionDefinition, EffectKind, GameActions, IconKey } from './gameActions.ts';
import type { CountedTrigger } from './triggerTypes.ts';

export interface BuiltInAction {
  id: string;
  /** 0 if no gift fires the action. */
  defaultGiftId: number;
  /** Fires the action instead of a gift, before the streamer has chosen something else. */
  defaultTrigger?: CountedTrigger;
}

export interface ActionAnimEntry {
  /**
   * The animation's id. The icon is found by it, too. So is the sticker, unless the action has its own one.
   */
  anim: AnimationId;
  effect: EffectKind;
  /** The default amount. Missing if the action has none. */
  baseAmount?: number;
  /** See `BuiltInActionDefinition`. */
  dynamicOptional?: true;
}

export interface CustomAnimation {
  id: AnimationId;
  effect: EffectKind;
  amount?: number;
}

const gameModules = import.meta.glob<GameActions>('./games/*.ts', { eager: true, import: 'actions' });
export const gameActionsById: ReadonlyMap<string, GameActions> = new Map(
  Object.entries(gameModules).map(
    ([path, game]) => [path.slice('./games/'.length, -'.ts'.length), game] as const,
  ),
);

/**
 * Maps each game's id to a value, which is calculated when it is first read. Most processes need the value of
 * only one game.
 */
export interface LazyMapByGameId<T> extends Iterable<[gameId: string, value: T]> {
  get(gameId: string): T | undefined;
  has(gameId: string): boolean;
}

function createLazyMapByGameId<T>(
  computeValue: (game: GameActions, gameId: string) => T,
  isIncluded: (game: GameActions) => boolean = () => true,
): LazyMapByGameId<T> {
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

function toActionAnimation(
  id: string,
  actionDefinition: BuiltInActionDefinition,
): ActionAnimEntry | undefined {
  const { animationId: anim = id, effect, amount, dynamicOptional } = actionDefinition;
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
export const builtInActions = createLazyMapByGameId(({ builtIn }): readonly BuiltInAction[] =>
  Object.entries(builtIn).map(([id, { defaultGiftId = 0, defaultTrigger }]) => ({
    id,
    defaultGiftId,
    ...(defaultTrigger && { defaultTrigger }),
  })),
);

/**
 * The animation, effect and amount of each action, by game id and action id. Actions without an effect are
 * missing.
 */
export const actionAnims = createLazyMapByGameId(
  ({ builtIn }): ReadonlyMap<ActionId, ActionAnimEntry> =>
    new Map(
      Object.entries(builtIn).flatMap(([id, actionDefinition]) => {
        const actionAnimation = toActionAnimation(id, actionDefinition);
        return actionAnimation ? [[id, actionAnimation] as const] : [];
      }),
    ),
);

/**
 * The animations that the streamer can use for their own actions, by game id. Games in which the streamer
 * can't create actions are missing.
 */
export const customAnimations = createLazyMapByGameId(
  ({ customAnimations: optionsByAnimationId }, gameId): readonly CustomAnimation[] => {
    const animations = new Map<AnimationId, CustomAnimation>();
    for (const { anim: id, effect, baseAmount: amount } of actionAnims.get(gameId)?.values() ?? [])
      if (!animations.has(id)) animations.set(id, { id, effect, ...(amount !== undefined && { amount }) });
    if (!optionsByAnimationId)
      return [...animations.values()].filter(({ effect }) => effect !== 'winplus' && effect !== 'winminus');
    return Object.entries(optionsByAnimationId).flatMap(([id, options]) => {
      const effect = animations.get(id)?.effect;
      return effect ? [{ id, effect, ...options }] : [];
    });
  },
  ({ customAnimations: optionsByAnimationId }) => optionsByAnimationId !== null,
);

export const hasCustomAnimations = (gameId: string): boolean => customAnimations.has(gameId);

const findActionDefinition = (gameId: string, actionId: string): BuiltInActionDefinition | undefined => {
  const definitions = gameActionsById.get(gameId)?.builtIn;
  return definitions && Object.hasOwn(definitions, actionId) ? definitions[actionId] : undefined;
};

/**
 * Returns the gift that fires the action by default. 0 if no gift does, null if the game has no such action.
 */
export function defaultGiftIdOf(gameId: string, actionId: string): number | null {
  const actionDefinition = findActionDefinition(gameId, actionId);
  return actionDefinition ? (actionDefinition.defaultGiftId ?? 0) : null;
}

/** Returns the counted trigger that fires the action by default. Null if a gift does. */
export const defaultTriggerOf = (gameId: string, actionId: string): CountedTrigger | null =>
  findActionDefinition(gameId, actionId)?.defaultTrigger ?? null;

export const isNewAction = (gameId: string, actionId: string): boolean =>
  findActionDefinition(gameId, actionId)?.isNew === true;

export const isStudioHiddenAction = (gameId: string, actionId: string): boolean =>
  findActionDefinition(gameId, actionId)?.isHiddenInStudio === true;

/** Returns the key of an animation's icon in this game. */
export function iconAnimFor(gameId: string, animationId: AnimationId): IconKey {
  const iconKeysByAnimationId = gameActionsById.get(gameId)?.iconKeys;
  return (
    (iconKeysByAnimationId &&
      Object.hasOwn(iconKeysByAnimationId, animationId) &&
      iconKeysByAnimationId[animationId]) ||
    animationId
  );
}

/** The counted triggers that fire actions by default, by game id and action id. */
export const DEFAULT_LIVE_BINDINGS = createLazyMapByGameId(
  ({ builtIn }): Readonly<Record<ActionId, CountedTrigger>> =>
    Object.fromEntries(
      Object.entries(builtIn).flatMap(([id, { defaultTrigger }]) =>
        defaultTrigger ? [[id, defaultTrigger]] : [],
      ),
    ),
  ({ builtIn }) => Object.values(builtIn).some(({ defaultTrigger }) => defaultTrigger),
);

/** Returns the gifts that fire actions by default, by game id and action id. */
export const getDefaultGiftIdsByGame = (): GiftDefaults =>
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

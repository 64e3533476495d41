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

const mapGames = <T>(read: (game: GameActions) => T): ReadonlyMap<string, T> =>
  new Map([...games].map(([gameId, game]) => [gameId, read(game)] as const));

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

/** By game id, in the order of the panels. */
export const builtInActions = mapGames(({ builtIn }) =>
  Object.entries(builtIn).map(([id, row]): BuiltInAction => {
    const defaultTrigger = triggerOf(row);
    return { id, defaultGiftId: row.gift ?? 0, ...(defaultTrigger && { defaultTrigger }) };
  }),
);

/** By game id, then by action id; an action without an entry has neither effect nor amount. */
export const actionAnims = mapGames(
  ({ builtIn }): ReadonlyMap<string, ActionAnimEntry> =>
    new Map(
      Object.entries(builtIn).flatMap(([id, row]) => {
        const entry = animEntry(id, row);
        return entry ? [[id, entry] as const] : [];
      }),
    ),
);

/** By game id. A game without any has no editor for a streamer's own actions. */
export const customAnimations: ReadonlyMap<string, readonly CustomAnimation[]> = new Map(
  [...games].flatMap(([gameId, { custom }]) => {
    if (!custom) return [];
    const entries = [...(actionAnims.get(gameId)?.values() ?? [])];
    const animations = Object.entries(custom).flatMap(([id, { amount }]): CustomAnimation[] => {
      const effect = entries.find(({ anim }) => anim === id)?.effect;
      return effect ? [{ id, effect, ...(amount !== undefined && { amount }) }] : [];
    });
    return [[gameId, animations] as const];
  }),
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

/** By game id, then by action id: what likes and follows set off before the streamer has bound anything. */
export const DEFAULT_LIVE_BINDINGS: ReadonlyMap<
  string,
  Readonly<Record<string, CountBinding | FollowBinding>>
> = new Map(
  [...builtInActions].flatMap(([gameId, actions]) => {
    const live = actions.flatMap(({ id, defaultTrigger }) => (defaultTrigger ? [[id, defaultTrigger]] : []));
    return live.length > 0 ? [[gameId, Object.fromEntries(live)]] : [];
  }),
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

import type {
  ActionTestRequest,
  CustomAction,
  GameActionsRecord,
} from '../../../../shared/records/actions.ts';
import type { BindingValue, GiftBindings } from '../../../../shared/records/bindings.ts';
import { createGameDataStores } from './createGameDataStores.ts';
import { pushGiftImages } from './giftImages.ts';

const bindings = createGameDataStores<GiftBindings>({
  emptyData: {},
  readStoredData: (gameId) => window.api?.getGiftBindings(gameId),
  saveData(gameId, data, previous) {
    const hasOnlyDefaults = Object.keys(data).length === 0;
    const saving = hasOnlyDefaults
      ? window.api?.resetGiftBindings(gameId, previous)
      : window.api?.setGiftBindings(gameId, data, previous);
    void saving?.catch(() => {});
    pushGiftImages(gameId, data);
  },
});

/**
 * The bindings that the streamer has set for a game's actions. Actions with their default binding are missing
 * here.
 */
export const useGameBindings = bindings.useGameData;
export const changeGameBindings = bindings.change;

/** Sets what fires an action. Null restores the default. */
export const setActionTrigger = (gameId: string, actionId: string, newTrigger: BindingValue | null) =>
  bindings.change(gameId, ({ [actionId]: _previous, ...otherTriggers }) =>
    newTrigger === null ? otherTriggers : { ...otherTriggers, [actionId]: newTrigger },
  );

const actions = createGameDataStores<GameActionsRecord>({
  emptyData: { customs: [], overrides: {} },
  readStoredData: (gameId) => window.api?.getGameActions(gameId),
  saveData: (gameId, data, previous) =>
    void window.api?.setGameActions(gameId, data, previous).catch(() => {}),
});

/**
 * The actions that the streamer has created for a game, and the amounts that they have set for its built-in
 * actions.
 */
export const useGameActions = actions.useGameData;
export const changeGameActions = actions.change;

export const changeCustomAction = (gameId: string, actionId: string, changes: Partial<CustomAction>) =>
  actions.change(gameId, (record) => ({
    ...record,
    customs: record.customs.map((action) => (action.id === actionId ? { ...action, ...changes } : action)),
  }));

/** Fires an action in the running game to try it out. Does nothing if another game is running. */
export const fireActionInRunningGame = (request: ActionTestRequest) =>
  window.desktop?.ipc.send('actions:test', request);

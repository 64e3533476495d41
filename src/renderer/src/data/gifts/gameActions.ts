import type {
  ActionTestRequest,
  CustomAction,
  GameActionsRecord,
} from '../../../../shared/records/actions.ts';
import type { BindingValue, GiftBindings } from '../../../../shared/records/bindings.ts';
import { createGameRecords } from './gameRecords.ts';
import { pushGiftImages } from './giftImages.ts';

const bindings = createGameRecords<GiftBindings>({
  empty: {},
  read: (gameId) => window.api?.getGiftBindings(gameId),
  write(gameId, data, former) {
    const isAsShipped = Object.keys(data).length === 0;
    const saved = isAsShipped
      ? window.api?.resetGiftBindings(gameId, former)
      : window.api?.setGiftBindings(gameId, data, former);
    void saved?.catch(() => {});
    pushGiftImages(gameId, data);
  },
});

/** What fires a game's actions, where the streamer has said so; what ships with the game isn't in it. */
export const useGameBindings = bindings.useRecord;
export const changeGameBindings = bindings.change;

/** Null takes an action back to how it ships. */
export const bindAction = (gameId: string, actionId: string, value: BindingValue | null) =>
  bindings.change(gameId, ({ [actionId]: _former, ...others }) =>
    value === null ? others : { ...others, [actionId]: value },
  );

const actions = createGameRecords<GameActionsRecord>({
  empty: { customs: [], overrides: {} },
  read: (gameId) => window.api?.getGameActions(gameId),
  write: (gameId, data, former) => void window.api?.setGameActions(gameId, data, former).catch(() => {}),
});

/** The streamer's own actions, and their amounts for the game's. */
export const useGameActions = actions.useRecord;
export const changeGameActions = actions.change;

export const changeCustomAction = (gameId: string, actionId: string, part: Partial<CustomAction>) =>
  actions.change(gameId, (record) => ({
    ...record,
    customs: record.customs.map((action) => (action.id === actionId ? { ...action, ...part } : action)),
  }));

/** Nothing happens unless it is the running game's. */
export const testAction = (request: ActionTestRequest) => window.desktop?.ipc.send('actions:test', request);

import { toGameBindings, toStoredBinding } from '../../shared/bindingValue.ts';
import { fieldsOf, isRecord, textOf } from '../../shared/fields.ts';
import type { GiftBindings } from '../../shared/records/bindings.ts';
import type { Handlers } from '../hub/handlers.ts';
import type { TellGame } from './gameSettings.ts';
import { redoInGame } from './settingEntries.ts';
import type { GameStore, Stores } from './stores.ts';

const readBindings = (raw: unknown): GiftBindings =>
  Object.fromEntries(
    Object.entries(fieldsOf(raw)).flatMap(([actionId, value]) => {
      const binding = toStoredBinding(value);
      return binding ? [[actionId, binding]] : [];
    }),
  );

/** Which gift, or which count of likes or follows, fires each action of a game. */
export const openGiftBindings = (stores: Stores) => stores.byGame('gift-bindings', readBindings);

/** What a page has done to a game's bindings: set them, or taken them back to how the game ships. */
export type BindingsListener = (gameId: string, change: 'set' | 'reset') => void;

export const bindingsHandlers = (
  bindings: GameStore<GiftBindings>,
  tellGame: TellGame,
  onChange: BindingsListener,
): Pick<Handlers, 'bindings:get' | 'bindings:set' | 'bindings:reset'> => ({
  'bindings:get': (_sender, gameId) => (typeof gameId === 'string' ? bindings.latest(gameId) : {}),
  'bindings:set'(_sender, rawId, raw, former) {
    const gameId = textOf(rawId);
    if (!gameId || !isRecord(raw)) return false;
    const stored = readBindings(
      isRecord(former) ? redoInGame('gift-bindings', gameId, bindings.latest(gameId), former, raw) : raw,
    );
    bindings.set(gameId, stored);
    tellGame(gameId, 'bindings:updated', toGameBindings(stored));
    onChange(gameId, 'set');
    return true;
  },
  'bindings:reset'(_sender, rawId, former) {
    const gameId = textOf(rawId);
    if (!gameId) return false;
    const rest = isRecord(former)
      ? readBindings(redoInGame('gift-bindings', gameId, bindings.latest(gameId), former, {}))
      : {};
    if (Object.keys(rest).length > 0) bindings.set(gameId, rest);
    else bindings.remove(gameId);
    tellGame(gameId, 'bindings:updated', toGameBindings(rest));
    onChange(gameId, 'reset');
    return true;
  },
});

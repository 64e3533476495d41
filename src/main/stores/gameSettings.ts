import { toGameBindings } from '../../shared/bindingValue.ts';
import type { EventChannel, Events } from '../../shared/channels.ts';
import type { Fields } from '../../shared/fields.ts';
import type { GameActionsRecord } from '../../shared/records/actions.ts';
import type { GiftBindings } from '../../shared/records/bindings.ts';
import type { RunningGame } from '../games/runningGame.ts';
import type { Copied } from './accountCopy.ts';
import { ownerOf } from './accountNotes.ts';
import { actionsHandlers, openGameActions } from './gameActions.ts';
import { openGamePreferences, preferencesHandlers } from './gamePreferences.ts';
import { bindingsHandlers, type BindingsListener, openGiftBindings } from './giftBindings.ts';
import type { Stores } from './stores.ts';

/** Tells a game of its new settings; nothing happens unless it is the one that runs. */
export type TellGame = <C extends EventChannel>(gameId: string, channel: C, ...args: Events[C]) => void;

export interface LentSettings {
  bindings(): GiftBindings;
  actions(): GameActionsRecord;
  prefs(): Fields;
}

/** What the streamer sets for each game: gift bindings, custom actions and the game's own preferences. */
export interface GameSettings {
  handlers: ReturnType<typeof bindingsHandlers> &
    ReturnType<typeof actionsHandlers> &
    ReturnType<typeof preferencesHandlers>;
  bindingsOf(gameId: string): GiftBindings;
  actionsOf(gameId: string): GameActionsRecord;
  /** Whether this game runs with the settings of the account that is signed in now. */
  isPlayed(gameId: string): boolean;
  /** What a game is opened with. It plays on with them when another account signs in, and saves to the former one. */
  lend(gameId: string): LentSettings;
  /** Hears of every game whose bindings a page changes. */
  onBindings(listener: BindingsListener): void;
  /** Hears whenever an action may be set off by something else than before. */
  onTriggers(listener: () => void): void;
  /** Hears of every game whose bindings or actions the account's copy has replaced. */
  onApplied(listener: (gameId: string) => void): void;
  /** For the account's copy. */
  copied: Pick<Copied, 'gift-bindings' | 'game-actions' | 'game-prefs'>;
}

export function createGameSettings(stores: Stores, game: Pick<RunningGame, 'id' | 'send'>): GameSettings {
  const bindings = openGiftBindings(stores);
  const actions = openGameActions(stores);
  const preferences = openGamePreferences(stores);
  /** Under which account each game was opened last. */
  const borrowers = new Map<string, string | null>();
  const borrowerOf = (gameId: string) => borrowers.get(gameId) ?? null;
  const playing = (gameId: string) => (game.id === gameId ? borrowerOf(gameId) : null);
  const present = () => stores.userId ?? ownerOf(preferences.file.content());
  const isPlayed = (gameId: string) => game.id === gameId && [null, present()].includes(borrowerOf(gameId));
  const tellGame: TellGame = (gameId, channel, ...args) => {
    if (isPlayed(gameId)) game.send(channel, ...args);
  };
  const listeners: BindingsListener[] = [];
  const triggerListeners: (() => void)[] = [];
  const appliedListeners: ((gameId: string) => void)[] = [];
  const tellTriggers = () => {
    for (const listener of triggerListeners) listener();
  };
  const tellBindings: BindingsListener = (...change) => {
    for (const listener of listeners) listener(...change);
    tellTriggers();
  };
  const tellApplied = (gameIds: readonly string[]) => {
    for (const gameId of gameIds) for (const listener of appliedListeners) listener(gameId);
  };
  return {
    bindingsOf: (gameId) => bindings.of(gameId, playing(gameId)),
    actionsOf: (gameId) => actions.of(gameId, playing(gameId)),
    isPlayed,
    lend(gameId) {
      const owner = present();
      borrowers.set(gameId, owner);
      for (const store of [bindings, actions, preferences]) store.latest(gameId);
      return {
        bindings: () => bindings.of(gameId, owner),
        actions: () => actions.of(gameId, owner),
        prefs: () => preferences.of(gameId, owner),
      };
    },
    onBindings: (listener) => void listeners.push(listener),
    onTriggers: (listener) => void triggerListeners.push(listener),
    onApplied: (listener) => void appliedListeners.push(listener),
    handlers: {
      ...bindingsHandlers(bindings, tellGame, tellBindings),
      ...actionsHandlers(actions, tellGame, tellTriggers),
      ...preferencesHandlers(preferences, game, borrowerOf, tellGame),
    },
    copied: {
      'gift-bindings': {
        file: bindings.file,
        onApplied(gameIds) {
          for (const gameId of gameIds.filter(isPlayed)) {
            tellGame(gameId, 'bindings:updated', toGameBindings(bindings.of(gameId)));
            tellBindings(gameId, 'set');
          }
          tellApplied(gameIds);
        },
      },
      'game-actions': {
        file: actions.file,
        onApplied(gameIds) {
          for (const gameId of gameIds) tellGame(gameId, 'actions:updated', actions.of(gameId));
          tellTriggers();
          tellApplied(gameIds);
        },
      },
      'game-prefs': {
        file: preferences.file,
        onApplied(gameIds) {
          for (const gameId of gameIds) tellGame(gameId, 'gameprefs:updated', preferences.of(gameId));
        },
      },
    },
  };
}

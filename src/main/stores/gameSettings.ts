import type { EventChannel, Events } from '../../shared/channels.ts';
import type { Fields } from '../../shared/fields.ts';
import type { GameActionsRecord } from '../../shared/records/actions.ts';
import type { GiftBindings } from '../../shared/records/bindings.ts';
import type { RunningGame } from '../games/runningGame.ts';
import type { Copied } from './accountCopy.ts';
import { actionsHandlers, openGameActions } from './gameActions.ts';
import { openGamePreferences, preferencesHandlers } from './gamePreferences.ts';
import { bindingsHandlers, type BindingsListener, openGiftBindings } from './giftBindings.ts';
import type { SettingsFile } from './settingsFile.ts';
import type { Stores } from './stores.ts';

/** Tells a game of its new settings; nothing happens unless it is the one that runs. */
export type TellGame = <C extends EventChannel>(gameId: string, channel: C, ...args: Events[C]) => void;

/** What the streamer sets for each game: gift bindings, custom actions and the game's own preferences. */
export interface GameSettings {
  handlers: ReturnType<typeof bindingsHandlers> &
    ReturnType<typeof actionsHandlers> &
    ReturnType<typeof preferencesHandlers>;
  bindingsOf(gameId: string): GiftBindings;
  actionsOf(gameId: string): GameActionsRecord;
  prefsOf(gameId: string): Fields;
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
  const tellGame: TellGame = (gameId, channel, ...args) => {
    if (game.id === gameId) game.send(channel, ...args);
  };
  const listeners: BindingsListener[] = [];
  const triggerListeners: (() => void)[] = [];
  const appliedListeners: ((gameId: string) => void)[] = [];
  const tellTriggers = () => {
    for (const listener of triggerListeners) listener();
  };
  const tellApplied = (file: SettingsFile) => () => {
    tellTriggers();
    for (const gameId of Object.keys(file.content())) {
      for (const listener of appliedListeners) listener(gameId);
    }
  };
  return {
    bindingsOf: bindings.of,
    actionsOf: actions.of,
    prefsOf: preferences.of,
    onBindings: (listener) => void listeners.push(listener),
    onTriggers: (listener) => void triggerListeners.push(listener),
    onApplied: (listener) => void appliedListeners.push(listener),
    handlers: {
      ...bindingsHandlers(bindings, tellGame, (...change) => {
        for (const listener of listeners) listener(...change);
        tellTriggers();
      }),
      ...actionsHandlers(actions, tellGame, tellTriggers),
      ...preferencesHandlers(preferences, game, tellGame),
    },
    copied: {
      'gift-bindings': { file: bindings.file, onApplied: tellApplied(bindings.file) },
      'game-actions': { file: actions.file, onApplied: tellApplied(actions.file) },
      'game-prefs': {
        file: preferences.file,
        onApplied() {
          if (game.id) game.send('gameprefs:updated', preferences.of(game.id));
        },
      },
    },
  };
}

import { join } from 'node:path';
import { toGameBindings, toStoredBinding } from '../../shared/bindingValue.ts';
import type { EventChannel, Events } from '../../shared/channels.ts';
import { entryOf, isRecord, textOf } from '../../shared/fields.ts';
import type { GameActionsRecord } from '../../shared/records/actions.ts';
import type { GiftBindings } from '../../shared/records/bindings.ts';
import type { CloudLocalChange } from '../../shared/records/launcher.ts';
import type { Handlers } from '../hub/handlers.ts';
import { normalizeGameActions } from './gameActions.ts';
import { settingsFile } from './settingsFile.ts';

type GameSettingsChannel =
  | 'bindings:get'
  | 'bindings:set'
  | 'bindings:reset'
  | 'gameprefs:set'
  | 'gameprefs:get-for'
  | 'gameprefs:set-for'
  | 'gameactions:get'
  | 'gameactions:set'
  | 'gameactions:reset'
  | 'cloud:get-local'
  | 'cloud:apply';

interface Listeners {
  runningGameId(): string | null;
  sendToGame<C extends EventChannel>(channel: C, ...args: Events[C]): void;
  /** The page's mirror in the account follows every change that did not come from there. */
  localChanged(change: CloudLocalChange): void;
}

export interface GameSettings {
  handlers: Pick<Handlers, GameSettingsChannel>;
  bindingsOf(gameId: string): GiftBindings;
  actionsOf(gameId: string): GameActionsRecord;
  prefsOf(gameId: string): Record<string, unknown>;
}

const GAME_ID = /^[a-z0-9-]{1,40}$/;

const readBindings = (raw: unknown): GiftBindings =>
  Object.fromEntries(
    Object.entries(isRecord(raw) ? raw : {}).flatMap(([actionId, value]) => {
      const binding = toStoredBinding(value);
      return binding ? [[actionId, binding]] : [];
    }),
  );

/** What the streamer sets for each game: gift bindings, custom actions and the game's own preferences. */
export function createGameSettings(userDataDir: string, listeners: Listeners): GameSettings {
  /** A file of the mirror: every change tells the page, but for those that the mirror itself asked for. */
  const mirrored = (key: CloudLocalChange['key']) => {
    const file = settingsFile(join(userDataDir, `${key}.json`));
    /** Every gift and every like asks: only the first one waits for the disk. */
    let kept: Record<string, unknown> | null = null;
    return {
      read: () => (kept ??= file.read()),
      apply(content: Record<string, unknown>) {
        const isSaved = file.write(content);
        if (isSaved) kept = content;
        return isSaved;
      },
      change(gameId: string, value?: unknown) {
        const { content, isSaved } = file.change(gameId, value);
        // Also when the disk is full: the change holds at least for this evening.
        kept = content;
        if (isSaved) listeners.localChanged({ key, data: content });
      },
    };
  };
  const actions = mirrored('game-actions');
  const prefs = mirrored('game-prefs');
  const bindings = mirrored('gift-bindings');

  const bindingsOf = (gameId: string) => readBindings(entryOf(bindings.read(), gameId));
  const actionsOf = (gameId: string) => normalizeGameActions(entryOf(actions.read(), gameId));
  const prefsOf = (gameId: string) => {
    const entry = entryOf(prefs.read(), gameId);
    return isRecord(entry) ? entry : {};
  };
  const tellGame = <C extends EventChannel>(gameId: string, channel: C, ...args: Events[C]) => {
    if (listeners.runningGameId() === gameId) listeners.sendToGame(channel, ...args);
  };

  /** The stores that the account mirrors, by the names that the page knows them by. */
  const mirror = new Map<unknown, Pick<typeof prefs, 'read' | 'apply'>>([
    ['gift-bindings', bindings],
    ['game-actions', actions],
    [
      'game-prefs',
      {
        read: prefs.read,
        apply(content) {
          const isSaved = prefs.apply(content);
          const running = listeners.runningGameId();
          if (isSaved && running) listeners.sendToGame('gameprefs:updated', prefsOf(running));
          return isSaved;
        },
      },
    ],
  ]);

  return {
    bindingsOf,
    actionsOf,
    prefsOf,
    handlers: {
      'bindings:get': (_sender, gameId) => (typeof gameId === 'string' ? bindingsOf(gameId) : {}),
      'bindings:set'(_sender, rawId, raw) {
        const gameId = textOf(rawId);
        if (!gameId || !isRecord(raw)) return false;
        const stored = readBindings(raw);
        bindings.change(gameId, stored);
        tellGame(gameId, 'bindings:updated', toGameBindings(stored));
        return true;
      },
      'bindings:reset'(_sender, rawId) {
        const gameId = textOf(rawId);
        if (!gameId) return false;
        bindings.change(gameId);
        tellGame(gameId, 'bindings:updated', {});
        return true;
      },
      'gameprefs:set'(sender, raw) {
        // A game that is closing may have its last word after the next one has begun.
        const gameId = sender.gameId ?? listeners.runningGameId();
        if (gameId && isRecord(raw)) prefs.change(gameId, raw);
      },
      'gameprefs:get-for': (_sender, gameId) => (typeof gameId === 'string' ? prefsOf(gameId) : {}),
      'gameprefs:set-for'(_sender, gameId, raw) {
        if (typeof gameId !== 'string' || !GAME_ID.test(gameId) || !isRecord(raw)) return null;
        prefs.change(gameId, raw);
        tellGame(gameId, 'gameprefs:updated', raw);
        return raw;
      },
      'gameactions:get': (_sender, gameId) =>
        typeof gameId === 'string' ? actionsOf(gameId) : normalizeGameActions(null),
      'gameactions:set'(_sender, rawId, raw) {
        const gameId = textOf(rawId);
        if (!gameId) return false;
        const record = normalizeGameActions(raw);
        actions.change(gameId, record);
        tellGame(gameId, 'actions:updated', record);
        return true;
      },
      'gameactions:reset'(_sender, rawId) {
        const gameId = textOf(rawId);
        if (!gameId) return false;
        actions.change(gameId);
        tellGame(gameId, 'actions:updated', { customs: [], overrides: {} });
        return true;
      },
      'cloud:get-local': (_sender, key) => mirror.get(key)?.read() ?? null,
      'cloud:apply': (_sender, key, content) =>
        isRecord(content) && (mirror.get(key)?.apply(content) ?? false),
    },
  };
}

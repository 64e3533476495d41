import { join } from 'node:path';
import { toGameBindings, toStoredBinding } from '../../shared/bindingValue.ts';
import type { EventChannel, Events } from '../../shared/channels.ts';
import type { GameActionsRecord } from '../../shared/records/actions.ts';
import type { GiftBindings } from '../../shared/records/bindings.ts';
import type { CloudLocalChange } from '../../shared/records/launcher.ts';
import type { Handlers } from '../hub/handlers.ts';
import { normalizeGameActions } from './gameActions.ts';
import { entryOf, isRecord, settingsFile } from './settingsFile.ts';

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

const readId = (raw: unknown) => (typeof raw === 'string' && raw !== '' ? raw : null);

const readBindings = (raw: unknown): GiftBindings =>
  Object.fromEntries(
    Object.entries(isRecord(raw) ? raw : {}).flatMap(([actionId, value]) => {
      const binding = toStoredBinding(value);
      return binding ? [[actionId, binding]] : [];
    }),
  );

const without = (content: Record<string, unknown>, id: string) =>
  Object.fromEntries(Object.entries(content).filter(([key]) => key !== id));

/** What the streamer sets for each game: gift bindings, custom actions and the game's own preferences. */
export function createGameSettings(userDataDir: string, listeners: Listeners): GameSettings {
  /** A file of the mirror: every write tells the page, but for those that the mirror itself asked for. */
  const mirrored = (key: CloudLocalChange['key']) => {
    const file = settingsFile(join(userDataDir, `${key}.json`));
    return {
      read: file.read,
      apply: file.write,
      write(content: Record<string, unknown>) {
        if (file.write(content)) listeners.localChanged({ key, data: content });
      },
    };
  };
  const actions = mirrored('game-actions');
  const prefs = mirrored('game-prefs');
  const bindingsFile = mirrored('gift-bindings');
  /** Every gift asks for the bindings: they stay in memory after their first read. */
  let kept: Record<string, unknown> | null = null;
  const bindings = {
    read: () => (kept ??= bindingsFile.read()),
    apply(content: Record<string, unknown>) {
      const written = bindingsFile.apply(content);
      if (written) kept = content;
      return written;
    },
    write(content: Record<string, unknown>) {
      kept = content;
      bindingsFile.write(content);
    },
  };

  const prefsOf = (gameId: string) => {
    const entry = entryOf(prefs.read(), gameId);
    return isRecord(entry) ? entry : {};
  };
  const tellGame = <C extends EventChannel>(gameId: string | null, channel: C, ...args: Events[C]) => {
    if (gameId !== null && listeners.runningGameId() === gameId) listeners.sendToGame(channel, ...args);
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
          const written = prefs.apply(content);
          const running = listeners.runningGameId();
          if (written && running !== null) tellGame(running, 'gameprefs:updated', prefsOf(running));
          return written;
        },
      },
    ],
  ]);

  return {
    bindingsOf: (gameId) => readBindings(entryOf(bindings.read(), gameId)),
    actionsOf: (gameId) => normalizeGameActions(entryOf(actions.read(), gameId)),
    prefsOf,
    handlers: {
      'bindings:get'(_sender, gameId) {
        return typeof gameId === 'string' ? readBindings(entryOf(bindings.read(), gameId)) : {};
      },
      'bindings:set'(_sender, rawId, raw) {
        const gameId = readId(rawId);
        if (!gameId || typeof raw !== 'object' || raw === null) return false;
        const stored = readBindings(raw);
        bindings.write({ ...bindings.read(), [gameId]: stored });
        tellGame(gameId, 'bindings:updated', toGameBindings(stored));
        return true;
      },
      'bindings:reset'(_sender, rawId) {
        const gameId = readId(rawId);
        if (!gameId) return false;
        bindings.write(without(bindings.read(), gameId));
        tellGame(gameId, 'bindings:updated', {});
        return true;
      },
      'gameprefs:set'(_sender, raw) {
        const gameId = listeners.runningGameId();
        if (gameId && isRecord(raw)) prefs.write({ ...prefs.read(), [gameId]: raw });
      },
      'gameprefs:get-for': (_sender, gameId) => (typeof gameId === 'string' ? prefsOf(gameId) : {}),
      'gameprefs:set-for'(_sender, gameId, raw) {
        if (typeof gameId !== 'string' || !GAME_ID.test(gameId) || !isRecord(raw)) return null;
        prefs.write({ ...prefs.read(), [gameId]: raw });
        tellGame(gameId, 'gameprefs:updated', raw);
        return raw;
      },
      'gameactions:get': (_sender, gameId) =>
        normalizeGameActions(typeof gameId === 'string' ? entryOf(actions.read(), gameId) : null),
      'gameactions:set'(_sender, rawId, raw) {
        const gameId = readId(rawId);
        if (!gameId) return false;
        const record = normalizeGameActions(raw);
        actions.write({ ...actions.read(), [gameId]: record });
        tellGame(gameId, 'actions:updated', record);
        return true;
      },
      'gameactions:reset'(_sender, rawId) {
        const gameId = readId(rawId);
        if (!gameId) return false;
        actions.write(without(actions.read(), gameId));
        tellGame(gameId, 'actions:updated', { customs: [], overrides: {} });
        return true;
      },
      'cloud:get-local': (_sender, key) => mirror.get(key)?.read() ?? null,
      'cloud:apply': (_sender, key, content) =>
        isRecord(content) && (mirror.get(key)?.apply(content) ?? false),
    },
  };
}

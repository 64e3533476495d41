import { resolveBinding } from '../../shared/actions/actionTrigger.ts';
import { DEFAULT_LIVE_BINDINGS } from '../../shared/actions/builtInActions.ts';
import { type CountedEvent, type EventsOfViewer, triggerTypeOf } from '../../shared/actions/triggerTypes.ts';
import type { Launcher } from '../launcher.ts';
import { declaredBindingsOnly, type PlaygroundActionsPublisher } from '../playground/playgroundActions.ts';
import type { GameSettings } from '../stores/gameSettings.ts';
import { forwardToOverlays } from '../windows/forwardToOverlays.ts';
import { BindingCounters, type Bindings, type ReachedThreshold } from './bindingCounters.ts';

/**
 * How often one event can fire the same action. Without this limit, a large burst of likes would flood the
 * game.
 */
const MAX_FIRES = 10;

/**
 * The ids of the built-in actions of the game SNIP! (`wire-snip`). Only these have an animation. An action
 * that the streamer has added plays the animation of one of them: its field `anim` contains that action's id.
 */
const SNIP_ANIMATIONS = new Set(['slime', 'slap', 'scissors']);

type ActionIdInGame = string;

/**
 * Fires actions of the running game for counted triggers, which are all triggers but gifts. The game matches
 * gifts to its actions by itself.
 */
export interface CountedTriggerRunner {
  /**
   * Counts events of the stream, such as likes, and fires the actions whose threshold is reached.
   * `doesServerRunActions`: the realtime server fires them instead, and the launcher only plays their sounds.
   */
  countEvents(eventType: CountedEvent, events: EventsOfViewer, doesServerRunActions: boolean): void;
  resetBindingCounters(): void;
  /**
   * Converts an action's id to the one that the game itself uses. The two differ only in the game SNIP!, see
   * `SNIP_ANIMATIONS`.
   */
  resolveActionId(gameId: string, actionId: string): ActionIdInGame;
  /** Sends the widgets the number of likes that fires lightning in the game Pixie Climb. */
  publishLightningMode(): void;
}

export interface CountedTriggerRunnerDeps {
  gameSettings: Pick<GameSettings, 'getBindings' | 'getActions' | 'onBindingsChanged' | 'onTriggersChanged'>;
  playgroundActions: Pick<PlaygroundActionsPublisher, 'value' | 'subscribe'>;
  playActionSound(actionId: string): void;
}

export function createCountedTriggerRunner(
  { game, windows }: Pick<Launcher, 'game' | 'windows'>,
  { gameSettings, playgroundActions, playActionSound }: CountedTriggerRunnerDeps,
): CountedTriggerRunner {
  const countersForLauncher = new BindingCounters();
  /**
   * Counts the events while the realtime server fires the actions. They are counted apart from
   * `countersForLauncher`: otherwise, the launcher would fire too early when it takes over again.
   */
  const countersForServer = new BindingCounters();
  const allCounters = [countersForLauncher, countersForServer];

  /**
   * Returns what fires each action. Later entries replace earlier ones: first the game's defaults, then the
   * streamer's bindings, then the streamer's own actions.
   */
  const activeBindings = (): Bindings => {
    const gameId = game.id;
    if (gameId === null) return {};
    const storedBindings = gameSettings.getBindings(gameId);
    return {
      ...DEFAULT_LIVE_BINDINGS.get(gameId),
      ...(gameId === 'playground'
        ? declaredBindingsOnly(storedBindings, playgroundActions.value)
        : storedBindings),
      ...Object.fromEntries(
        gameSettings
          .getActions(gameId)
          .customs.flatMap(({ id, trigger }) => (trigger ? [[id, trigger]] : [])),
      ),
    };
  };

  const resolveActionId = (gameId: string, actionId: string) => {
    if (gameId !== 'wire-snip' || SNIP_ANIMATIONS.has(actionId)) return actionId;
    const animationActionId = gameSettings.getActions(gameId).customs.find(({ id }) => id === actionId)?.anim;
    return animationActionId !== undefined && SNIP_ANIMATIONS.has(animationActionId)
      ? animationActionId
      : actionId;
  };

  const runReachedActions = (reachedThresholds: ReachedThreshold[], doesServerRunActions: boolean) => {
    const gameId = game.id;
    if (gameId === null) return;
    for (const [actionId, times] of reachedThresholds) {
      playActionSound(actionId);
      if (doesServerRunActions) continue;
      const payload = { actionId: resolveActionId(gameId, actionId) };
      for (let remaining = Math.min(times, MAX_FIRES); remaining > 0; remaining--)
        game.send('actions:test-fire', payload);
      if (gameId === 'pixie-climb' && actionId === 'lightning')
        forwardToOverlays(windows, 'lightning:strike');
    }
  };

  const publishLightningMode = () => {
    if (game.id !== 'pixie-climb') return;
    const { type, threshold } = resolveBinding(activeBindings().lightning, null);
    const isFiredByLikes = triggerTypeOf(type).countedEvent === 'tiktok:like';
    forwardToOverlays(windows, 'lightning:mode', { managed: true, likes: isFiredByLikes ? threshold : 0 });
  };

  const reset = () => allCounters.forEach((counter) => counter.reset());
  game.subscribe(() => {
    reset();
    publishLightningMode();
  });
  playgroundActions.subscribe((current, previous) => {
    if (current?.docId !== previous?.docId) reset();
  });
  gameSettings.onBindingsChanged((gameId, change) => {
    if (change === 'set') reset();
    if (gameId === 'pixie-climb') publishLightningMode();
  });
  gameSettings.onTriggersChanged(() =>
    allCounters.forEach((counter) => counter.deleteOutdatedCounts(activeBindings())),
  );

  return {
    countEvents(eventType, events, doesServerRunActions) {
      const counters = doesServerRunActions ? countersForServer : countersForLauncher;
      runReachedActions(counters.countEvents(eventType, events, activeBindings()), doesServerRunActions);
    },
    resetBindingCounters: reset,
    resolveActionId,
    publishLightningMode,
  };
}

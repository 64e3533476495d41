import { DEFAULT_LIVE_BINDINGS } from '../../shared/actions/builtInActions.ts';
import type { FollowEvent, LikeEvent } from '../../shared/records/live.ts';
import { normaliseBindingValue } from '../../shared/bindingValues.ts';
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
 * Fires actions of the running game for likes and follows. Gifts aren't handled here: the game itself fires
 * their actions.
 */
export interface CountedTriggerRunner {
  /**
   * Counts likes, and fires the actions whose threshold is reached. `doesServerRunActions`: the realtime
   * server fires them instead, and the launcher only plays their sounds.
   */
  countLike(like: LikeEvent, doesServerRunActions: boolean): void;
  countFollow(follow: FollowEvent, doesServerRunActions: boolean): void;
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
   * Counts likes and follows while the realtime server fires the actions. They are counted apart from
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
    const lightning = normaliseBindingValue(activeBindings().lightning);
    const isLikes = lightning?.type === 'likes' || lightning?.type === 'likesUser';
    forwardToOverlays(windows, 'lightning:mode', {
      managed: true,
      likes: isLikes ? lightning.threshold : 0,
    });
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
    countLike: ({ count, sender }, doesServerRunActions) =>
      runReachedActions(
        (doesServerRunActions ? countersForServer : countersForLauncher).onLike(
          activeBindings(),
          count,
          sender,
        ),
        doesServerRunActions,
      ),
    countFollow: (_follow, doesServerRunActions) =>
      runReachedActions(
        (doesServerRunActions ? countersForServer : countersForLauncher).onFollow(activeBindings()),
        doesServerRunActions,
      ),
    resetBindingCounters: reset,
    resolveActionId,
    publishLightningMode,
  };
}

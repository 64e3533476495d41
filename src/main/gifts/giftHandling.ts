import type { FollowEvent, GiftEvent, LikeEvent } from '../../shared/records/live.ts';
import { type Clock, systemClock } from '../clock.ts';
import type { Launcher } from '../launcher.ts';
import { createPlaygroundActions } from '../playground/playgroundActions.ts';
import type { GameSettings } from '../stores/gameSettings.ts';
import { createRunActionHandlers } from './runActionHandlers.ts';
import { createGiftCatalogueCapture } from './catalogueCapture.ts';
import { createSameGiftIdsIndex } from './giftFamilies.ts';
import { createTikTokToGameGiftIdConverter } from './giftIdConverter.ts';
import {
  createLikeAndFollowActionRunner,
  type LikeAndFollowActionRunnerDeps,
} from './likeAndFollowActions.ts';
import { createStreamActivityReporter } from './reports/streamActivityReporter.ts';
import type { CountedStreak } from './reports/unsentGiftsFile.ts';

/**
 * What the launcher does with each event of the stream, apart from passing it to the game and the overlays.
 * `live/liveRouting.ts` calls these functions.
 */
export interface StreamEventHandlers {
  /** Returns the gift with the id that the running game expects (see `giftIdConverter.ts`). */
  convertGiftForGame(gift: GiftEvent): GiftEvent;
  /** Reports the gift to the streamer's account. */
  ingestGift(giftToReport: GiftEvent): void;
  /**
   * Calls the listener with the open streaks of a launcher process that has ended. A streak is one gift that
   * a viewer sends repeatedly. If viewers continue these streaks, this launcher must go on from the counts
   * that they had reached.
   */
  onStreaksLeftByClosedLauncher(listener: (streaks: readonly CountedStreak[]) => void): void;
  /** Adds the gift to the catalogue, if it is missing there. */
  learnLiveGift(giftForCatalogue: GiftEvent): void;
  /**
   * Fires actions for likes. `doesServerRunActions`: the realtime server fires them instead, and the launcher
   * only plays their sounds.
   */
  countLike(like: LikeEvent, doesServerRunActions: boolean): void;
  countFollow(follow: FollowEvent, doesServerRunActions: boolean): void;
  /** Reports the number of viewers to the streamer's account. */
  setSessionViewers(count: number): void;
}

export function createStreamEventHandling(
  launcher: Launcher,
  {
    gameSettings,
    playActionSound,
  }: { gameSettings: GameSettings } & Pick<LikeAndFollowActionRunnerDeps, 'playActionSound'>,
  clock: Clock = systemClock,
) {
  const playgroundActions = createPlaygroundActions(launcher);
  const giftFamilies = createSameGiftIdsIndex(launcher.stores);
  const deps = { giftFamilies, gameSettings, playgroundActions, playActionSound, game: launcher.game };
  const actions = createLikeAndFollowActionRunner(launcher, deps);
  const catalogue = createGiftCatalogueCapture(launcher, clock);
  const reports = createStreamActivityReporter(launcher, clock);
  const { convertGiftForGame } = createTikTokToGameGiftIdConverter(deps, clock);
  const eventHandlers: StreamEventHandlers = { ...actions, ...catalogue, ...reports, convertGiftForGame };
  return {
    eventHandlers,
    playgroundActions,
    publishLightningMode: actions.publishLightningMode,
    saveUnsentGifts: reports.saveUnsentGifts,
    getViewerCount: reports.getViewerCount,
    handlers: {
      ...playgroundActions.handlers,
      ...giftFamilies.handlers,
      ...catalogue.handlers,
      ...reports.handlers,
      ...createRunActionHandlers(launcher, { ...actions, playActionSound }, clock),
    },
  };
}

import type { FollowEvent, GiftEvent, LikeEvent } from '../../shared/records/live.ts';
import { type Clock, systemClock } from '../clock.ts';
import type { Launcher } from '../launcher.ts';
import { createPlaygroundActions } from '../playground/playgroundActions.ts';
import type { GameSettings } from '../stores/gameSettings.ts';
import { createActionFireHandlers } from './actionFireHandlers.ts';
import { createGiftCatalogueCapture } from './catalogueCapture.ts';
import { createGiftFamilyIndex } from './giftFamilies.ts';
import { createGiftIdConverter } from './giftIdConverter.ts';
import { createLikeAndFollowActions, type LikeAndFollowActionsDeps } from './likeAndFollowActions.ts';
import { createStreamReportsToAccount } from './reports/streamReports.ts';
import type { CountedStreak } from './reports/unsentFile.ts';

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
   * Calls the listener with streaks that another launcher process had counted before it ended. They may
   * continue in this process. A streak is one gift that a viewer sends repeatedly.
   */
  onStreaksFromEndedLaunchers(listener: (streaks: readonly CountedStreak[]) => void): void;
  /** Adds the gift to the catalogue, if it is missing there. */
  learnLiveGift(giftForCatalogue: GiftEvent): void;
  /**
   * Fires actions for likes. `doesServerFireActions`: the realtime server fires them instead, and the
   * launcher only plays their sounds.
   */
  countLike(like: LikeEvent, doesServerFireActions: boolean): void;
  countFollow(follow: FollowEvent, doesServerFireActions: boolean): void;
  /** Reports the number of viewers to the streamer's account. */
  setSessionViewers(count: number): void;
}

export function createGiftHandling(
  launcher: Launcher,
  {
    gameSettings,
    playActionSound,
  }: { gameSettings: GameSettings } & Pick<LikeAndFollowActionsDeps, 'playActionSound'>,
  clock: Clock = systemClock,
) {
  const playgroundActions = createPlaygroundActions(launcher);
  const giftFamilies = createGiftFamilyIndex(launcher.stores);
  const deps = { giftFamilies, gameSettings, playgroundActions, playActionSound, game: launcher.game };
  const actions = createLikeAndFollowActions(launcher, deps);
  const catalogue = createGiftCatalogueCapture(launcher, clock);
  const reports = createStreamReportsToAccount(launcher, clock);
  const { convertGiftForGame } = createGiftIdConverter(deps, clock);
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
      ...createActionFireHandlers(launcher, { ...actions, playActionSound }, clock),
    },
  };
}

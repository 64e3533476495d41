import type { GiftEvent } from '../../shared/records/live.ts';
import { type Clock, systemClock } from '../clock.ts';
import type { Launcher } from '../launcher.ts';
import { createPlaygroundActionsPublisher } from '../playground/playgroundActions.ts';
import type { GameSettings } from '../stores/gameSettings.ts';
import { createActionRequestHandlers } from './actionRequestHandlers.ts';
import { createGiftCatalogueCollector } from './giftCatalogueCollector.ts';
import { createGiftIdLookup } from './giftFamilies.ts';
import { createGiftConverterForGame } from './giftIdConverter.ts';
import {
  createCountedTriggerRunner,
  type CountedTriggerRunner,
  type CountedTriggerRunnerDeps,
} from './countedTriggerRunner.ts';
import { createStreamActivityReporter } from './reports/streamActivityReporter.ts';
import type { CountedStreak } from './reports/unsentGiftsFile.ts';

/**
 * What the launcher does with each event of the stream, apart from passing it to the game and the overlays.
 * `live/liveRouting.ts` calls these functions.
 */
export interface StreamEventHandlers extends Pick<CountedTriggerRunner, 'countEvents'> {
  /** Returns the gift with the id that the running game expects (see `giftIdConverter.ts`). */
  convertGiftForGame(gift: GiftEvent): GiftEvent;
  /** Reports the gift to the streamer's account. */
  ingestGift(giftToReport: GiftEvent): void;
  /** Adds the gift to the catalogue, if it is missing there. */
  learnLiveGift(giftForCatalogue: GiftEvent): void;
  /** Reports the number of viewers to the streamer's account. */
  setSessionViewers(count: number): void;
  /**
   * Adds a listener for the unfinished streaks of launcher processes that have ended. A streak is one gift
   * that a viewer sends repeatedly. If viewers continue these streaks, this launcher must go on from the
   * counts that they had reached.
   *
   * The launcher looks for such streaks when it has started, when it connects to a stream, and every 30 s.
   * The listener is called each time, even if there are none.
   */
  onUnfinishedStreaksFound(listener: (streaks: readonly CountedStreak[]) => void): void;
}

export function createStreamEventHandlers(
  launcher: Launcher,
  {
    gameSettings,
    playActionSound,
  }: { gameSettings: GameSettings } & Pick<CountedTriggerRunnerDeps, 'playActionSound'>,
  clock: Clock = systemClock,
) {
  const playgroundActions = createPlaygroundActionsPublisher(launcher);
  const giftIdLookup = createGiftIdLookup(launcher.stores);
  const deps = {
    giftIdLookup,
    gameSettings,
    playgroundActions,
    playActionSound,
    game: launcher.game,
  };
  const countedTriggerRunner = createCountedTriggerRunner(launcher, deps);
  const catalogueCollector = createGiftCatalogueCollector(launcher, clock);
  const activityReporter = createStreamActivityReporter(launcher, clock);
  const { convertGiftForGame } = createGiftConverterForGame(deps, clock);
  const eventHandlers: StreamEventHandlers = {
    ...countedTriggerRunner,
    ...catalogueCollector,
    ...activityReporter,
    convertGiftForGame,
  };
  return {
    eventHandlers,
    playgroundActions,
    publishLightningMode: countedTriggerRunner.publishLightningMode,
    saveUnsentGifts: activityReporter.saveUnsentGifts,
    getViewerCount: activityReporter.getViewerCount,
    handlers: {
      ...playgroundActions.handlers,
      ...giftIdLookup.handlers,
      ...catalogueCollector.handlers,
      ...activityReporter.handlers,
      ...createActionRequestHandlers(launcher, { ...countedTriggerRunner, playActionSound }, clock),
    },
  };
}

// Everything that a widget may import, by purpose. The build makes a single script of this module, which sets
// the global `WKFX`. All widgets load that script: the build turns their imports from this module into reads
// of `WKFX`.

// ---- page/: settings, and what happens when another page replaces this one

/** Reads all settings of a widget from its URL. */
export { readSettings } from './page/readSettings.ts';
/** Read single settings, for instance numbered ones such as `t1` and `t2`. */
export { bool, int, num, params, str } from './page/query.ts';
/** The prizes of a wheel or a case, with their colors and rarities. */
export { type PrizeEntry, prizes } from './page/prizes.ts';
export { assignPrizeColors, getRarityLevels } from '../../shared/widgets/prizeColors.ts';
/** Which widget this is, and where it is shown: in Studio's preview, in a game, or elsewhere. */
export { instanceId, isInGame, kind, preview } from './page/identity.ts';
/** Finds an element of the page's markup. */
export { find } from './page/find.ts';
/**
 * Pass a widget's state to the page that replaces this one, for instance when the streamer changes a setting.
 */
export {
  isReceivingMissedEvents,
  onSettingsChange,
  registerRestorableState,
  showPageAfter,
} from './page/restorableState.ts';
export { runBeforePageIsReplaced } from './page/pageReplacement.ts';
/** For previews on Studio's canvas, which are scaled down, and paused while nothing happens. */
export { getPreviewZoom, onPreviewZoomChange } from './page/previewPause.ts';
export { setPreviewPauseCondition, repeatUnlessPaused } from './page/previewPause.ts';

// ---- stream/: events from the live room and the game, and actions of the game

/** Subscribes to gifts, likes, follows and other events. */
export { type EventChannel, type EventPayloads, emitLocal, on } from './stream/events.ts';
/** The value, id and name of a gift. */
export { coinsOf, eventKey, giftIs, giftName } from './stream/gifts.ts';
/** A gift's name and picture, even before anybody has sent it. */
export { type GiftInfo, onGiftInfo } from './stream/giftInfo.ts';
/**
 * Count gifts. `combo().delta(gift)` returns how many new gifts an event stands for. Never add up
 * `gift.count`: in a streak, it is the total so far.
 */
export { type ComboTracker, combo, isGiftInStreak, getTikTokStreakId, getStreakKey } from './stream/combo.ts';
export { whenComboEnds } from './stream/whenComboEnds.ts';
export { createStreakKeyAssigner } from './stream/streakKeyAssigner.ts';
/** `giftTrigger` calls back for the gifts that start an animation, such as a spin of the wheel. */
export { type GiftTriggerHit, type GiftTriggerRule, giftTrigger } from './stream/giftTrigger.ts';
/** Adds up amounts that come in quick succession, to show them as one. */
export { type ThrottledSums, createThrottledSums } from './stream/throttledSums.ts';
/** The room's like count, added up over several streams. */
export { createLikeTotalAcrossStreams } from './stream/likeTotalAcrossStreams.ts';
/** A leaderboard for any number of viewers. */
export { type RankedEntry, type Ranking, type SavedRankedEntry, createRanking } from './stream/ranking.ts';
export { filterByViewers, pickHighestTotals } from './stream/ranking.ts';
/** A game in rounds. Gifts that come between two rounds count in the next one. */
export { type Rounds, type SavedRounds, createRounds } from './stream/rounds.ts';
/** Random numbers that are the same in every copy of a widget. `seedFrom` creates a generator for them. */
export { type RandomGenerator, hash, pickWeighted, seedFrom } from './stream/random.ts';
/** Request an action of the game. Most widgets use `fireActionAndShowStatus` instead. */
export {
  type FireActionOptions,
  fireAction,
  registerActionAfterAnimation,
  whenFired,
} from './stream/fire.ts';
/** Send messages to the running game and to the co-host's service. */
export { duelSave, towerReset, towerTimer, towerWin } from './stream/gameMessages.ts';
export { hostDone, hostHello } from './stream/cohostMessages.ts';

// ---- show/: entrances, queues, timers and sound

/** Shows a widget only during its animations. */
export { type StageHandle, stage } from './show/stage.ts';
/** Plays one animation after another. */
export { type AnimationQueue, createAnimationQueue } from './show/animationQueue.ts';
/** Timers that can be cancelled together. */
export { type TimerGroup, createTimerGroup } from './show/timerGroup.ts';
/** A countdown, and its display in a `wk-clock`. */
export { type Countdown, createCountdown } from './show/countdown.ts';
export { createCountdownDisplay } from './show/countdownDisplay.ts';
/** Requests an action of the game, and lights the IN GAME chip once it has run. */
export { type ActionStatusDisplay, fireActionAndShowStatus } from './show/fireActionAndShowStatus.ts';
/** Limits how often an effect runs in a rush of gifts. */
export { createRateLimit } from './show/rateLimit.ts';
export { fadeOut, gain, loopSfx, sfx, soundOn, tick, useAudio } from './show/audio.ts';
/** For sounds that `sfx` can't play. */
export { createAudioContext, createAudioElement } from './show/audioContext.ts';

// ---- texts/: texts in the page's language, names and numbers

export type { PluralKey, TextKey } from './texts/catalogue.ts';
/** Return texts in the page's language. `tn` is for texts that depend on a count. */
export { createTranslator, getPluralKey, t, tn } from './texts/translator.ts';
/** Texts that the streamer may have typed. */
export { stock, text, title, translateIfDefault } from './texts/translator.ts';
/** Write texts into elements. `tInto` is for texts that contain elements, such as a name in bold. */
export { applyText, tHtml, tInto } from './texts/pageTexts.ts';
/**
 * Format numbers and names: `compact` 12.3K, `fmtClock` 75:00, `fmtN` 12,345, `fmtPercent` 48%, `fmtTime`
 * 1:05:09, `handle` @mia. Thousands are separated as in the browser's language, which is usually that of the
 * streamer's computer, and not as in the page's language.
 */
export { compact, fmtClock, fmtN, fmtPercent, fmtTime, handle } from './texts/numbers.ts';
export { lang, langs } from './texts/language.ts';
export { writeGiftName } from './texts/writeGiftName.ts';

// ---- look/: the accent color. Everything else is in the stylesheets.

export { accent } from './look/accent.ts';

// ---- draw/: sizes

/** For a widget that is designed for one fixed size. */
export { type ScaledBox, createScaledBox } from './draw/scaledBox.ts';
/** Scales an element to the largest size that fits. */
export { fitToFrame } from './draw/fitToFrame.ts';
/** Reduce the font size until a text fits. */
export { fitText, shrinkToFit } from './draw/fitText.ts';
/** Breaks a label into one line or two. */
export { type FittedLines, fitLines } from './draw/fitLines.ts';
/** Calls back now, on every resize, and when a web font has loaded. */
export { runNowAndOnResize } from './draw/runNowAndOnResize.ts';

// ---- draw/: motion

/** Shows a number, and lets it count up to each new value. */
export { counter } from './draw/counter.ts';
/** An animation loop that stops when nothing moves. */
export { createAnimationLoop } from './draw/animationLoop.ts';
export { ease, tween } from './draw/tween.ts';
export { animate, createRateLimitedPulse, punch, shake } from './draw/animate.ts';
/** Play the CSS animation of a class from the start. */
export { replay, shot } from './draw/replay.ts';
/** Animates the rows of a list that change places. */
export { type AnimateRow, createListAnimation } from './draw/listAnimation.ts';
export { createCardFlip } from './draw/cardFlip.ts';
/** Lets a light cross an element from time to time. */
export { repeatShine } from './draw/repeatShine.ts';
export { prefersReducedMotion } from './draw/prefersReducedMotion.ts';

// ---- draw/: effects

export { type Burst, type ParticleField, particles } from './draw/particles.ts';
export { burstPresets } from './draw/burstPresets.ts';
export { confetti } from './draw/confetti.ts';
export { GOLD_COLORS, createGoldStarBurst } from './draw/goldStarBurst.ts';
export { showShockwave } from './draw/shockwave.ts';
/** Softens the edges of a sunburst that is larger than the frame. */
export { fadeLightAtWindowEdges } from './draw/fadeLightAtWindowEdges.ts';
/** A text that rises and fades, such as +500. */
export { popText } from './draw/popText.ts';
/** A crown that falls onto each new leader. */
export { type Crown, createCrown } from './draw/crown.ts';
export { createNewRecordStamp } from './draw/newRecordStamp.ts';
/** Blinking lights around an element. */
export { addBlinkingLights } from './draw/addBlinkingLights.ts';

// ---- draw/: pictures and colors

export { createElement } from './draw/createElement.ts';
/** Elements with a viewer's profile picture and name. */
export { createProfilePictureElement, createViewerNameElement } from './draw/viewerElements.ts';
export { type WaitingViewer, showWaitingViewers } from './draw/viewerElements.ts';
export { avatarFallback, setAvatar } from './draw/avatar.ts';
export { setGiftPicture } from './draw/setGiftPicture.ts';
/** For canvases: pictures, the screen's resolution, and cached drawings. */
export { loadImage } from './draw/loadImage.ts';
export { type SharpCanvas, createSharpCanvas } from './draw/sharpCanvas.ts';
export { type SpriteCache, createSpriteCache } from './draw/spriteCache.ts';
export { hexHue, isDark, mixHex, parseHexColor } from './draw/hexColors.ts';

import { hideBrokenImages } from './draw/brokenImages.ts';
import { applySkin } from './look/accent.ts';
import { loadFonts } from './look/loadFonts.ts';
import { connectToHostPage } from './page/restorableState.ts';
import { listenForActionReplies } from './stream/fire.ts';
import { translatePage } from './texts/pageLanguage.ts';

// Tests and tools import this module in Node, where there is no document.
if (typeof document !== 'undefined') {
  translatePage();
  applySkin();
  loadFonts();
  hideBrokenImages();
  listenForActionReplies();
  connectToHostPage();
}

/**
 * The widget kit: everything a widget page may import. The build makes it one script, which offers these names as
 * `WKFX`, and leaves it out of the pages.
 */

// The page: its settings, its name, its language
export { bool, int, num, params, str } from './page/address.ts';
export { settings } from './page/settings.ts';
export { accent, hexHue, mixHex } from './look/accent.ts';
export { instanceId, kind, preview } from './page/identity.ts';
export { find } from './page/find.ts';
export { lang, langs } from './texts/language.ts';
export { stock, t, text, title, tn } from './texts/words.ts';
export { applyText, tHtml, tInto } from './texts/pageWords.ts';
export { compact, fmtClock, fmtN, fmtTime, handle } from './texts/numbers.ts';

// What happens on stream, and what the widget makes of it
export { emitLocal, on } from './stream/hub.ts';
export { coinsOf, eventKey, giftIs } from './stream/gifts.ts';
export { combo } from './stream/combo.ts';
export { finishedCombos } from './stream/finishedCombos.ts';
export { giftRuns } from './stream/giftRuns.ts';
export { giftTrigger } from './stream/giftTrigger.ts';
export { hash, pickWeighted, seedFrom } from './stream/chance.ts';
export { prizeColors, prizes } from './stream/prizes.ts';
export { fireAction, whenFired } from './stream/fire.ts';

// The show
export { stage } from './show/stage.ts';
export { showQueue } from './show/showQueue.ts';
export { showTimers } from './show/showTimers.ts';
export { gain, loopSfx, sfx, soundOn, tick, useAudio } from './show/audio.ts';

// Drawing
export { designBox } from './draw/designBox.ts';
export { fitToFrame } from './draw/fitToFrame.ts';
export { fitText, shrinkToFit } from './draw/fitText.ts';
export { frameLoop } from './draw/frameLoop.ts';
export { onLayout } from './draw/onLayout.ts';
export { ease, tween } from './draw/tween.ts';
export { counter } from './draw/counter.ts';
export { bulbs, confetti, popText, replay } from './draw/effects.ts';
export { animate, calmPunch, cardTurn, punch } from './draw/cardMotions.ts';
export { recordStamp, shockwave } from './draw/recordStamp.ts';
export { particles } from './draw/particles.ts';
export { GOLD, goldStars } from './draw/goldStars.ts';
export { avatarFallback, setAvatar } from './draw/avatar.ts';
export { setPicture } from './draw/setPicture.ts';
export { loadImage } from './draw/loadImage.ts';
export { reducedMotion } from './draw/reducedMotion.ts';

export type { PluralKey, TextKey } from './texts/catalogue.ts';
export type { Chance } from './stream/chance.ts';
export type { ComboTracker } from './stream/combo.ts';
export type { DesignBox } from './draw/designBox.ts';
export type { FireOptions } from './stream/fire.ts';
export type { GiftTriggerHit, GiftTriggerRule } from './stream/giftTrigger.ts';
export type { HubChannel, HubPayloads } from './stream/hub.ts';
export type { Burst, ParticleField } from './draw/particles.ts';
export type { PrizeEntry } from './stream/prizes.ts';
export type { ShowQueue } from './show/showQueue.ts';
export type { StageHandle } from './show/stage.ts';

import { startSkin } from './look/accent.ts';
import { startFaces } from './look/faces.ts';
import { startLanguage } from './texts/pageLanguage.ts';

// Without a document this module is being read by a test or a tool.
if (typeof document !== 'undefined') {
  startLanguage();
  startSkin();
  startFaces();
}

/**
 * The widget kit: everything a widget page may import. The build makes it one script, which offers these names as
 * `WKFX`, and leaves it out of the pages.
 */

// The page: its settings, its name, its language
export { bool, int, num, params, str } from './address.ts';
export { settings } from './settings.ts';
export { accent, hexHue, mixHex } from './accent.ts';
export { instanceId, kind, preview } from './identity.ts';
export { find } from './find.ts';
export { lang, langs } from './language.ts';
export { stock, t, text, title, tn } from './words.ts';
export { applyText, tHtml, tInto } from './pageWords.ts';
export { compact, fmtClock, fmtN, fmtTime, handle } from './numbers.ts';

// What happens on stream, and what the widget makes of it
export { emitLocal, on } from './hub.ts';
export { coinsOf, eventKey, giftIs } from './gifts.ts';
export { combo } from './combo.ts';
export { finishedCombos } from './finishedCombos.ts';
export { giftRuns } from './giftRuns.ts';
export { giftTrigger } from './giftTrigger.ts';
export { hash, pickWeighted, seedFrom } from './chance.ts';
export { prizeColors, prizes } from './prizes.ts';
export { fireAction, whenFired } from './fire.ts';

// The show
export { stage } from './stage.ts';
export { showQueue } from './showQueue.ts';
export { showTimers } from './showTimers.ts';
export { gain, loopSfx, sfx, soundOn, tick, useAudio } from './audio.ts';

// Drawing
export { designBox } from './designBox.ts';
export { fitToFrame } from './fitToFrame.ts';
export { fitText, shrinkToFit } from './fitText.ts';
export { frameLoop } from './frameLoop.ts';
export { onLayout } from './onLayout.ts';
export { ease, tween } from './tween.ts';
export { counter } from './counter.ts';
export { bulbs, confetti, popText, replay } from './effects.ts';
export { animate, calmPunch, cardTurn, punch } from './cardMotions.ts';
export { recordStamp, shockwave } from './recordStamp.ts';
export { particles } from './particles.ts';
export { GOLD, goldStars } from './goldStars.ts';
export { avatarFallback, setAvatar } from './avatar.ts';
export { setPicture } from './setPicture.ts';
export { loadImage } from './loadImage.ts';
export { reducedMotion } from './reducedMotion.ts';

export type { PluralKey, TextKey } from './catalogue.ts';
export type { Chance } from './chance.ts';
export type { ComboTracker } from './combo.ts';
export type { DesignBox } from './designBox.ts';
export type { FireOptions } from './fire.ts';
export type { GiftTriggerHit, GiftTriggerRule } from './giftTrigger.ts';
export type { HubChannel, HubPayloads } from './hub.ts';
export type { Burst, ParticleField } from './particles.ts';
export type { PrizeEntry } from './prizes.ts';
export type { ShowQueue } from './showQueue.ts';
export type { StageHandle } from './stage.ts';

import { startSkin } from './accent.ts';
import { startFaces } from './faces.ts';
import { startLanguage } from './pageLanguage.ts';

// Without a document this module is being read by a test or a tool.
if (typeof document !== 'undefined') {
  startLanguage();
  startSkin();
  startFaces();
}

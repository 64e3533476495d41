/**
 * The widget kit: everything a widget page may import. The build makes it one script, which offers these names as
 * `WKFX`, and leaves it out of the pages.
 */
export { bool, int, num, params, str } from './address.ts';
export { accent, hexHue, litTone } from './accent.ts';
export { type Chance, hash, pickWeighted, seedFrom } from './chance.ts';
export type { PluralKey, TextKey } from './catalogue.ts';
export { type ComboTracker, combo } from './combo.ts';
export { type FireOptions, fireAction, whenFired } from './fire.ts';
export { find } from './find.ts';
export { type ShrinkOptions, fitText, shrinkToFit } from './fitText.ts';
export { coinsOf, eventKey, giftIs } from './gifts.ts';
export { type GiftTriggerHit, type GiftTriggerRule, giftTrigger } from './giftTrigger.ts';
export { type HubChannel, type HubPayloads, emitLocal, on } from './hub.ts';
export { instanceId, kind, preview } from './identity.ts';
export { lang, langs } from './language.ts';
export { applyText, tHtml, tInto } from './pageWords.ts';
export { type PrizeEntry, prizeColors, prizes } from './prizes.ts';
export { settings } from './settings.ts';
export { type StageHandle, type StageOptions, stage } from './stage.ts';
export { stock, t, text, title, tn } from './words.ts';

import { startSkin } from './accent.ts';
import { startFitting } from './fitText.ts';
import { startLanguage } from './pageLanguage.ts';

// Without a document this module is being read by a test or a tool.
if (typeof document !== 'undefined') {
  startLanguage();
  startFitting();
  startSkin();
}

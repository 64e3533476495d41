/**
 * The widget kit, by purpose: everything that a widget may import. The build makes it one script, which offers these
 * names as `WKFX`, and leaves it out of the pages. Each name's own file says more.
 */

// page/ — who this widget is, and what the streamer set
export { settings } from './page/settings.ts'; // all of them, read and typed
export { bool, int, num, params, str } from './page/address.ts'; // one by its name, for numbered ones: t1, t2 …
export { prizeColors, raritySteps } from '../../shared/widgets/prizeColors.ts'; // how prizes look beside each other
export { type PrizeEntry, prizes } from './page/prizes.ts'; // what a wheel or a case gives
export { inGame, instanceId, kind, preview } from './page/identity.ts'; // preview: on Studio's canvas; inGame: in a game's window
export { onShownScale, posesWhen, shownScale, whileSeen } from './page/canvasView.ts'; // how it is shown there
export { find } from './page/find.ts'; // an element of the page's own markup
export { awaitPicture, isCatchingUp, keepTotals, onAddress } from './page/handover.ts'; // what it has counted, when a setting changes; awaitPicture: what its first picture waits for; onAddress: it needn't be another page
export { whenLeaving } from './page/leaving.ts'; // the last moment to speak, then

// stream/ — what happens in the room, and in the game
export { type HubChannel, type HubPayloads, emitLocal, on } from './stream/hub.ts'; // gifts, likes, follows, viewers, towers …
export { type ComboTracker, combo, groupOf, isStreak, streakOf } from './stream/combo.ts'; // how many gifts an event adds
export { finishedCombos } from './stream/finishedCombos.ts'; // one call a combo, with its whole count
export { type GiftTriggerHit, type GiftTriggerRule, giftTrigger } from './stream/giftTrigger.ts'; // the gift that plays
export { giftRuns } from './stream/giftRuns.ts'; // tells one streak from the next
export { type Sums, sums } from './stream/sums.ts'; // what comes in quick succession, added up for each viewer
export { roomLikes } from './stream/roomLikes.ts'; // the room's like total, over all streams that a page sees
export { type Ranked, type Ranking, type Standing, bestOf, knownOf, ranking } from './stream/ranking.ts'; // the best of any number of viewers
export { type Rounds, type ToldRounds, rounds } from './stream/rounds.ts'; // a game that starts anew, and loses no gift in between
export { coinsOf, eventKey, giftIs, giftName } from './stream/gifts.ts'; // worth, kind and name of a gift
export { type GiftLook, followGift } from './stream/giftLook.ts'; // name and picture of one that nobody has sent yet
export { type Chance, hash, pickWeighted, seedFrom } from './stream/chance.ts'; // draws alike on every surface
export { type FireOptions, expectFire, fireAction, whenFired } from './stream/fire.ts'; // runs an action of the game
export { duelSave, towerReset, towerTimer, towerWin } from './stream/toGame.ts'; // what the game listens for
export { hostDone, hostHello } from './stream/toCohost.ts'; // what the co-host's service waits for

// show/ — moments that come and go, and their sound
export { type StageHandle, stage } from './show/stage.ts'; // brings the widget in for a moment
export { type ShowQueue, showQueue } from './show/showQueue.ts'; // one moment at a time
export { type ShowTimers, showTimers } from './show/showTimers.ts'; // its steps, cancelled together
export { type Countdown, countdown } from './show/countdown.ts';
export { clockFace } from './show/clockFace.ts'; // its `wk-clock`, red and beating in the last seconds
export { type Outcome, fireOutcome } from './show/fireOutcome.ts'; // an action, and its IN GAME chip
export { atMostEvery } from './show/atMostEvery.ts'; // keeps a rush of gifts from punching every frame
export { fadeOut, gain, loopSfx, sfx, soundOn, tick, useAudio } from './show/audio.ts';
export { newDevice, newVoice } from './show/audioDevice.ts'; // for sounds that the widget plays by itself

// texts/ — words, names and numbers as the page's language writes them
export type { PluralKey, TextKey } from './texts/catalogue.ts';
export { countKey, stock, t, text, title, tn, wordsOf } from './texts/words.ts'; // tn, countKey: by a count; text: or what was typed; wordsOf: another language's
export { applyText, tHtml, tInto } from './texts/pageWords.ts'; // tInto: with elements among the words
export { compact, fmtClock, fmtN, fmtShare, fmtTime, handle } from './texts/numbers.ts'; // 12.3K, 75:00, 48%, 1:05:09, @mia
export { lang, langs } from './texts/language.ts';
export { writeGift } from './texts/writeGift.ts'; // a gift's name, whose capitals are English ones

// look/ — tokens and `wk-` classes for the stylesheet
export { accent } from './look/accent.ts'; // `settings` has set it already

// draw/ — sizes
export { type DesignBox, designBox } from './draw/designBox.ts'; // drawn at one size, scaled into any frame
export { fitToFrame } from './draw/fitToFrame.ts'; // as large as its host allows, badges included
export { fitText, shrinkToFit } from './draw/fitText.ts';
export { type Lines, fitLines } from './draw/fitLines.ts'; // a label on one line or two
export { onLayout } from './draw/onLayout.ts'; // now, on resize, and when a face has arrived
// draw/ — motion
export { counter } from './draw/counter.ts'; // a number that climbs
export { frameLoop } from './draw/frameLoop.ts'; // frames that stop by themselves
export { ease, tween } from './draw/tween.ts';
export { animate, calmPunch, punch, shake } from './draw/animate.ts';
export { replay, shot } from './draw/replay.ts'; // an animation class once more; shot: and away again
export { type Glide, listGlide } from './draw/listGlide.ts'; // rows that change places
export { cardTurn } from './draw/cardTurn.ts'; // a card's other side
export { gleam } from './draw/gleam.ts'; // a light that crosses a plate now and then
export { reducedMotion } from './draw/reducedMotion.ts';
// draw/ — effects
export { type Burst, type ParticleField, particles } from './draw/particles.ts';
export { bursts } from './draw/bursts.ts'; // what flies at a win: confetti, sparks, a ring, dust
export { fadeAtFrame } from './draw/fadeAtFrame.ts'; // a sunburst larger than the frame
export { confetti } from './draw/confetti.ts';
export { GOLD, goldStars } from './draw/goldStars.ts';
export { shockwave } from './draw/shockwave.ts';
export { popText } from './draw/popText.ts'; // +500, CRIT!
export { type Crown, crownOf } from './draw/crown.ts'; // drops onto each new leader
export { recordStamp } from './draw/recordStamp.ts';
export { bulbs } from './draw/bulbs.ts'; // marquee lights
// draw/ — pictures and colors
export { tag } from './draw/tag.ts'; // an element with its class and parts
export { type Waiting, faceTag, nameTag, showWaiting } from './draw/viewer.ts'; // a viewer as elements
export { avatarFallback, setAvatar } from './draw/avatar.ts'; // a viewer's face
export { setPicture } from './draw/setPicture.ts'; // a gift's picture
export { loadImage } from './draw/loadImage.ts'; // for canvases
export { type SharpCanvas, sharpCanvas } from './draw/sharpCanvas.ts';
export { type Sprites, sprites } from './draw/sprites.ts'; // drawn once, copied from then on
export { hexChannels, hexHue, isDark, mixHex } from './draw/hexColors.ts';

import { startPictures } from './draw/lostPictures.ts';
import { startSkin } from './look/accent.ts';
import { startFaces } from './look/faces.ts';
import { startHandover } from './page/handover.ts';
import { startAnswers } from './stream/fire.ts';
import { startLanguage } from './texts/pageLanguage.ts';

// Without a document this module is being read by a test or a tool.
if (typeof document !== 'undefined') {
  startLanguage();
  startSkin();
  startFaces();
  startPictures();
  startAnswers();
  startHandover();
}

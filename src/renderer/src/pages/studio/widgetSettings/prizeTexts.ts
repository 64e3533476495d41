import type { TextKey } from '../../../i18n/index.ts';

type PrizeTextName =
  | 'test'
  | 'spunBy'
  | 'pickGift'
  | 'noGameHint'
  | 'gameHint'
  | 'fillTip'
  | 'fill'
  | 'segments'
  | 'weightHint'
  | 'tooFew'
  | 'remove'
  | 'add';

/**
 * The text keys of the prize editor, by widget. The words differ: a wheel has segments, and a case has
 * prizes.
 */
export const PRIZE_TEXTS: Readonly<Record<string, Readonly<Record<PrizeTextName, TextKey>>>> & {
  wheel: Readonly<Record<PrizeTextName, TextKey>>;
} = {
  wheel: {
    test: 'studio.wheel.test',
    spunBy: 'studio.wheel.spunBy',
    pickGift: 'studio.wheel.pickGift',
    noGameHint: 'studio.wheel.noGameHint',
    gameHint: 'studio.wheel.gameHint',
    fillTip: 'studio.wheel.fillTip',
    fill: 'studio.wheel.fill',
    segments: 'studio.wheel.segments',
    weightHint: 'studio.wheel.weightHint',
    tooFew: 'studio.wheel.minSegments',
    remove: 'studio.wheel.removeSegment',
    add: 'studio.wheel.addSegment',
  },
  case_open: {
    test: 'studio.wheel.caseTest',
    spunBy: 'studio.wheel.caseSpunBy',
    pickGift: 'studio.wheel.casePickGift',
    noGameHint: 'studio.wheel.caseNoGameHint',
    gameHint: 'studio.wheel.caseGameHint',
    fillTip: 'studio.wheel.prizeFillTip',
    fill: 'studio.wheel.caseFill',
    segments: 'studio.wheel.caseSegments',
    weightHint: 'studio.wheel.caseWeightHint',
    tooFew: 'studio.wheel.caseMinSegments',
    remove: 'studio.wheel.caseRemoveSegment',
    add: 'studio.wheel.caseAddSegment',
  },
  plinko: {
    test: 'studio.wheel.plinkoTest',
    spunBy: 'studio.wheel.plinkoSpunBy',
    pickGift: 'studio.wheel.plinkoPickGift',
    noGameHint: 'studio.wheel.plinkoNoGameHint',
    gameHint: 'studio.wheel.plinkoGameHint',
    fillTip: 'studio.wheel.plinkoFillTip',
    fill: 'studio.wheel.plinkoFill',
    segments: 'studio.wheel.plinkoSegments',
    weightHint: 'studio.wheel.plinkoWeightHint',
    tooFew: 'studio.wheel.prizeMinSegments',
    remove: 'studio.wheel.plinkoRemoveSegment',
    add: 'studio.wheel.plinkoAddSegment',
  },
  slots: {
    test: 'studio.wheel.slotsTest',
    spunBy: 'studio.wheel.slotsSpunBy',
    pickGift: 'studio.wheel.slotsPickGift',
    noGameHint: 'studio.wheel.slotsNoGameHint',
    gameHint: 'studio.wheel.caseGameHint',
    fillTip: 'studio.wheel.prizeFillTip',
    fill: 'studio.wheel.caseFill',
    segments: 'studio.wheel.caseSegments',
    weightHint: 'studio.wheel.weightHint',
    tooFew: 'studio.wheel.prizeMinSegments',
    remove: 'studio.wheel.caseRemoveSegment',
    add: 'studio.wheel.caseAddSegment',
  },
  coin_flip: {
    test: 'studio.wheel.coinTest',
    spunBy: 'studio.wheel.coinSpunBy',
    pickGift: 'studio.wheel.coinPickGift',
    noGameHint: 'studio.wheel.coinNoGameHint',
    gameHint: 'studio.wheel.coinGameHint',
    fillTip: 'studio.wheel.coinFillTip',
    fill: 'studio.wheel.coinFill',
    segments: 'studio.wheel.coinSegments',
    weightHint: 'studio.wheel.weightHint',
    tooFew: 'studio.wheel.prizeMinSegments',
    remove: 'studio.wheel.caseRemoveSegment',
    add: 'studio.wheel.caseAddSegment',
  },
};

import { isNegativeEffect, type WidgetAction } from '../../../../../shared/widgets/boardCards.ts';
import {
  COIN_COLORS,
  assignPrizeColors,
  getRarityLevels,
  SLOT_SYMBOLS,
} from '../../../../../shared/widgets/prizeColors.ts';
import type { PrizeWidgetInfo } from '../../../../../shared/widgets/prizeWidgets.ts';
import type { OverlayTranslator } from '../../../data/overlayTranslator.ts';
import { type UrlParamChanges, type WidgetParams, getUrlChangesToRemoveEntry } from './widgetParams.ts';

/**
 * The names of a prize's settings in the widget's URL. The prize's number follows them: `t1` is the name of
 * the first prize.
 */
const PRIZE_PARAMS = { name: 't', weight: 'w', action: 'a', color: 'c', picture: 'i', symbol: 'y' } as const;

/** A prize as the widget shows it: with default values for everything that the streamer hasn't set. */
export interface Prize {
  name: string;
  /**
   * How likely the prize is compared with the others, as the streamer has typed it. "2" is twice as likely as
   * "1".
   */
  typedWeight: string;
  /** The chance of this prize, in percent. */
  chancePercent: number;
  /** From 0 (common) to 5 (very rare). */
  rarityLevel: number;
  color: string;
  /** "" if the prize has no picture. */
  picture: string;
  /** The symbol of a prize on the slot machine. */
  symbol: string;
  /** The action that the prize fires in the game. "" for none. */
  actionId: string;
}

/** Whether the streamer can't add or remove prizes: a coin always has two sides. */
export const hasFixedPrizeCount = ({ minPrizeCount, maxPrizeCount }: PrizeWidgetInfo): boolean =>
  minPrizeCount === maxPrizeCount;

/** The name of a prize until the streamer changes it. */
export const getDefaultPrizeName = (
  { defaultNameKeys }: PrizeWidgetInfo,
  prizeNumber: number,
  translateOverlayText: OverlayTranslator,
): string => {
  const nameKey = defaultNameKeys[prizeNumber - 1];
  return nameKey === undefined
    ? translateOverlayText('prize.n', { n: prizeNumber })
    : translateOverlayText(nameKey);
};

/**
 * Returns the name to store in the widget's settings. Null for a default name in any language: the widget
 * then shows its default name in the language of the page that it is on.
 */
export const getCustomPrizeNameOrNull = (
  prizeWidget: PrizeWidgetInfo,
  prizeNumber: number,
  typedName: string,
  translateOverlayText: OverlayTranslator,
): string | null =>
  typedName === getDefaultPrizeName(prizeWidget, prizeNumber, translateOverlayText)
    ? null
    : translateOverlayText.getTextToStore(prizeWidget.defaultNameKeys[prizeNumber - 1], typedName);

export const MAX_WEIGHT = 1000;

/** Reads a weight in the same way as the widget: between 0 and `MAX_WEIGHT`, or 1 if it isn't a number. */
const parseWeight = (typedWeight: string) => {
  const weight = Number.parseFloat(typedWeight);
  return Number.isNaN(weight) ? 1 : Math.min(MAX_WEIGHT, Math.max(0, weight));
};

const getDefaultSymbol = (prizeNumber: number) =>
  SLOT_SYMBOLS[(prizeNumber - 1) % SLOT_SYMBOLS.length] ?? SLOT_SYMBOLS[0];

const isSymbol = (value: string | null) => (SLOT_SYMBOLS as readonly (string | null)[]).includes(value);

export function readPrizes(
  prizeWidget: PrizeWidgetInfo,
  params: WidgetParams,
  translateOverlayText: OverlayTranslator,
): Prize[] {
  const { minPrizeCount, maxPrizeCount, defaultPrizeCount } = prizeWidget;
  const prizeCount = hasFixedPrizeCount(prizeWidget)
    ? maxPrizeCount
    : params.getInteger('n', defaultPrizeCount, minPrizeCount, maxPrizeCount);
  const prizeNumbers = Array.from({ length: prizeCount }, (_, index) => index + 1);
  const weights = prizeNumbers.map((prizeNumber) =>
    parseWeight(params.getText(PRIZE_PARAMS.weight + prizeNumber)),
  );
  const totalWeight = weights.reduce((sum, weight) => sum + weight, 0);
  const rarityLevels = getRarityLevels(weights);
  const storedColors = prizeNumbers.map((prizeNumber) => params.getText(PRIZE_PARAMS.color + prizeNumber));
  const colors = hasFixedPrizeCount(prizeWidget)
    ? storedColors.map((color, index) => color || (COIN_COLORS[index] ?? ''))
    : assignPrizeColors(storedColors);
  return prizeNumbers.map((prizeNumber, index) => {
    const storedName = params.get(PRIZE_PARAMS.name + prizeNumber);
    const symbol = params.get(PRIZE_PARAMS.symbol + prizeNumber);
    return {
      name:
        storedName === null
          ? getDefaultPrizeName(prizeWidget, prizeNumber, translateOverlayText)
          : translateOverlayText.translateNameIfDefault(storedName),
      typedWeight: params.getText(PRIZE_PARAMS.weight + prizeNumber, '1'),
      chancePercent: totalWeight === 0 ? 100 / prizeCount : (100 * (weights[index] ?? 0)) / totalWeight,
      rarityLevel: rarityLevels[index] ?? 0,
      color: colors[index] ?? '',
      picture: params.getText(PRIZE_PARAMS.picture + prizeNumber),
      symbol: symbol !== null && isSymbol(symbol) ? symbol : getDefaultSymbol(prizeNumber),
      actionId: params.getText(PRIZE_PARAMS.action + prizeNumber),
    };
  });
}

/**
 * Returns an object with one function for each setting of a prize. Each function reads this setting from a
 * prize. The keys are the names of the settings without the prize's number, such as `t` for `t1`.
 */
function getPrizeValueGetters({
  editableFields,
}: PrizeWidgetInfo): Record<string, (prize: Prize) => string | null> {
  return {
    [PRIZE_PARAMS.name]: ({ name }) => name,
    [PRIZE_PARAMS.weight]: ({ typedWeight }) => typedWeight,
    [PRIZE_PARAMS.action]: ({ actionId }) => actionId || null,
    ...(editableFields.includes('color') && { [PRIZE_PARAMS.color]: ({ color }: Prize) => color }),
    ...(editableFields.includes('picture') && {
      [PRIZE_PARAMS.picture]: ({ picture }: Prize) => picture || null,
    }),
    ...(editableFields.includes('symbol') && { [PRIZE_PARAMS.symbol]: ({ symbol }: Prize) => symbol }),
  };
}

/** Returns everything that stays the same when the prize moves up, because an earlier one has been removed. */
export const getPrizeContent = (prizeWidget: PrizeWidgetInfo, prize: Prize): (string | null)[] =>
  Object.values(getPrizeValueGetters(prizeWidget)).map((getValue) => getValue(prize));

/**
 * Returns the settings that remove a prize. The prizes after it move up and keep their colors and symbols.
 * Defaults depend on the prize's number, so they are stored, too: otherwise they would change.
 */
export function getUrlChangesToRemovePrize(
  prizeWidget: PrizeWidgetInfo,
  prizes: readonly Prize[],
  prizeNumber: number,
): UrlParamChanges {
  const prizeValueGetters = getPrizeValueGetters(prizeWidget);
  const count = prizes.length;
  return {
    n: String(count - 1),
    ...getUrlChangesToRemoveEntry(
      Object.keys(prizeValueGetters),
      { entryNumber: prizeNumber, count },
      (paramPrefix, entryNumber) => {
        const prize = prizes[entryNumber - 1];
        return prize ? (prizeValueGetters[paramPrefix]?.(prize) ?? null) : null;
      },
    ),
  };
}

/** Returns the settings that add a prize. */
export function getUrlChangesToAddPrize(
  prizeWidget: PrizeWidgetInfo,
  prizes: readonly Prize[],
): UrlParamChanges {
  const prizeNumber = prizes.length + 1;
  const changes: UrlParamChanges = { n: String(prizeNumber) };
  // Delete settings that a removed prize with this number may have left.
  for (const paramPrefix of Object.keys(getPrizeValueGetters(prizeWidget)))
    changes[paramPrefix + prizeNumber] = null;
  if (prizeWidget.editableFields.includes('symbol')) {
    const freeSymbol = SLOT_SYMBOLS.find((symbol) => !prizes.some((prize) => prize.symbol === symbol));
    changes[PRIZE_PARAMS.symbol + prizeNumber] = freeSymbol ?? getDefaultSymbol(prizeNumber);
  }
  return changes;
}

/** The picture of a prize that fires this action. Null if there is none. */
export const getActionPicture = (action: WidgetAction | undefined): string | null =>
  action?.sticker || action?.imageUrl || null;

/** Chooses the actions for the two sides of a coin. If possible, heads helps the streamer and tails hurts. */
function pickCoinSides(actions: readonly WidgetAction[]): (WidgetAction | undefined)[] {
  const heads = actions.find(({ effect }) => !isNegativeEffect(effect)) ?? actions[0];
  const otherActions = actions.filter((action) => action !== heads);
  return [heads, otherActions.find(({ effect }) => isNegativeEffect(effect)) ?? otherActions[0]];
}

/**
 * Returns settings that fill the widget with one prize for each action of the game. If the widget needs more
 * prizes, the others get the name `emptyPrizeName`.
 */
export function createPrizeParams(
  prizeWidget: PrizeWidgetInfo,
  actions: readonly WidgetAction[],
  emptyPrizeName: string,
): UrlParamChanges {
  const { minPrizeCount, maxPrizeCount } = prizeWidget;
  const isCoinFlip = hasFixedPrizeCount(prizeWidget);
  const prizeActions = isCoinFlip ? pickCoinSides(actions) : actions.slice(0, maxPrizeCount);
  const count = Math.max(minPrizeCount, prizeActions.length);
  const changes: UrlParamChanges = isCoinFlip ? {} : { n: String(count) };
  for (let prizeNumber = 1; prizeNumber <= maxPrizeCount; prizeNumber++) {
    const action = prizeActions[prizeNumber - 1];
    for (const paramPrefix of Object.keys(getPrizeValueGetters(prizeWidget))) {
      // The two sides of a coin keep their colors.
      if (!(isCoinFlip && paramPrefix === PRIZE_PARAMS.color)) changes[paramPrefix + prizeNumber] = null;
    }
    if (prizeNumber > count) continue;
    changes[PRIZE_PARAMS.name + prizeNumber] = action?.label ?? (isCoinFlip ? null : emptyPrizeName);
    changes[PRIZE_PARAMS.action + prizeNumber] = action?.id ?? null;
    if (!isCoinFlip) changes[PRIZE_PARAMS.weight + prizeNumber] = '1';
    if (prizeWidget.editableFields.includes('picture'))
      changes[PRIZE_PARAMS.picture + prizeNumber] = getActionPicture(action);
  }
  return changes;
}

import { RARITIES, SLOT_SYMBOLS } from '../../../../../shared/widgets/prizeColors.ts';
import type { PrizeWidgetInfo } from '../../../../../shared/widgets/prizeWidgets.ts';
import { Icon } from '../../../icons/Icon.tsx';
import { formatPercent, type TextKey, useTranslator } from '../../../i18n/index.ts';
import { Select } from '../../../ui/Select.tsx';
import { ActionSelect } from './ActionSelect.tsx';
import { AssetPicture } from './AssetPicture.tsx';
import { ColorField } from './ColorField.tsx';
import { CommitOnBlurField } from './CommitOnBlurField.tsx';
import { EntryRow } from './EntryRow.tsx';
import { NumberField } from './NumberField.tsx';
import { useEditedWidget } from './editedWidget.ts';
import {
  hasFixedPrizeCount,
  MAX_WEIGHT,
  type Prize,
  getActionPicture,
  getUrlChangesToRemovePrize,
  getCustomPrizeNameOrNull,
} from './prizes.ts';
import type { PRIZE_TEXTS } from './prizeTexts.ts';

interface PrizeRowProps {
  prizeWidget: PrizeWidgetInfo;
  prizes: readonly Prize[];
  /** The first prize has the number 1. */
  prizeNumber: number;
  texts: typeof PRIZE_TEXTS.wheel;
}

export function PrizeRow({ prizeWidget, prizes, prizeNumber, texts }: PrizeRowProps) {
  const t = useTranslator();
  const { params, translateOverlayText, changeParams } = useEditedWidget();
  const prize = prizes[prizeNumber - 1];
  if (!prize) return null;
  const { minPrizeCount, editableFields } = prizeWidget;
  const isCoinFlip = hasFixedPrizeCount(prizeWidget);
  const isAtMinPrizeCount = prizes.length <= minPrizeCount;
  const hasGame = params.getText('wg') !== '';
  const showsSymbol = editableFields.includes('symbol') && prize.picture === '';
  return (
    <EntryRow
      removeButton={
        isCoinFlip
          ? undefined
          : {
              label: t(isAtMinPrizeCount ? texts.tooFew : texts.remove, { min: minPrizeCount }),
              disabled: isAtMinPrizeCount,
              onClick: () => changeParams(getUrlChangesToRemovePrize(prizeWidget, prizes, prizeNumber)),
            }
      }
      secondLine={
        (hasGame || showsSymbol) && (
          <div className="flex flex-wrap items-center gap-2">
            {showsSymbol && <SymbolSelect prizes={prizes} prizeNumber={prizeNumber} value={prize.symbol} />}
            {hasGame && (
              <span className="flex min-w-40 flex-1 items-center gap-1.5">
                <Icon name="bolt" className="size-4 shrink-0 text-gray-400" />
                <ActionSelect
                  size="sm"
                  value={prize.actionId}
                  onChange={(action) =>
                    changeParams({
                      [`a${prizeNumber}`]: action?.id ?? null,
                      ...(editableFields.includes('picture') && {
                        [`i${prizeNumber}`]: getActionPicture(action),
                      }),
                    })
                  }
                  label={`${prize.name}: ${t('studio.wheel.noAction')}`}
                  noneLabel={t('studio.wheel.noAction')}
                  className="min-w-0 flex-1"
                />
              </span>
            )}
          </div>
        )
      }
    >
      <PrizeSwatch prizeWidget={prizeWidget} prize={prize} prizeNumber={prizeNumber} />
      <div className="min-w-0 flex-1">
        {isCoinFlip && (
          <p className="pb-1 text-[11px] text-gray-400">
            {t(prizeNumber === 1 ? 'studio.wheel.coinHeads' : 'studio.wheel.coinTails')}
          </p>
        )}
        <CommitOnBlurField
          value={prize.name}
          placeholder={translateOverlayText('prize.n', { n: prizeNumber })}
          onCommit={(typed) =>
            changeParams({
              [`t${prizeNumber}`]: getCustomPrizeNameOrNull(
                prizeWidget,
                prizeNumber,
                typed,
                translateOverlayText,
              ),
            })
          }
          aria-label={translateOverlayText('prize.n', { n: prizeNumber })}
        />
      </div>
      <NumberField
        max={MAX_WEIGHT}
        hasFractions
        value={prize.typedWeight}
        title={t('studio.wheel.weightTip')}
        aria-label={t('studio.wheel.weightTip')}
        onCommit={(typed) => changeParams({ [`w${prizeNumber}`]: typed })}
        className="w-16! shrink-0 text-center"
      />
      <span className="w-9 shrink-0 text-right text-[11px] font-semibold text-gray-300 tabular-nums">
        {formatPercent(prize.chancePercent, t.locale)}
      </span>
    </EntryRow>
  );
}

/** Shows how viewers recognize the prize: its color, the color of its rarity, or its picture. */
function PrizeSwatch({
  prizeWidget,
  prize,
  prizeNumber,
}: Pick<PrizeRowProps, 'prizeWidget' | 'prizeNumber'> & { prize: Prize }) {
  const t = useTranslator();
  const { translateOverlayText, changeParams } = useEditedWidget();
  if (prizeWidget.editableFields.includes('color')) {
    return (
      <ColorField
        value={prize.color}
        onChange={(color) => changeParams({ [`c${prizeNumber}`]: color })}
        label={t('studio.wheel.segColor')}
      />
    );
  }
  if (prizeWidget.showsRarity) {
    const { name, color } = RARITIES[prize.rarityLevel] ?? RARITIES[0];
    return (
      <span
        title={`${translateOverlayText(name)} — ${t('studio.wheel.rarityTip')}`}
        className="size-6 shrink-0 rounded-md"
        style={{ background: color }}
      />
    );
  }
  return (
    <AssetPicture path={prize.picture || getSymbolPicture(prize.symbol)} icon="sparkles" className="size-7" />
  );
}

const getSymbolPicture = (symbol: string) => `art/slots/${symbol}.png`;

interface SymbolSelectProps {
  prizes: readonly Prize[];
  prizeNumber: number;
  value: string;
}

/** Lets the streamer choose a prize's symbol on the slot machine. Only for prizes without a picture. */
function SymbolSelect({ prizes, prizeNumber, value }: SymbolSelectProps) {
  const t = useTranslator();
  const { changeParams } = useEditedWidget();
  const findPrizeWithSymbol = (symbol: string) =>
    prizes.findIndex(
      (prize, index) => index !== prizeNumber - 1 && prize.picture === '' && prize.symbol === symbol,
    );
  return (
    <Select
      size="sm"
      label={t('studio.wheel.slotsSymbol')}
      value={value}
      onChange={(symbol) => symbol !== value && changeParams({ [`y${prizeNumber}`]: symbol })}
      options={SLOT_SYMBOLS.map((symbol) => {
        const otherPrizeIndex = findPrizeWithSymbol(symbol);
        return {
          value: symbol as string,
          label: t(`studio.wheel.symbols.${symbol}` as TextKey),
          icon: <AssetPicture path={getSymbolPicture(symbol)} icon="sparkles" className="size-4" />,
          ...(otherPrizeIndex >= 0 && {
            hint: t('studio.wheel.slotsSymbolTaken', { n: otherPrizeIndex + 1 }),
          }),
        };
      })}
      className="min-w-36 flex-1"
    />
  );
}

import { prizeWidgets, type PrizeWidgetInfo } from '../../../../../shared/widgets/prizeWidgets.ts';
import { useTranslator } from '../../../i18n/index.ts';
import { Button } from '../../../ui/Button.tsx';
import { ROSE_GIFT_ID, sendTestGift } from '../scene/testGift.ts';
import { studioGameLabel } from '../studioGames.ts';
import { EntryList } from './EntryList.tsx';
import { AddEntryButton } from './EntryRow.tsx';
import { FillListWithActionsButton } from './FillListWithActionsButton.tsx';
import { GameField } from './GameField.tsx';
import { GiftPickerButton } from './GiftPickerButton.tsx';
import { GiftLabel } from './GiftLabel.tsx';
import { LabeledControl } from './LabeledControl.tsx';
import { NumberField } from './NumberField.tsx';
import { useEditedWidget } from './editedWidget.ts';
import { PrizeRow } from './PrizeRow.tsx';
import {
  getUrlChangesToAddPrize,
  createPrizeParams,
  getPrizeContent,
  hasFixedPrizeCount,
  readPrizes,
} from './prizes.ts';
import { PRIZE_TEXTS } from './prizeTexts.ts';

/**
 * Edits the prizes of a widget such as the wheel: their names, their chances, and the actions that they fire
 * in the game.
 */
export function PrizeEditor() {
  const { widget } = useEditedWidget();
  const prizeWidget = prizeWidgets.get(widget.kind);
  return prizeWidget ? <PrizeListEditor prizeWidget={prizeWidget} /> : null;
}

function PrizeListEditor({ prizeWidget }: { prizeWidget: PrizeWidgetInfo }) {
  const t = useTranslator();
  const { widget, params, translateOverlayText, actions, changeParams } = useEditedWidget();
  const texts = PRIZE_TEXTS[widget.kind] ?? PRIZE_TEXTS.wheel;
  const prizes = readPrizes(prizeWidget, params, translateOverlayText);
  const giftId = params.getInteger('gift', 0);
  const gameId = params.getText('wg');
  return (
    <>
      <Button
        icon="play"
        type="button"
        title={t('studio.wheel.testTip')}
        onClick={() =>
          giftId > 0
            ? sendTestGift(giftId, 1)
            : sendTestGift(ROSE_GIFT_ID, Math.max(1, params.getInteger('min', 0)))
        }
        className="self-start"
      >
        {t(texts.test)}
      </Button>
      <LabeledControl label={t(texts.spunBy)}>
        <div className="flex flex-wrap items-center gap-2">
          <GiftPickerButton
            title={t(texts.pickGift)}
            selectedGiftId={giftId}
            onPick={({ id }) => changeParams({ gift: String(id) })}
            className="flex-1"
          >
            <GiftLabel giftId={giftId} noneLabel={t('studio.wheel.anyGift')} />
          </GiftPickerButton>
          {giftId > 0 && (
            <Button variant="ghost" type="button" onClick={() => changeParams({ gift: '0' })}>
              {t('studio.wheel.anyGift')}
            </Button>
          )}
        </div>
      </LabeledControl>
      {giftId === 0 && (
        <LabeledControl label={t('studio.wheel.minDiamonds')}>
          <NumberField
            value={params.getText('min', '0')}
            placeholder="0"
            onCommit={(min) => changeParams({ min })}
            aria-label={t('studio.wheel.minDiamonds')}
          />
        </LabeledControl>
      )}
      <GameField
        param="wg"
        label={t('studio.wheel.prizesIn')}
        noneLabel={t('studio.wheel.noGame')}
        getHint={(name) => (name ? t(texts.gameHint, { game: name }) : t(texts.noGameHint))}
      />
      {gameId !== '' && actions.length > 0 && (
        <FillListWithActionsButton
          icon="refresh"
          title={t(texts.fillTip, { game: studioGameLabel(gameId) })}
          newListParams={createPrizeParams(prizeWidget, actions, translateOverlayText('prize.nothing'))}
          onFill={changeParams}
          className="self-start"
        >
          {t(texts.fill)}
        </FillListWithActionsButton>
      )}
      <LabeledControl label={t(texts.segments)} note={t(texts.weightHint)}>
        <EntryList
          contents={prizes.map((prize) => getPrizeContent(prizeWidget, prize))}
          renderEntry={(prizeNumber) => (
            <PrizeRow prizeWidget={prizeWidget} prizes={prizes} prizeNumber={prizeNumber} texts={texts} />
          )}
        />
        {!hasFixedPrizeCount(prizeWidget) && (
          <AddEntryButton
            label={t(texts.add)}
            count={prizes.length}
            max={prizeWidget.maxPrizeCount}
            onAdd={() => changeParams(getUrlChangesToAddPrize(prizeWidget, prizes))}
          />
        )}
      </LabeledControl>
    </>
  );
}

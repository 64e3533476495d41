import { useEffect, useEffectEvent } from 'react';
import {
  CARD_PARAM_PREFIXES,
  getSingleCardParams,
  MAX_BOARD_CARDS,
} from '../../../../../shared/widgets/boardCards.ts';
import { actionBoard } from '../../../../../shared/widgets/actionBoard.ts';
import { useTranslator } from '../../../i18n/index.ts';
import { SegmentedControl } from '../../../ui/SegmentedControl.tsx';
import { createActionBoardUrlParams } from '../scene/newElement.ts';
import { studioGameLabel } from '../studioGames.ts';
import { useGameIdOfOpenScene } from '../studioNavigation.ts';
import { ActionBoardCardEditor } from './ActionBoardCardEditor.tsx';
import { readCards } from './boardCards.ts';
import { BOARD_TEAMS, getTeamName } from './boardTeams.ts';
import { setBoardLayout } from './changeSetting.ts';
import { ColorField } from './ColorField.tsx';
import { CommitOnBlurField } from './CommitOnBlurField.tsx';
import { EntryList } from './EntryList.tsx';
import { AddEntryButton } from './EntryRow.tsx';
import { FillListWithActionsButton } from './FillListWithActionsButton.tsx';
import { GameField } from './GameField.tsx';
import { LabeledControl } from './LabeledControl.tsx';
import { NumberField } from './NumberField.tsx';
import { useEditedWidget } from './editedWidget.ts';
import { AddActionButtons } from './AddActionButtons.tsx';

const { n: CARD_COUNT, cols } = actionBoard.settings;

/**
 * Returns the settings that fill the board with the game's actions. If the board has never been filled, this
 * happens by itself as soon as the actions have loaded.
 */
function useDefaultCardParams() {
  const { element, params, translateOverlayText, actions, changeParams } = useEditedWidget();
  // Ignore `c`, the team of a card. When a board is split into two halves, its sample cards get a team, too.
  const contentParams = CARD_PARAM_PREFIXES.filter((name) => name !== 'c');
  const wasNeverFilled = !Array.from({ length: MAX_BOARD_CARDS }, (_, index) => index + 1).some(
    (cardNumber) => contentParams.some((name) => params.get(name + cardNumber) !== null),
  );
  const hasActions = actions.length > 0;
  const defaultCardParams = createActionBoardUrlParams(element.url, { actions, translateOverlayText });
  const fill = useEffectEvent(() => changeParams(defaultCardParams));
  useEffect(() => {
    if (wasNeverFilled && hasActions) fill();
  }, [wasNeverFilled, hasActions]);
  return defaultCardParams;
}

/** Edits the cards of an action board. They tell viewers what each gift does. */
export function ActionBoardEditor() {
  const t = useTranslator();
  const editedWidget = useEditedWidget();
  const { element, params, translateOverlayText, actions, changeParams } = editedWidget;
  const defaultCardParams = useDefaultCardParams();
  const scopeGame = useGameIdOfOpenScene();
  const count = params.getInteger('n', CARD_COUNT.def, CARD_COUNT.min, CARD_COUNT.max);
  const layout = params.getText('layout', 'column');
  const addCard = (action?: (typeof actions)[number]) => {
    const cardNumber = count + 1;
    const captionParam = action ? {} : { [`t${cardNumber}`]: translateOverlayText('gift_list.action') };
    changeParams({ n: String(cardNumber), ...getSingleCardParams(cardNumber, action), ...captionParam });
  };
  return (
    <>
      <GameField
        param="bg"
        defaultGameId={scopeGame}
        label={t('studio.board.actionsFrom')}
        noneLabel={t('studio.board.noGame')}
        getHint={(gameName) =>
          gameName ? t('studio.board.gameHint', { game: gameName }) : t('studio.board.noGameHint')
        }
      />
      {actions.length > 0 && (
        <div className="flex flex-wrap gap-2">
          <FillListWithActionsButton
            variant="primary"
            icon="refresh"
            title={t('studio.board.fillTip', { game: studioGameLabel(params.getText('bg', scopeGame)) })}
            newListParams={defaultCardParams}
            onFill={(newParams) => changeParams({ ...newParams, layout })}
          >
            {t('studio.board.fill')}
          </FillListWithActionsButton>
          <FillListWithActionsButton
            icon="users"
            title={t('studio.board.goodBadTip')}
            newListParams={defaultCardParams}
            onFill={(newParams) => setBoardLayout(element.id, { layout: 'teams', otherSettings: newParams })}
          >
            {t('studio.board.goodBad')}
          </FillListWithActionsButton>
        </div>
      )}
      <LabeledControl label={t('studio.board.cards')}>
        <EntryList
          contents={readCards(editedWidget, count)}
          renderEntry={(cardNumber) => (
            <ActionBoardCardEditor cardNumber={cardNumber} count={count} hasTeams={layout === 'teams'} />
          )}
        />
      </LabeledControl>
      <AddActionButtons
        showsSticker
        onAdd={addCard}
        getDisabledReason={() =>
          count < CARD_COUNT.max ? null : t('studio.board.full', { max: CARD_COUNT.max })
        }
        getTooltip={({ label }) => t('studio.quickAdd.add', { label })}
      />
      <AddEntryButton
        label={t('studio.board.emptyCard')}
        count={count}
        max={CARD_COUNT.max}
        onAdd={() => addCard()}
      />
      {layout === 'teams' && <TeamFields />}
      {layout === 'grid' && (
        <LabeledControl label={t('studio.board.gridCols')}>
          <NumberField
            min={cols.min}
            max={cols.max}
            value={params.getText('cols', String(cols.def))}
            placeholder={String(cols.def)}
            onCommit={(typed) => changeParams({ cols: typed })}
            aria-label={t('studio.board.gridCols')}
          />
        </LabeledControl>
      )}
    </>
  );
}

function TeamFields() {
  const t = useTranslator();
  const editedWidget = useEditedWidget();
  const { params, translateOverlayText, changeParams } = editedWidget;
  return (
    <>
      <LabeledControl label={t('studio.board.teams')}>
        {BOARD_TEAMS.map(({ nameParam, colorParam, defaultColor, defaultNameKey }) => (
          <div key={nameParam} className="flex items-center gap-2">
            <ColorField
              value={params.getText(colorParam, defaultColor)}
              onChange={(value) => changeParams({ [colorParam]: value })}
              label={translateOverlayText(defaultNameKey)}
            />
            <CommitOnBlurField
              value={getTeamName(editedWidget, { nameParam, defaultNameKey })}
              placeholder={translateOverlayText(defaultNameKey)}
              onCommit={(typed) =>
                changeParams({ [nameParam]: translateOverlayText.getTextToStore(defaultNameKey, typed) })
              }
              aria-label={translateOverlayText(defaultNameKey)}
            />
          </div>
        ))}
      </LabeledControl>
      <LabeledControl label={t('studio.board.showHeaders')}>
        <SegmentedControl
          value={params.getText('heads', 'on') === 'off' ? 'off' : 'on'}
          onChange={(heads) => changeParams({ heads })}
          options={[
            { value: 'on', label: t('studio.common.on') },
            { value: 'off', label: t('studio.common.off') },
          ]}
          title={t('studio.board.showHeaders')}
          className="self-start"
        />
      </LabeledControl>
    </>
  );
}

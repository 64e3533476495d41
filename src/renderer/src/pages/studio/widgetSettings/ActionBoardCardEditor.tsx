import { SAMPLE_CARDS } from '../../../../../shared/widgets/actionBoard.ts';
import { giftCardParams } from '../../../../../shared/widgets/boardCards.ts';
import { useTranslator } from '../../../i18n/index.ts';
import { AssetPicture } from './AssetPicture.tsx';
import { getCardSetting, getUrlChangesToRemoveCard } from './boardCards.ts';
import { BOARD_TEAMS, getTeamName } from './boardTeams.ts';
import { CommitOnBlurField } from './CommitOnBlurField.tsx';
import { EntryRow } from './EntryRow.tsx';
import { GiftPickerButton } from './GiftPickerButton.tsx';
import { useEditedWidget } from './editedWidget.ts';
import { StickerPickerButton } from './StickerPickerButton.tsx';

interface ActionBoardCardEditorProps {
  /** The first card has the number 1. */
  cardNumber: number;
  count: number;
  hasTeams: boolean;
}

/** Edits one card of an action board. The names of the card's settings end with its number, such as `t1`. */
export function ActionBoardCardEditor({ cardNumber, count, hasTeams }: ActionBoardCardEditorProps) {
  const t = useTranslator();
  const editedWidget = useEditedWidget();
  const { params, translateOverlayText, changeParams } = editedWidget;
  const isOnlyCard = count === 1;
  const stickerParam = `s${cardNumber}`;
  const captionParam = `t${cardNumber}`;
  const actionParam = `a${cardNumber}`;
  const giftPictureParam = `g${cardNumber}`;
  const giftIdParam = `gi${cardNumber}`;
  const giftNameParam = `gn${cardNumber}`;
  return (
    <EntryRow
      removeButton={{
        label: t(isOnlyCard ? 'studio.board.minCards' : 'studio.board.removeCard'),
        disabled: isOnlyCard,
        onClick: () => changeParams(getUrlChangesToRemoveCard(editedWidget, cardNumber, count)),
      }}
    >
      <StickerPickerButton param={stickerParam} defaultSticker={SAMPLE_CARDS[cardNumber - 1]?.sticker} />
      <GiftPickerButton
        title={[params.getText(giftNameParam), t('studio.board.changeGift')].filter(Boolean).join(' – ')}
        selectedGiftId={params.getInteger(giftIdParam, 0)}
        onPick={(gift) =>
          changeParams({
            [giftPictureParam]: gift.imageUrl,
            // Separate the card from its action. Otherwise this gift would be replaced when the streamer
            // gives the action another gift.
            [actionParam]: null,
            ...giftCardParams(cardNumber, { giftId: gift.id, giftName: gift.name, coins: gift.coins }),
          })
        }
        className="shrink-0 px-1.5!"
      >
        <AssetPicture path={params.getText(giftPictureParam)} icon="gift" className="size-6" />
      </GiftPickerButton>
      <div className="flex min-w-0 flex-1 flex-col gap-1">
        <CommitOnBlurField
          value={translateOverlayText.translateNameIfDefault(
            getCardSetting(editedWidget, 't', cardNumber) ?? '',
          )}
          placeholder={t('studio.board.captionPlaceholder')}
          onCommit={(typedCaption) => changeParams({ [captionParam]: typedCaption })}
          aria-label={`${t('studio.board.captionPlaceholder')} ${cardNumber}`}
        />
        {hasTeams && <TeamSwitch cardNumber={cardNumber} />}
      </div>
    </EntryRow>
  );
}

function TeamSwitch({ cardNumber }: { cardNumber: number }) {
  const t = useTranslator();
  const teamParam = `c${cardNumber}`;
  const editedWidget = useEditedWidget();
  const { params, changeParams } = editedWidget;
  const isSecondTeam = params.getText(teamParam) === '1';
  const team = BOARD_TEAMS[isSecondTeam ? 1 : 0];
  return (
    <button
      type="button"
      title={t('studio.board.switchTeam')}
      onClick={() => changeParams({ [teamParam]: isSecondTeam ? '0' : '1' })}
      className="press-97 focus-ring inline-flex max-w-full items-center gap-1.5 self-start rounded-md px-2 py-0.5 text-[11px] font-semibold text-gray-300 hover:bg-white/5 hover:text-white"
    >
      <span
        className="size-2.5 shrink-0 rounded-full"
        style={{ background: params.getText(team.colorParam, team.defaultColor) }}
      />
      <span className="min-w-0 wrap-anywhere">{getTeamName(editedWidget, team)}</span>
    </button>
  );
}

import { SAMPLE_CARDS } from '../../../../../shared/widgets/actionBoard.ts';
import { giftCardParams } from '../../../../../shared/widgets/boardCards.ts';
import { useTranslator } from '../../../i18n/index.ts';
import { AssetPicture } from './AssetPicture.tsx';
import { getCardValue, removeCard } from './boardCards.ts';
import { BOARD_TEAMS } from './boardTeams.ts';
import { CommitField } from './CommitField.tsx';
import { EntryRow } from './EntryRow.tsx';
import { GiftPickerButton } from './GiftPickerButton.tsx';
import { useEditedWidget } from './editedWidget.ts';
import { StickerPickerButton } from './StickerPickerButton.tsx';

interface BoardCardProps {
  /** The first card has the number 1. */
  cardNumber: number;
  count: number;
  hasTeams: boolean;
}

/**
 * Edits one card of an action board. The names of a card's settings end with its number. For the first card:
 * - `s1`: the sticker, a picture that the game has for the action
 * - `t1`: the caption
 * - `c1`: the team, "0" or "1"
 * - `a1`: the action with which the card was filled
 * - `g1`, `gi1`, `gn1`, `gc1`: the gift's picture, id, name and price in coins
 */
export function BoardCard({ cardNumber, count, hasTeams }: BoardCardProps) {
  const t = useTranslator();
  const editedWidget = useEditedWidget();
  const { params, overlayT, changeParams } = editedWidget;
  const isLast = count === 1;
  return (
    <EntryRow
      removeButton={{
        label: t(isLast ? 'studio.board.minCards' : 'studio.board.removeCard'),
        disabled: isLast,
        onClick: () => changeParams(removeCard(editedWidget, cardNumber, count)),
      }}
    >
      <StickerPickerButton param={`s${cardNumber}`} defaultSticker={SAMPLE_CARDS[cardNumber - 1]?.sticker} />
      <GiftPickerButton
        title={[params.getText(`gn${cardNumber}`), t('studio.board.changeGift')].filter(Boolean).join(' – ')}
        selectedGiftId={params.getInteger(`gi${cardNumber}`, 0)}
        onPick={(gift) =>
          changeParams({
            [`g${cardNumber}`]: gift.imageUrl,
            // Separate the card from its action. Otherwise this gift would be replaced when the streamer
            // gives the action another gift.
            [`a${cardNumber}`]: null,
            ...giftCardParams(cardNumber, { giftId: gift.id, giftName: gift.name, coins: gift.coins }),
          })
        }
        className="shrink-0 px-1.5!"
      >
        <AssetPicture path={params.getText(`g${cardNumber}`)} icon="gift" className="size-6" />
      </GiftPickerButton>
      <div className="flex min-w-0 flex-1 flex-col gap-1">
        <CommitField
          value={overlayT.stock(getCardValue(editedWidget, 't', cardNumber) ?? '')}
          placeholder={t('studio.board.captionPlaceholder')}
          onCommit={(typedCaption) => changeParams({ [`t${cardNumber}`]: typedCaption })}
          aria-label={`${t('studio.board.captionPlaceholder')} ${cardNumber}`}
        />
        {hasTeams && <TeamSwitch cardNumber={cardNumber} />}
      </div>
    </EntryRow>
  );
}

function TeamSwitch({ cardNumber }: { cardNumber: number }) {
  const t = useTranslator();
  const { params, overlayT, changeParams } = useEditedWidget();
  const isSecondTeam = params.getText(`c${cardNumber}`) === '1';
  const { nameParam, colorParam, defaultColor, defaultNameKey } = BOARD_TEAMS[isSecondTeam ? 1 : 0];
  return (
    <button
      type="button"
      title={t('studio.board.switchTeam')}
      onClick={() => changeParams({ [`c${cardNumber}`]: isSecondTeam ? '0' : '1' })}
      className="press-97 focus-ring inline-flex max-w-full items-center gap-1.5 self-start rounded-md px-2 py-0.5 text-[11px] font-semibold text-gray-300 hover:bg-white/5 hover:text-white"
    >
      <span
        className="size-2.5 shrink-0 rounded-full"
        style={{ background: params.getText(colorParam, defaultColor) }}
      />
      <span className="min-w-0 wrap-anywhere">
        {overlayT.toFieldText(
          defaultNameKey,
          params.getText(nameParam, overlayT(defaultNameKey)),
          overlayT(defaultNameKey),
        )}
      </span>
    </button>
  );
}

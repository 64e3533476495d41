import { SAMPLE_CARDS } from '../../../shared/widgets/actionBoard.ts';
import { int, params, stock as translateDefaultName, str, t } from '../../kit/kit.ts';

/** "" for no picture. */
type PictureUrl = string;

/** A card of the action board: which gift fires which action. */
export interface ActionCard {
  /** The action's picture. */
  sticker: PictureUrl;
  /** The gift's picture. */
  gift: PictureUrl;
  /** The caption. */
  text: string;
  /** In the layout `teams`, 0 is the left team and 1 the right one. */
  team: 0 | 1;
  /** When a viewer sends this gift, the card jumps. 0 for none. */
  giftId: number;
  giftName: string;
  coins: number;
}

const readCard = (cardNumber: number): ActionCard => {
  const sample = SAMPLE_CARDS[cardNumber - 1];
  const typedText = params.get(`t${cardNumber}`);
  return {
    sticker: str(`s${cardNumber}`, sample?.sticker),
    gift: str(`g${cardNumber}`),
    // Null means that the streamer hasn't typed a caption yet: show the sample. A caption that the streamer
    // has emptied stays empty, and the sample's gift isn't shown either.
    text: typedText === null ? (sample ? t(sample.text) : '') : translateDefaultName(typedText),
    team: str(`c${cardNumber}`) === '1' ? 1 : 0,
    giftId: int(`gi${cardNumber}`, 0),
    giftName: params.get(`gn${cardNumber}`) ?? (typedText === null ? (sample?.gift ?? '') : ''),
    coins: int(`gc${cardNumber}`, 0),
  };
};

export const readCards = (count: number): ActionCard[] =>
  Array.from({ length: count }, (_, i) => readCard(i + 1));

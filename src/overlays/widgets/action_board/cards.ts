import { BOARD_SAMPLES } from '../../../shared/widgets/actionBoard.ts';
import { int, params, stock, str, t } from '../../kit/kit.ts';

export interface ActionCard {
  /** Of the action */
  sticker: string;
  /** The bound gift's picture; "" without one */
  gift: string;
  text: string;
  /** 0 stands left, 1 right */
  team: 0 | 1;
  /** Whose arrival pops the card; 0 for none */
  giftId: number;
  giftName: string;
  coins: number;
}

const readCard = (n: number): ActionCard => {
  const sample = BOARD_SAMPLES[n - 1];
  const typed = params.get(`t${n}`);
  return {
    sticker: str(`s${n}`, sample?.sticker),
    gift: str(`g${n}`),
    // An emptied caption stays empty, and then the sample's gift makes no sense either.
    text: typed === null ? (sample ? t(sample.text) : '') : stock(typed),
    team: str(`c${n}`) === '1' ? 1 : 0,
    giftId: int(`gi${n}`, 0),
    giftName: params.get(`gn${n}`) ?? (typed === null ? (sample?.gift ?? '') : ''),
    coins: int(`gc${n}`, 0),
  };
};

export const readCards = (count: number): ActionCard[] =>
  Array.from({ length: count }, (_, i) => readCard(i + 1));

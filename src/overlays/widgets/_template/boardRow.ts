import { compact, counter, faceTag, nameTag, punch } from '../../kit/kit.ts';

export interface BoardRow {
  element: HTMLElement;
  score(coins: number): void;
}

/** One viewer's row, for as long as they are on the board: its number climbs instead of being written anew. */
export const boardRow = (who: string, picture: string): BoardRow => {
  const element = document.createElement('div');
  element.className = 'row wk-row wk-in';
  const coins = document.createElement('span');
  coins.className = 'wk-num ink-text thin';
  element.append(faceTag(picture, who), nameTag(who), coins);
  const climb = counter(coins, { format: compact });

  return {
    element,
    score(value) {
      climb(value);
      punch(coins, 1.2);
    },
  };
};

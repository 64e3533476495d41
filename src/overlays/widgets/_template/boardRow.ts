/*
 * Builds the picture, name and score of one viewer as a row, and keeps the row's counter in a
 * closure, so each new score counts on from the same element.
 */
import {
  compact,
  counter,
  createProfilePictureElement,
  createViewerNameElement,
  punch,
} from '../../kit/kit.ts';

export interface BoardRow {
  element: HTMLElement;
  showScore(coins: number, skipsAnimation?: boolean): void;
}

/** Creates a viewer's row. Its number counts up to each new score. */
export const createBoardRow = (username: string, pictureUrl = ''): BoardRow => {
  const element = document.createElement('div');
  element.className = 'row wk-row wk-in';
  const score = document.createElement('span');
  score.className = 'wk-num ink-text thin';
  element.append(createProfilePictureElement(pictureUrl, username), createViewerNameElement(username), score);
  const countUpTo = counter(score, { format: compact });

  return {
    element,
    showScore(coins, skipsAnimation) {
      countUpTo(coins, skipsAnimation);
      // The punch marks a score that has just grown. A row that is merely redrawn passes
      // `skipsAnimation` and stays still.
      if (!skipsAnimation) punch(score, 1.2);
    },
  };
};

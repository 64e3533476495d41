import {
  find,
  fitText,
  runNowAndOnResize,
  showWaitingViewers,
  shrinkToFit,
  createThrottledSums,
  t,
  createElement,
  tn,
} from '../../kit/kit.ts';
import type { Race } from './race.ts';

/**
 * The shortest time between two updates of the queue, in ms. In a rush of gifts, it changes with every gift,
 * and each update needs a reflow.
 */
const QUEUE_UPDATE_MS = 250;
/** The smallest readable font size of the title on a phone, in px. */
const MIN_TITLE_SIZE = 22;

/**
 * The line above the track: the title, what the race is waiting for, and the viewers who wait for the next
 * race.
 */
export const createRaceHeader = (race: Race, titleText: string, getSecondsToStart: () => number) => {
  const title = find('.title');
  const status = find('.status .wk-line');
  const queue = find('.queue');
  let shownQueueKey = '';

  const getStatusText = (): string => {
    const racerCount = race.racers().filter((racer) => racer !== undefined).length;
    const freeLaneCount = race.racers().length - racerCount;
    switch (race.phase()) {
      case 'count':
        return t('gift_race.ready');
      case 'race':
        return freeLaneCount > 0 ? tn('gift_race.lanesFree', freeLaneCount) : t('gift_race.firstFlag');
      case 'done':
        return t('gift_race.done', { n: race.raceNumber() });
      case 'lobby':
        if (racerCount === 0) return t('gift_race.join');
        if (racerCount === 1) return t('gift_race.oneMore');
        return t('gift_race.startingIn', { n: Math.max(1, getSecondsToStart()) });
    }
  };

  const fitTitle = (): number => shrinkToFit(title, { start: 36, floor: 14 });
  let isStatusCutOff = false;
  const fitStatus = (): void => void (isStatusCutOff = !fitText(status, 0.75));
  /**
   * Makes the texts smaller until the status fits: first the status itself, then the title, and finally the
   * queue.
   */
  const shrinkTexts = (): void => {
    // Reset the title first. It may have more space now, because the queue may have become shorter.
    title.style.maxWidth = '';
    fitTitle();
    queue.style.fontSize = '';
    fitStatus();
    for (let step = 0; step < 16 && isStatusCutOff; step++) {
      const width = title.clientWidth - 10;
      if (width < 150) break;
      title.style.maxWidth = `${width}px`;
      fitTitle();
      fitStatus();
    }
    for (let px = 13; px > 10 && isStatusCutOff; px--) {
      queue.style.fontSize = `${px}px`;
      fitStatus();
    }
  };
  /**
   * Fits all texts into the line. If the language needs too much space, the queue only shows faces and a
   * number.
   */
  const fitTexts = (): void => {
    queue.classList.remove('short');
    shrinkTexts();
    if (!isStatusCutOff && Number.parseFloat(title.style.fontSize) >= MIN_TITLE_SIZE) return;
    queue.classList.add('short');
    shrinkTexts();
  };

  const drawQueue = (): void => {
    const waitingViewers = race.waiting();
    const faces = waitingViewers.slice(0, 3);
    const queueKey = JSON.stringify([waitingViewers.length, ...faces.map(({ who }) => who)]);
    if (queueKey === shownQueueKey) return;
    shownQueueKey = queueKey;
    queue.hidden = waitingViewers.length === 0;
    showWaitingViewers(find('.wk-waiting'), faces);
    find('.queue .words').replaceChildren(
      createElement('b', '', `+${waitingViewers.length}`),
      createElement('span', 'why', ` ${t('gift_race.waiting')}`),
    );
    fitTexts();
  };
  const queueUpdates = createThrottledSums<'queue'>(QUEUE_UPDATE_MS, drawQueue);

  const [firstWord = '', ...otherWords] = titleText.trim().split(/(?=\s)/);
  title.replaceChildren(
    otherWords.length > 0 ? createElement('span', 'first', firstWord) : firstWord,
    otherWords.join(''),
  );

  return {
    /** Updates the status. Call this after every change of the race, and every second. */
    updateStatus(): void {
      const statusText = getStatusText();
      if (status.textContent === statusText) return;
      status.textContent = statusText;
      const isWaitingForMore = race.phase() === 'lobby' && race.racers().some((racer) => racer !== undefined);
      find('.status').classList.toggle('calls', isWaitingForMore);
      fitTexts();
    },
    showQueue: (): void => queueUpdates.add('queue', 1),
    /** Fits the texts now and after every resize. Call this when the page is complete. */
    keepFitting: (): void =>
      runNowAndOnResize(() => {
        fitTexts();
      }),
  };
};

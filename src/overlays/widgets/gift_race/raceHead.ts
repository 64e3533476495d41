import { find, fitText, onLayout, showWaitingViewers, shrinkToFit, createAmountBatches, t, createElement, tn } from '../../kit/kit.ts';
import type { ViewersRace } from './race.ts';

/** In a rush the queue is another one with every gift, and each costs a layout, ms */
const QUEUE_GAP_MS = 250;
/** A title smaller than this is lost on a phone, px */
const LEAST_TITLE = 22;

/** Above the track: the title, what the race waits for, and who waits for the next one. */
export const raceHead = (race: ViewersRace, words: string, secondsToStart: () => number) => {
  const title = find('.title');
  const status = find('.status .wk-line');
  const queue = find('.queue');
  let shown = '';

  const statusWords = (): string => {
    const racers = race.racers().filter((racer) => racer !== undefined).length;
    const free = race.racers().length - racers;
    switch (race.phase()) {
      case 'count':
        return t('gift_race.ready');
      case 'race':
        return free > 0 ? tn('gift_race.lanesFree', free) : t('gift_race.firstFlag');
      case 'done':
        return t('gift_race.done', { n: race.number() });
      case 'lobby':
        if (racers === 0) return t('gift_race.join');
        if (racers === 1) return t('gift_race.oneMore');
        return t('gift_race.startingIn', { n: Math.max(1, secondsToStart()) });
    }
  };

  const fitTitle = (): number => shrinkToFit(title, { start: 36, floor: 14 });
  let isCut = false;
  const fitStatus = (): void => void (isCut = !fitText(status, 0.75));
  /** The status shrinks first; then the title gives way, and at last who waits. */
  const squeeze = (): void => {
    // Who waited has gone: the title takes its room back.
    title.style.maxWidth = '';
    fitTitle();
    queue.style.fontSize = '';
    fitStatus();
    for (let step = 0; step < 16 && isCut; step++) {
      const width = title.clientWidth - 10;
      if (width < 150) break;
      title.style.maxWidth = `${width}px`;
      fitTitle();
      fitStatus();
    }
    for (let px = 13; px > 10 && isCut; px--) {
      queue.style.fontSize = `${px}px`;
      fitStatus();
    }
  };
  /** Where a language needs more room than that, the faces and the number say who waits. */
  const fit = (): void => {
    queue.classList.remove('short');
    squeeze();
    if (!isCut && Number.parseFloat(title.style.fontSize) >= LEAST_TITLE) return;
    queue.classList.add('short');
    squeeze();
  };

  const drawQueue = (): void => {
    const waiting = race.waiting();
    const faces = waiting.slice(0, 3);
    const key = JSON.stringify([waiting.length, ...faces.map(({ who }) => who)]);
    if (key === shown) return;
    shown = key;
    queue.hidden = waiting.length === 0;
    showWaitingViewers(find('.wk-waiting'), faces);
    find('.queue .words').replaceChildren(
      createElement('b', '', `+${waiting.length}`),
      createElement('span', 'why', ` ${t('gift_race.waiting')}`),
    );
    fit();
  };
  const changes = createAmountBatches<'queue'>(QUEUE_GAP_MS, drawQueue);

  const [first = '', ...others] = words.trim().split(/(?=\s)/);
  title.replaceChildren(others.length > 0 ? createElement('span', 'first', first) : first, others.join(''));

  return {
    /** The race has come to something new, or a second has passed */
    tell(): void {
      const next = statusWords();
      if (status.textContent === next) return;
      status.textContent = next;
      const isCalling = race.phase() === 'lobby' && race.racers().some((racer) => racer !== undefined);
      find('.status').classList.toggle('calls', isCalling);
      fit();
    },
    showQueue: (): void => changes.add('queue', 1),
    /** Once everything is in place, and whenever the frame or a face changes */
    lay: (): void =>
      onLayout(() => {
        fit();
      }),
  };
};

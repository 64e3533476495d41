import {
  type DesignBox,
  type Outcome,
  type ParticleField,
  burstPresets,
  createFaceElement,
  find,
  createGoldStarBurst,
  handle,
  isDark,
  prefersReducedMotion,
  replay,
  sfx,
  createShowTimers,
  shrinkToFit,
  t,
} from '../../kit/kit.ts';
import type { Racer } from './race.ts';
import { animalOf } from './racerView.ts';

/** The finish itself is seen before the card covers it, ms */
const WAIT_MS = 520;

export interface Finish {
  lane: number;
  racer: Racer;
  isClose: boolean;
}

/** Who has won, over the track, until the next race. */
export const finishCard = (box: DesignBox, field: ParticleField, accent: string) => {
  const card = find('.finish');
  const wins = find('.wins');
  const next = find('.next .words');
  const stars = createGoldStarBurst(field);
  const steps = createShowTimers();
  wins.classList.toggle('dark', isDark(accent));

  const open = ({ lane, racer, isClose }: Finish): void => {
    card.hidden = false;
    card.classList.remove('leaves');
    find('.race').classList.add('decided');
    find('.photo').hidden = !isClose;
    find('.finish .who').replaceChildren(createFaceElement(racer.avatar, racer.who), animalOf(lane));
    wins.textContent = t('gift_race.wins', { who: handle(racer.who) });
    shrinkToFit(wins, { start: 52, floor: 16 });
    replay(card, 'on');
    replay(find('.finish .wk-sunburst'), 'on');
  };

  const celebrate = (): void => {
    sfx('prize_win', { vol: 0.95 });
    const { x, y } = box.toScreen(380, 200);
    field.burst(x, y, {
      ...burstPresets.confetti,
      count: 90,
      spread: 2.7,
      speed: [380, 860],
      gravity: 950,
      life: [1700, 2700],
      size: [8, 14],
    });
    stars(x, y, {
      count: 20,
      colors: ['#ffd84a', '#fff1a8', '#ffffff', accent],
      speed: [260, 620],
      size: [18, 34],
      gravity: 600,
      life: [900, 1500],
    });
  };

  return {
    show({ outcome, ...finish }: Finish & { outcome: Outcome }, opened: () => void) {
      steps.clear();
      steps.schedule(prefersReducedMotion() ? 0 : WAIT_MS, () => {
        opened();
        open(finish);
        outcome.attachChip(find('.wk-ingame'));
        celebrate();
      });
    },
    /** Viewers have seen it open */
    goOn: open,
    /** Seconds to the next race */
    wait(seconds: number) {
      next.textContent = t('gift_race.nextIn', { n: seconds });
    },
    hide() {
      steps.clear();
      card.classList.add('leaves');
      find('.race').classList.remove('decided');
      steps.schedule(320, () => {
        card.hidden = true;
      });
    },
  };
};

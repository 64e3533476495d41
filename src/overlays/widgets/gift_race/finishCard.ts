import {
  type ScaledBox,
  type ActionStatusDisplay,
  type ParticleField,
  burstPresets,
  createProfilePictureElement,
  find,
  createGoldStarBurst,
  handle,
  isDark,
  prefersReducedMotion,
  replay,
  sfx,
  createTimerGroup,
  shrinkToFit,
  t,
} from '../../kit/kit.ts';
import type { Racer } from './race.ts';
import { createAnimal } from './racerView.ts';

/** How long the finish line stays visible before the card covers it, in ms. */
const CARD_DELAY_MS = 520;

export interface RaceResult {
  lane: number;
  racer: Racer;
  /** Whether the second racer was close behind. The card then says PHOTO FINISH! */
  isPhotoFinish: boolean;
}

/** The card that shows the winner, over the track, until the next race. */
export const createFinishCard = (box: ScaledBox, particleField: ParticleField, accent: string) => {
  const card = find('.finish');
  const winsElement = find('.wins');
  const nextRaceElement = find('.next .words');
  const throwStars = createGoldStarBurst(particleField);
  const timers = createTimerGroup();
  winsElement.classList.toggle('dark', isDark(accent));

  const showCard = ({ lane, racer, isPhotoFinish }: RaceResult): void => {
    card.hidden = false;
    card.classList.remove('leaves');
    find('.race').classList.add('decided');
    find('.photo').hidden = !isPhotoFinish;
    find('.finish .who').replaceChildren(
      createProfilePictureElement(racer.avatar, racer.who),
      createAnimal(lane),
    );
    winsElement.textContent = t('gift_race.wins', { who: handle(racer.who) });
    shrinkToFit(winsElement, { start: 52, floor: 16 });
    replay(card, 'on');
    replay(find('.finish .wk-sunburst'), 'on');
  };

  const celebrate = (): void => {
    sfx('prize_win', { vol: 0.95 });
    const { x, y } = box.toScreen(380, 200);
    particleField.burst(x, y, {
      ...burstPresets.confetti,
      count: 90,
      spread: 2.7,
      speed: [380, 860],
      gravity: 950,
      life: [1700, 2700],
      size: [8, 14],
    });
    throwStars(x, y, {
      count: 20,
      colors: ['#ffd84a', '#fff1a8', '#ffffff', accent],
      speed: [260, 620],
      size: [18, 34],
      gravity: 600,
      life: [900, 1500],
    });
  };

  return {
    show(
      { statusDisplay, ...finish }: RaceResult & { statusDisplay: ActionStatusDisplay },
      onOpen: () => void,
    ) {
      timers.clear();
      timers.schedule(prefersReducedMotion() ? 0 : CARD_DELAY_MS, () => {
        onOpen();
        showCard(finish);
        statusDisplay.attachStatusChip(find('.wk-ingame'));
        celebrate();
      });
    },
    /** Shows the card at once, because viewers have already seen it appear. */
    restore: showCard,
    /** Shows how many seconds remain until the next race. */
    showRemainingSeconds(seconds: number) {
      nextRaceElement.textContent = t('gift_race.nextIn', { n: seconds });
    },
    hide() {
      timers.clear();
      card.classList.add('leaves');
      find('.race').classList.remove('decided');
      timers.schedule(320, () => {
        card.hidden = true;
      });
    },
  };
};

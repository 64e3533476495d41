import { animate, compact, createNameElement, popText, punch, setAvatar, createElement } from '../../kit/kit.ts';

/** Where a viewer is shown right now: a row of the list, or a place of the podium. */
export interface Seat {
  element: HTMLElement;
  /** The number with its mark */
  score: HTMLElement;
  /** A wash of the accent, unseen at rest */
  flash: HTMLElement;
  /** Shown for a moment to whoever has moved up */
  climb: HTMLElement;
  /** Wears the crown */
  head: HTMLElement;
}

/** A viewer's face, for the life of its row or place. */
export const seatFace = () => {
  const image = new Image();
  let shown: string | undefined;
  return {
    well: createElement('span', 'face wk-well round', image),
    /** Also takes a picture that comes later than the first gift */
    show(who: string, picture: string | undefined): void {
      const wanted = `${who}\n${picture ?? ''}`;
      if (shown === wanted) return;
      shown = wanted;
      setAvatar(image, picture, who);
    },
  };
};

export const handleTag = (who: string): HTMLElement => {
  const name = createNameElement(who);
  name.textContent = `@${who}`;
  return name;
};

const FLASHES = { crowned: { opacity: 0.8, duration: 700 }, gained: { opacity: 0.55, duration: 600 } };

export const flashSeat = ({ flash }: Seat, reason: keyof typeof FLASHES): void => {
  const { opacity, duration } = FLASHES[reason];
  animate(flash, [{ opacity }, { opacity: 0 }], { duration, easing: 'ease-out' });
};

export const showClimb = ({ climb }: Seat): void => {
  animate(
    climb,
    [
      { opacity: 0, transform: 'translateY(30%) scale(.2)' },
      { opacity: 1, transform: 'translateY(0) scale(1.2)', offset: 0.14 },
      { opacity: 1, transform: 'none', offset: 0.24 },
      { opacity: 1, transform: 'none', offset: 0.8 },
      { opacity: 0, transform: 'translateY(-30%) scale(.7)' },
    ],
    { duration: 1700, easing: 'ease-out' },
  );
};

/** "+N" flies off the score. */
export const throwGain = (seat: Seat, amount: number, mark: string): void => {
  flashSeat(seat, 'gained');
  punch(seat.score, 1.28, 300);
  const row = seat.element.getBoundingClientRect();
  const score = seat.score.getBoundingClientRect();
  popText(seat.element, [`+${compact(amount)}`, createElement('i', mark)], {
    x: score.left + score.width / 2 - row.left,
    y: score.top + score.height / 2 - row.top - 4,
    rise: Math.max(28, 0.9 * row.height),
    drift: -6,
    dur: 1150,
  });
};

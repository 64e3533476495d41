import { createFaceElement, fitText, createNameElement, setAvatar, shot, t, createElement } from '../../kit/kit.ts';
import type { Racer } from './race.ts';
import { FINISH_X, type TrackSizes } from './trackSizes.ts';

/** By lane; a track of six has two turtles, which its stylesheet tells apart */
const ANIMALS = ['turtle', 'bunny', 'snail', 'chick', 'fox', 'turtle'] as const;
const ORDINALS = ['gift_race.ord1', 'gift_race.ord2', 'gift_race.ord3', 'gift_race.ord4'] as const;

/** Its animal, as large as whatever it stands in. */
export const animalOf = (lane: number): HTMLImageElement => {
  const animal = new Image();
  animal.alt = '';
  animal.className = 'animal';
  animal.dataset.lane = String(lane + 1);
  animal.src = `art/v3/${ANIMALS[lane] ?? ANIMALS[0]}.webp`;
  return animal;
};

export interface RacerView {
  element: HTMLElement;
  /** Who runs here now; nobody is a ghost at the line */
  dress(racer: Racer | undefined, isNew?: boolean): void;
  /** Its viewer's picture may come later than they do */
  face(racer: Racer | undefined): void;
  /** Where it is drawn, in track units; it runs there by itself */
  at: number;
  place(at: number): void;
  /** Its left edge in the track, design pixels */
  x(): number;
  run(how: 'run' | 'sprint' | ''): void;
  rev(): void;
  /** Its place in the race; 0 for none yet */
  rank(place: number): void;
}

export const racerView = (lane: number, goal: number, { size, startX }: TrackSizes): RacerView => {
  const hop = createElement('div', 'hop', createElement('i', 'shadow'), animalOf(lane));
  const face = createFaceElement('', '');
  const place = createElement('span', 'place wk-num');
  const body = createElement('div', 'body', hop, face, place);
  const element = createElement('div', 'racer', body);
  element.style.setProperty('--n', String(lane));
  const picture = face.querySelector('img') as HTMLImageElement;
  let name: HTMLElement | undefined;
  let avatar: string | undefined;
  let shown = 0;
  let x = 0;

  const view: RacerView = {
    element,
    at: 0,
    dress(racer, isNew = false) {
      element.classList.toggle('ghost', !racer);
      name?.remove();
      if (!racer) return;
      name = createNameElement(racer.who);
      body.append(name);
      fitText(name, 0.72);
      avatar = undefined;
      view.face(racer);
      if (isNew) shot(body, 'wk-in', 500);
    },
    face(racer) {
      if (!racer || racer.avatar === avatar) return;
      avatar = racer.avatar;
      setAvatar(picture, avatar, racer.who);
    },
    place(at) {
      view.at = at;
      const share = Math.min(1, Math.max(0, at / goal));
      x = startX - 0.94 * size + share * (FINISH_X - startX);
      element.style.transform = `translateX(${x.toFixed(2)}px)`;
    },
    x: () => x,
    run(how) {
      hop.dataset.run = how;
    },
    rev() {
      if (!hop.dataset.run) shot(hop, 'wk-jelly', 480);
    },
    rank(next) {
      if (next === shown) return;
      shown = next;
      place.hidden = next === 0;
      place.dataset.place = String(next);
      place.textContent = next > 0 ? t(ORDINALS[next - 1] ?? 'gift_race.ordN', { n: next }) : '';
      if (next > 0) shot(place, 'wk-jelly', 500);
    },
  };
  view.dress(undefined);
  view.place(0);
  place.hidden = true;
  return view;
};

import {
  createProfilePictureElement,
  fitText,
  createViewerNameElement,
  setAvatar,
  shot,
  t,
  createElement,
} from '../../kit/kit.ts';
import type { Racer } from './race.ts';
import { FINISH_X, type TrackSizes } from './trackSizes.ts';

/** By lane. The sixth lane has a second turtle, in another color. */
const ANIMALS = ['turtle', 'bunny', 'snail', 'chick', 'fox', 'turtle'] as const;
const ORDINALS = ['gift_race.ord1', 'gift_race.ord2', 'gift_race.ord3', 'gift_race.ord4'] as const;

/** Creates a lane's animal. The stylesheet sets its size. */
export const createAnimal = (lane: number): HTMLImageElement => {
  const animal = new Image();
  animal.alt = '';
  animal.className = 'animal';
  animal.dataset.lane = String(lane + 1);
  animal.src = `art/v3/${ANIMALS[lane] ?? ANIMALS[0]}.webp`;
  return animal;
};

/** Draws a racer. */
export interface RacerView {
  element: HTMLElement;
  /** Shows the viewer who has this lane. Without one, a transparent animal waits at the start. */
  setRacer(racer: Racer | undefined, hasJustJoined?: boolean): void;
  /** Updates the profile picture, because it may arrive after the first likes. */
  updateAvatar(racer: Racer | undefined): void;
  /** The position that is drawn now. It follows the racer's real position. */
  position: number;
  moveTo(position: number): void;
  /** Returns the racer's left edge on the track, in design pixels. */
  getX(): number;
  setGait(gait: 'run' | 'sprint' | ''): void;
  /** Lets the animal wobble, unless it runs. */
  wobble(): void;
  /** Shows the racer's place in the race, such as 1st; 0 for none. */
  showPlace(place: number): void;
}

export const createRacerView = (
  lane: number,
  trackLength: number,
  { racerSize, startX }: TrackSizes,
): RacerView => {
  const animalElement = createElement('div', 'hop', createElement('i', 'shadow'), createAnimal(lane));
  const faceElement = createProfilePictureElement('', '');
  const placeElement = createElement('span', 'place wk-num');
  const body = createElement('div', 'body', animalElement, faceElement, placeElement);
  const element = createElement('div', 'racer', body);
  element.style.setProperty('--n', String(lane));
  const picture = faceElement.querySelector('img') as HTMLImageElement;
  let nameElement: HTMLElement | undefined;
  let shownAvatar: string | undefined;
  let shownPlace = 0;
  let x = 0;

  const view: RacerView = {
    element,
    position: 0,
    setRacer(racer, hasJustJoined = false) {
      element.classList.toggle('ghost', !racer);
      nameElement?.remove();
      if (!racer) return;
      nameElement = createViewerNameElement(racer.who);
      body.append(nameElement);
      fitText(nameElement, 0.72);
      shownAvatar = undefined;
      view.updateAvatar(racer);
      if (hasJustJoined) shot(body, 'wk-in', 500);
    },
    updateAvatar(racer) {
      if (!racer || racer.avatar === shownAvatar) return;
      shownAvatar = racer.avatar;
      setAvatar(picture, shownAvatar, racer.who);
    },
    moveTo(position) {
      view.position = position;
      const share = Math.min(1, Math.max(0, position / trackLength));
      x = startX - 0.94 * racerSize + share * (FINISH_X - startX);
      element.style.transform = `translateX(${x.toFixed(2)}px)`;
    },
    getX: () => x,
    setGait(gait) {
      animalElement.dataset.run = gait;
    },
    wobble() {
      if (!animalElement.dataset.run) shot(animalElement, 'wk-jelly', 480);
    },
    showPlace(place) {
      if (place === shownPlace) return;
      shownPlace = place;
      placeElement.hidden = place === 0;
      placeElement.dataset.place = String(place);
      placeElement.textContent = place > 0 ? t(ORDINALS[place - 1] ?? 'gift_race.ordN', { n: place }) : '';
      if (place > 0) shot(placeElement, 'wk-jelly', 500);
    },
  };
  view.setRacer(undefined);
  view.moveTo(0);
  placeElement.hidden = true;
  return view;
};

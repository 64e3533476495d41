import {
  createRateLimit,
  compact,
  counter,
  fitText,
  onGiftInfo,
  isDark,
  onLayout,
  setAvatar,
  setGiftPicture,
  shot,
  createElement,
} from '../../kit/kit.ts';
import type { Supporter } from '../gift_sides/supporters.ts';
import type { Team } from './teams.ts';

export interface TeamPlate {
  element: HTMLElement;
  /** The part that must leave the clock its room */
  plate: HTMLElement;
  score(points: number, standing: 'lead' | 'trail' | ''): void;
  bump(): void;
  /** Who has given it most */
  thank(supporter: (Supporter & { points: number }) | undefined, isNew?: boolean): void;
}

/** Shares of their usual size */
const LEAST_NAME = 0.75;
const LEAST_PLATE = 0.6;
const CLIMB_MS = 420;

const gem = (): HTMLElement => createElement('i', 'wk-gem');

/** A team's name, gift and score, and below them whoever pulls hardest. */
export const teamPlate = (
  side: 'a' | 'b',
  { name, gift, look: { color } }: Team,
  prompt: HTMLElement,
): TeamPlate => {
  const well = createElement('span', 'well wk-well round contain');
  const title = createElement('bdi', 'name wk-fun wk-line', name);
  const number = createElement('b', 'wk-num');
  const plate = createElement('div', 'plate wk-chip', well, title, createElement('span', 'score', number, gem()));
  const face = new Image();
  const who = createElement('bdi', 'wk-line');
  const amount = createElement('b', 'wk-num');
  const fan = createElement('div', 'fan', createElement('span', 'wk-well round', face), who, createElement('span', 'score', amount, gem()));
  const element = createElement('div', `team ${side} wk-scope`, plate, fan);
  for (const each of [element, prompt]) {
    each.style.setProperty('--c', color);
    each.classList.toggle('pale', !isDark(color, 0.5));
  }
  // Short, for the name beside it
  const climb = counter(number, { format: compact, duration: CLIMB_MS });
  const mayBump = createRateLimit(200);

  /** A short plate and a long score leave the name little: first it shrinks, then the whole plate. */
  const fit = (): void => {
    plate.style.fontSize = '';
    fitText(title, LEAST_NAME);
    const usual = Number.parseFloat(getComputedStyle(plate).fontSize);
    for (let share = 0.92; share > LEAST_PLATE && title.scrollWidth > title.clientWidth + 1; share -= 0.08) {
      plate.style.fontSize = `${(share * usual).toFixed(1)}px`;
      fitText(title, LEAST_NAME);
    }
  };
  onLayout(fit);
  let shown = '';
  let digits = 0;

  onGiftInfo(gift, (look) => {
    setGiftPicture(well, look.image);
    const picture = createElement('span', 'wk-well round contain');
    setGiftPicture(picture, look.image);
    prompt.replaceChildren(picture, createElement('bdi', 'wk-line', look.name || name));
  });

  return {
    element,
    plate,
    score(points, standing) {
      climb(points);
      const { length } = compact(points);
      // Each digit more takes room from the name.
      if (length !== digits) setTimeout(fit, CLIMB_MS + 50);
      digits = length;
      element.dataset.standing = standing;
    },
    bump() {
      if (mayBump()) shot(plate, 'bump', 340);
    },
    thank(supporter, isNew = true) {
      fan.classList.toggle('on', supporter !== undefined);
      if (!supporter) {
        shown = '';
        return;
      }
      who.textContent = `@${supporter.name.replace(/^@/, '')}`;
      amount.textContent = compact(supporter.points);
      if (shown === supporter.who) return;
      shown = supporter.who;
      setAvatar(face, supporter.avatar, supporter.name);
      if (isNew) shot(fan, 'pop', 450);
    },
  };
};

/*
 * Fills the knockout card and reveals it in stages, whose timing is up to the caller. Everything
 * is filled in first, with the final blow and the top list still hidden; separate calls then
 * uncover these two. Leaving only adds a class, and hiding the card is a step of its own. The same
 * elements serve each knockout, so showing the card also undoes what the last one left behind.
 */
import {
  createFaceElement,
  find,
  fitText,
  fmtN,
  handle,
  isDark,
  createNameElement,
  replay,
  setAvatar,
  t,
  createElement,
} from '../../kit/kit.ts';
import type { Dealer, Knockout } from './fight.ts';

export const LIKE_HEART = 'art/hearts/pink.png';

/** Damage is exact as long as a number on a boss can be read at a glance. */
export const fmtDamage = (damage: number): string => fmtN(damage, 10_000);

/**
 * `i` counts from 0: the first entry gets rank 1 and is the only one with the class `hot`.
 */
const topCard = ({ who, nick, avatar, damage }: Dealer, i: number): HTMLElement => {
  const rank = createElement('span', 'wk-rank', String(i + 1));
  rank.dataset.rank = String(i + 1);
  const dealt = createElement('span', 'wk-num', fmtDamage(damage), ' ', createElement('small', '', t('boss_battle.dmg')));
  return createElement(
    'div',
    `top wk-row${i === 0 ? ' hot' : ''}`,
    rank,
    createFaceElement(avatar, who),
    createNameElement(who, nick),
    dealt,
  );
};

/** Who knocked him out, and who did most of the work. */
export const knockoutCard = (color: string, showsTop: boolean) => {
  const card = find('.card');
  const rays = find('.wk-sunburst', card);
  const plate = find('.plate', card);
  const blow = find('.blow', card);
  const tops = find('.tops', card);
  plate.classList.toggle('dark', isDark(color));

  return {
    chip: find('.wk-ingame', card),
    show({ who, nick, avatar, isLike, top }: Knockout): void {
      card.hidden = false;
      card.classList.remove('away');
      // Likes without a handle get the heart picture in place of an avatar.
      const isCrowd = isLike && !who;
      const face = find<HTMLImageElement>('img', blow);
      face.parentElement?.classList.toggle('heart', isCrowd);
      setAvatar(face, isCrowd ? LIKE_HEART : avatar, who || nick || '?');
      find('bdi', blow).textContent =
        handle(who, nick) || t(isLike ? 'boss_battle.theLikes' : 'common.someone');
      blow.hidden = true;
      tops.hidden = true;
      tops.replaceChildren(...(showsTop ? top.map(topCard) : []));
      // The card must be visible by now, because a hidden element has no width to measure.
      fitText(plate, 0.5);
      replay(plate, 'wk-slam');
      replay(rays, 'on');
    },
    blow(): void {
      blow.hidden = false;
      fitText(find('bdi', blow), 0.6);
      replay(blow, 'wk-in');
    },
    top(): void {
      tops.hidden = false;
      for (const [i, each] of [...tops.children].entries()) {
        // The rows start one after the other, at 0, 110 and 220 ms.
        (each as HTMLElement).style.animationDelay = `${110 * i}ms`;
        each.classList.add('wk-in');
      }
    },
    leave: (): void => card.classList.add('away'),
    hide(): void {
      card.hidden = true;
      rays.classList.remove('on');
    },
  };
};

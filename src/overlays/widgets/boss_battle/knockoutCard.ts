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
import type { DamageDealer, Knockout } from './fight.ts';

export const LIKE_HEART = 'art/hearts/pink.png';

/** Formats damage below 10,000 exactly, and larger numbers like 12.3K. */
export const formatDamage = (damage: number): string => fmtN(damage, 10_000);

const createDamageDealerRow = ({ who, nick, avatar, damage }: DamageDealer, i: number): HTMLElement => {
  const rank = createElement('span', 'wk-rank', String(i + 1));
  rank.dataset.rank = String(i + 1);
  const damageElement = createElement(
    'span',
    'wk-num',
    formatDamage(damage),
    ' ',
    createElement('small', '', t('boss_battle.dmg')),
  );
  return createElement(
    'div',
    `top wk-row${i === 0 ? ' hot' : ''}`,
    rank,
    createFaceElement(avatar, who),
    createNameElement(who, nick),
    damageElement,
  );
};

/**
 * Creates the card for a knockout. It names the viewer with the final hit, and those who have dealt the most
 * damage.
 */
export const createKnockoutCard = (color: string, showsDealers: boolean) => {
  const card = find('.card');
  const rays = find('.wk-sunburst', card);
  const plate = find('.plate', card);
  const finisher = find('.blow', card);
  const dealerList = find('.tops', card);
  plate.classList.toggle('dark', isDark(color));

  return {
    chip: find('.wk-ingame', card),
    show({ who, nick, avatar, isLike, topDamageDealers: topDealers }: Knockout): void {
      card.hidden = false;
      card.classList.remove('away');
      const isAnonymous = isLike && !who;
      const face = find<HTMLImageElement>('img', finisher);
      face.parentElement?.classList.toggle('heart', isAnonymous);
      setAvatar(face, isAnonymous ? LIKE_HEART : avatar, who || nick || '?');
      find('bdi', finisher).textContent =
        handle(who, nick) || t(isLike ? 'boss_battle.theLikes' : 'common.someone');
      finisher.hidden = true;
      dealerList.hidden = true;
      dealerList.replaceChildren(...(showsDealers ? topDealers.map(createDamageDealerRow) : []));
      fitText(plate, 0.5);
      replay(plate, 'wk-slam');
      replay(rays, 'on');
    },
    showFinisher(): void {
      finisher.hidden = false;
      fitText(find('bdi', finisher), 0.6);
      replay(finisher, 'wk-in');
    },
    showDealers(): void {
      dealerList.hidden = false;
      for (const [i, row] of [...dealerList.children].entries()) {
        (row as HTMLElement).style.animationDelay = `${110 * i}ms`;
        row.classList.add('wk-in');
      }
    },
    startExit: (): void => card.classList.add('away'),
    hide(): void {
      card.hidden = true;
      rays.classList.remove('on');
    },
  };
};

/*
 * Fills the knockout card that already stands in the page and reveals it step by step. The caller
 * fixes the color and whether top attackers are listed, then runs the returned methods from
 * timers: show, showFinalHit, showTopAttackers, startExit, hide. The same elements serve the next
 * knockout, so show has to undo what the last exit left behind.
 */
import {
  createProfilePictureElement,
  find,
  fitText,
  fmtN,
  handle,
  isDark,
  createViewerNameElement,
  replay,
  setAvatar,
  t,
  createElement,
} from '../../kit/kit.ts';
import type { TopAttacker, Knockout } from './fight.ts';

export const LIKE_HEART = 'art/hearts/pink.png';

/** Formats damage below 10,000 exactly, and larger numbers like 12.3K. */
export const formatDamage = (damage: number): string => fmtN(damage, 10_000);

const createTopAttackerRow = ({ who, nick, avatar, damage }: TopAttacker, i: number): HTMLElement => {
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
    createProfilePictureElement(avatar, who),
    createViewerNameElement(who, nick),
    damageElement,
  );
};

/**
 * Creates the card for a knockout. It names the viewer with the final hit, and those who have dealt the most
 * damage.
 */
export const createKnockoutCard = (color: string, showsTopAttackers: boolean) => {
  const card = find('.card');
  const rays = find('.wk-sunburst', card);
  const plate = find('.plate', card);
  const finalHitElement = find('.blow', card);
  const topAttackerList = find('.tops', card);
  plate.classList.toggle('dark', isDark(color));

  return {
    inGameChip: find('.wk-ingame', card),
    // Fills in all texts and rows at once, but keeps the final hit and the list hidden, so the
    // later steps just reveal them. `away` is removed here because hide leaves it on the card.
    show({ who, nick, avatar, isLike, topAttackers }: Knockout): void {
      card.hidden = false;
      card.classList.remove('away');
      // Likes without a `who` get the heart as their picture. Likes with one keep that viewer's
      // avatar.
      const isAnonymous = isLike && !who;
      const face = find<HTMLImageElement>('img', finalHitElement);
      face.parentElement?.classList.toggle('heart', isAnonymous);
      setAvatar(face, isAnonymous ? LIKE_HEART : avatar, who || nick || '?');
      find('bdi', finalHitElement).textContent =
        handle(who, nick) || t(isLike ? 'boss_battle.theLikes' : 'common.someone');
      finalHitElement.hidden = true;
      topAttackerList.hidden = true;
      topAttackerList.replaceChildren(...(showsTopAttackers ? topAttackers.map(createTopAttackerRow) : []));
      fitText(plate, 0.5);
      replay(plate, 'wk-slam');
      replay(rays, 'on');
    },
    // page.ts hands this method to a timer without its object, so it must not use `this`. The same
    // goes for showTopAttackers and hide.
    showFinalHit(): void {
      finalHitElement.hidden = false;
      // The element must be visible by now, because a hidden one has no layout to measure.
      fitText(find('bdi', finalHitElement), 0.6);
      replay(finalHitElement, 'wk-in');
    },
    showTopAttackers(): void {
      topAttackerList.hidden = false;
      for (const [i, row] of [...topAttackerList.children].entries()) {
        // The rows come in one after another: the first at once, the third after 220 ms.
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

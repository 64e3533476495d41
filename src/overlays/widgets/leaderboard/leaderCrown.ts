/*
 * Puts the crown on the leader's entry, whether a row or a podium place, and hides it if there is
 * none. The entry must already be on the board when `placeOn` is called.
 */
import { createCrown, find, createGoldStarBurst, particles } from '../../kit/kit.ts';
import { NEW_PICTURE_DELAY_MS } from './podium.ts';
import { type EntryElements, flashEntry } from './entryElements.ts';

/** The crown of the leader. When another viewer takes the lead, stars fly, too. */
export const createLeaderCrown = (getElements: (who: string) => EntryElements | undefined) => {
  const crown = createCrown();
  const throwStars = createGoldStarBurst(particles(find<HTMLCanvasElement>('.wk-particles')));

  const celebrate = (who: string): void => {
    const elements = getElements(who);
    if (!elements) return;
    const { left, top, width, height } = crown.element.getBoundingClientRect();
    throwStars(left + width / 2, top + height * 0.35, { count: 16 });
    flashEntry(elements, 'crowned');
  };

  return {
    hide: crown.hide,
    placeOn(who: string, isNewLeader: boolean, isStill: boolean): void {
      const crownPlace = getElements(who)?.crownPlace;
      if (!crownPlace) return crown.hide();
      // A new leader on the podium gets the same element as the previous one, so comparing parents
      // isn't enough. The delay is 150 + 110 = 260 ms, when the flipped picture becomes visible.
      if (isNewLeader)
        crown.placeOn(crownPlace, {
          delay: NEW_PICTURE_DELAY_MS,
          skipsFall: isStill,
          onLanded: () => celebrate(who),
        });
      else if (crown.element.hidden || crown.element.parentElement !== crownPlace)
        crown.placeOn(crownPlace, { skipsFall: isStill });
    },
  };
};

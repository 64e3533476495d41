import {
  animate,
  createProfilePictureElement,
  createViewerNameElement,
  punch,
  replay,
  setGiftPicture,
  t,
  createElement,
  tn,
} from '../../kit/kit.ts';
import type { FeedEntry } from './feed.ts';

const HEART_PICTURES = { follow: 'art/hearts/kawaii.png', like: 'art/hearts/red.png' } as const;

export interface FeedRow {
  element: HTMLElement;
  updateCount(): void;
  /** Fades and shrinks the row: 0 for the newest entries, 1 for the oldest. */
  setFade(fade: number): void;
  /** Plays the entrance animation after a delay in ms. */
  enter(delay: number): void;
  shine(): void;
  leave(): void;
}

export const createFeedRow = (entry: FeedEntry): FeedRow => {
  const { kind, who: username, face: profilePictureUrl, name: giftName, image: giftPictureUrl } = entry;
  const badge = createElement('span', `badge wk-well round contain ${kind === 'gift' ? '' : 'heart'}`);
  setGiftPicture(badge, kind === 'gift' ? giftPictureUrl : HEART_PICTURES[kind]);
  const picture = createElement(
    'span',
    'picture',
    createProfilePictureElement(profilePictureUrl, username),
    badge,
  );

  const countChip = createElement('span', 'count wk-chip wk-num');
  const likesText = new Text();
  const label = createElement('span', 'label ink-text thin');
  if (kind === 'gift') label.append(createElement('bdi', 'name wk-line', giftName ?? ''), countChip);
  if (kind === 'follow') label.append(t('event_feed.followed'));
  if (kind === 'like') label.append(countChip, likesText);

  const nameElement = createViewerNameElement(username);
  nameElement.textContent = `@${username}`;
  const shineElement = createElement('span', 'wk-flash');
  const element = createElement(
    'div',
    `row wk-row wk-scope ${kind}`,
    picture,
    nameElement,
    label,
    shineElement,
  );

  const writeCount = (): void => {
    countChip.textContent = `×${entry.count.toLocaleString()}`;
    countChip.hidden = entry.count <= 1 && kind !== 'like';
    if (kind === 'like') likesText.data = tn('event_feed.likes', entry.count);
  };
  writeCount();

  return {
    element,
    updateCount() {
      writeCount();
      punch(countChip, kind === 'like' ? 1.3 : 1.32, 240);
    },
    setFade(fade) {
      element.style.opacity = Math.max(0.45, 1 - 0.55 * fade).toFixed(2);
      element.style.transform = `scale(${(1 - 0.045 * fade).toFixed(3)})`;
    },
    enter(delay) {
      animate(
        element,
        [
          { opacity: 0, transform: 'translateY(-75%) scale(.9)' },
          { opacity: 1, transform: 'translateY(6%) scale(1.02)', offset: 0.62 },
          { opacity: 1, transform: 'none' },
        ],
        { duration: 460, delay, easing: 'cubic-bezier(.3, 1.1, .5, 1)', fill: 'backwards' },
      );
      animate(
        badge,
        [
          { transform: 'scale(0) rotate(-25deg)' },
          { transform: 'scale(1.3) rotate(8deg)', offset: 0.6 },
          { transform: 'none' },
        ],
        { duration: 420, delay: delay + 150, easing: 'cubic-bezier(.3, 1.3, .5, 1)', fill: 'backwards' },
      );
    },
    shine: () => replay(shineElement, 'go'),
    leave() {
      const exitAnimation = animate(element, [{}, { opacity: 0, transform: 'translateY(18%) scale(.92)' }], {
        duration: 300,
        easing: 'cubic-bezier(.5, 0, .75, 0)',
        fill: 'forwards',
      });
      if (exitAnimation) setTimeout(() => element.remove(), 320);
      else element.remove();
    },
  };
};

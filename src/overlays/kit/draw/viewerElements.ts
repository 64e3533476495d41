import { handle } from '../texts/numbers.ts';
import { setAvatar } from './avatar.ts';

/**
 * Creates an element with a viewer's name. It is a `bdi`, because an Arabic or Hebrew name would otherwise
 * change the order of the words beside it.
 */
export const createViewerNameElement = (username: string, displayName?: string): HTMLElement => {
  const element = document.createElement('bdi');
  element.className = 'wk-line';
  element.textContent = handle(username, displayName);
  return element;
};

/** Creates a round `wk-well` with a viewer's profile picture. */
export const createProfilePictureElement = (pictureUrl: string | undefined, name: string): HTMLElement => {
  const pictureFrame = document.createElement('span');
  pictureFrame.className = 'wk-well round';
  pictureFrame.append(setAvatar(new Image(), pictureUrl, name));
  return pictureFrame;
};

/** The names of these fields are the same as in `GiftTriggerHit`. */
export interface WaitingViewer {
  /** The viewer's handle. */
  who: string;
  /** The viewer's display name. */
  nick?: string;
  /** The URL of the profile picture. */
  avatar?: string;
}

/**
 * Shows which viewers' animations come next: the profile pictures of the first `maxPictures` viewers, then
 * the number of all others, such as +4. `container` is a `wk-waiting` element.
 */
export const showWaitingViewers = (
  container: HTMLElement,
  viewers: readonly WaitingViewer[],
  maxPictures = 3,
): void => {
  const profilePictures = viewers
    .slice(0, maxPictures)
    .map(({ who: username, nick: displayName, avatar: pictureUrl }) =>
      createProfilePictureElement(pictureUrl, displayName || username),
    );
  const remainingCount = document.createElement('span');
  remainingCount.className = 'wk-chip';
  remainingCount.textContent = `+${viewers.length - maxPictures}`;
  container.replaceChildren(...profilePictures, ...(viewers.length > maxPictures ? [remainingCount] : []));
};

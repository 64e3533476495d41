import { handle } from '../texts/numbers.ts';
import { setAvatar } from './avatar.ts';

/**
 * Creates an element with a viewer's name. It is a `bdi`, because an Arabic or Hebrew name would otherwise
 * change the order of the words beside it.
 */
export const createNameElement = (username: string, displayName?: string): HTMLElement => {
  const element = document.createElement('bdi');
  element.className = 'wk-line';
  element.textContent = handle(username, displayName);
  return element;
};

/** Creates a round `wk-well` with a viewer's profile picture. */
export const createFaceElement = (pictureUrl: string | undefined, name: string): HTMLElement => {
  const well = document.createElement('span');
  well.className = 'wk-well round';
  well.append(setAvatar(new Image(), pictureUrl, name));
  return well;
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
 * Shows which viewers' animations come next: the profile pictures of the first `maxFaces` viewers, then the
 * number of all others, such as +4. `container` is a `wk-waiting` element.
 */
export const showWaitingViewers = (
  container: HTMLElement,
  viewers: readonly WaitingViewer[],
  maxFaces = 3,
): void => {
  const faces = viewers
    .slice(0, maxFaces)
    .map(({ who: username, nick: displayName, avatar: pictureUrl }) =>
      createFaceElement(pictureUrl, displayName || username),
    );
  const remainingCount = document.createElement('span');
  remainingCount.className = 'wk-chip';
  remainingCount.textContent = `+${viewers.length - maxFaces}`;
  container.replaceChildren(...faces, ...(viewers.length > maxFaces ? [remainingCount] : []));
};

import { handle } from '../texts/numbers.ts';
import { setAvatar } from './avatar.ts';

/** A viewer's name as an element: some are written from right to left, and none may run as markup. */
export const nameTag = (who: string, nick?: string): HTMLElement => {
  const name = document.createElement('bdi');
  name.className = 'wk-line';
  name.textContent = handle(who, nick);
  return name;
};

/** A viewer's face in a round `wk-well`. */
export const faceTag = (picture: string | undefined, who: string): HTMLElement => {
  const well = document.createElement('span');
  well.className = 'wk-well round';
  well.append(setAvatar(new Image(), picture, who));
  return well;
};

export interface Waiting {
  who: string;
  nick?: string;
  avatar?: string;
}

/** Fills a `wk-waiting` with the faces of who comes next, and how many more wait. */
export const showWaiting = (host: HTMLElement, waiting: readonly Waiting[], most = 3): void => {
  const faces = waiting.slice(0, most).map(({ who, nick, avatar }) => faceTag(avatar, nick || who));
  const more = document.createElement('span');
  more.className = 'wk-chip';
  more.textContent = `+${waiting.length - most}`;
  host.replaceChildren(...faces, ...(waiting.length > most ? [more] : []));
};

import { confetti, fitText, replay, setGiftPicture, t, createElement } from '../../kit/kit.ts';

const URGENT_SECONDS = 10;

type ShowsTeamName = boolean;

export interface TeamRescuePanelOptions {
  color: string;
  /** The text before the remaining seconds. */
  label: string;
  names: ShowsTeamName;
}

/**
 * Creates one team's panel, which is half of the widget. It shows which gift rescues the team's tower, the
 * remaining time, and the result.
 */
export const createTeamRescuePanel = (
  element: HTMLElement,
  { color, label, names: showsTeamName }: TeamRescuePanelOptions,
) => {
  const teamElement = createElement('div', 'team wk-line wk-title ink-text');
  const picture = createElement('div', 'picture wk-float');
  const art = createElement('div', 'art', picture, createElement('b', 'unknown wk-float ink-text', '?'));
  const labelElement = createElement('bdi', 'word wk-line', label);
  const timeElement = createElement('b', 'time wk-num');
  const punctuationElement = createElement('span', 'mark', '?');
  const lineElement = createElement(
    'div',
    'line wk-title ink-text',
    labelElement,
    timeElement,
    punctuationElement,
  );
  const noteElement = createElement('div', 'sender wk-line ink-text thin');
  const confettiLayer = createElement('div', 'wk-confetti');
  teamElement.dir = noteElement.dir = 'auto';
  element.style.setProperty('--c', color);
  element.append(createElement('div', 'stack', teamElement, art, lineElement, noteElement), confettiLayer);

  const setLooks = (...looks: string[]): void => {
    for (const name of ['on', 'saved', 'plain', 'urgent'])
      element.classList.toggle(name, looks.includes(name));
  };
  const writeLine = (text: string, punctuation: string): void => {
    labelElement.textContent = text;
    punctuationElement.textContent = punctuation;
    timeElement.hidden = punctuation !== '?';
    fitText(lineElement, 0.3);
  };
  const showNote = (text: string): void => {
    noteElement.textContent = text;
    noteElement.hidden = text === '';
    fitText(noteElement);
  };

  setGiftPicture(picture, '');
  return {
    showNote,
    showGift: (url: string): void => setGiftPicture(picture, url),
    showOffer(teamName: string, seconds: number, hasGift: boolean): void {
      setLooks('on', hasGift ? 'on' : 'plain');
      teamElement.textContent = teamName;
      teamElement.hidden = !showsTeamName || teamName === '';
      fitText(teamElement);
      showNote(hasGift ? '' : t('duel_save.noGift'));
      timeElement.textContent = String(seconds);
      writeLine(label, '?');
    },
    showSeconds(seconds: number): void {
      timeElement.textContent = String(seconds);
      element.classList.toggle('urgent', seconds <= URGENT_SECONDS);
      replay(timeElement, 'tick');
    },
    celebrate(): void {
      setLooks('on', 'saved');
      const saved = t('duel_save.saved');
      // Chinese texts need the wide exclamation mark.
      writeLine(saved, /\p{Script=Han}/u.test(saved) ? '！' : '!');
      confetti(confettiLayer, { count: 30, spread: 220 });
    },
    hide(): void {
      setLooks();
      showNote('');
    },
  };
};

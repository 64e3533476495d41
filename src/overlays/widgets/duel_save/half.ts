import { confetti, fitText, replay, setGiftPicture, t, createElement } from '../../kit/kit.ts';

const URGENT_S = 10;

export interface HalfOptions {
  color: string;
  /** The word before the number */
  label: string;
  /** Whether the team's name stands over the clock */
  names: boolean;
}

/** One tower's half of the band: what viewers see of its rescue. */
export const half = (element: HTMLElement, { color, label, names }: HalfOptions) => {
  const team = createElement('div', 'team wk-line wk-title ink-text');
  const picture = createElement('div', 'picture wk-float');
  const art = createElement('div', 'art', picture, createElement('b', 'unknown wk-float ink-text', '?'));
  const word = createElement('bdi', 'word wk-line', label);
  const time = createElement('b', 'time wk-num');
  const mark = createElement('span', 'mark', '?');
  const line = createElement('div', 'line wk-title ink-text', word, time, mark);
  const sender = createElement('div', 'sender wk-line ink-text thin');
  const party = createElement('div', 'wk-confetti');
  team.dir = sender.dir = 'auto';
  element.style.setProperty('--c', color);
  element.append(createElement('div', 'stack', team, art, line, sender), party);

  const look = (...looks: string[]): void => {
    for (const name of ['on', 'saved', 'plain', 'urgent'])
      element.classList.toggle(name, looks.includes(name));
  };
  const write = (text: string, end: string): void => {
    word.textContent = text;
    mark.textContent = end;
    time.hidden = end !== '?';
    fitText(line, 0.3);
  };
  const thank = (text: string): void => {
    sender.textContent = text;
    sender.hidden = text === '';
    fitText(sender);
  };

  setGiftPicture(picture, '');
  return {
    thank,
    paintGift: (url: string): void => setGiftPicture(picture, url),
    offer(name: string, seconds: number, hasGift: boolean): void {
      look('on', hasGift ? 'on' : 'plain');
      team.textContent = name;
      team.hidden = !names || name === '';
      fitText(team);
      thank(hasGift ? '' : t('duel_save.noGift'));
      time.textContent = String(seconds);
      write(label, '?');
    },
    tick(seconds: number): void {
      time.textContent = String(seconds);
      element.classList.toggle('urgent', seconds <= URGENT_S);
      replay(time, 'tick');
    },
    celebrate(): void {
      look('on', 'saved');
      const saved = t('duel_save.saved');
      // Beside their characters a narrow one looks lost.
      write(saved, /\p{Script=Han}/u.test(saved) ? '！' : '!');
      confetti(party, { count: 30, spread: 220 });
    },
    hide(): void {
      look();
      thank('');
    },
  };
};

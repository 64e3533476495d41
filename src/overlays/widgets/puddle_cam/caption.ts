import { normaliseUiLocale } from '../../../shared/languages.ts';
import type { HostLine } from '../../../shared/records/cohost.ts';
import { find, params, createElement, createTranslator } from '../../kit/kit.ts';

const LEAST_MS = 800;
const USUAL_MS = 2_000;
const STAYS_MS = 1_500;

/** Whom a line answers; nobody for what the co-host says of its own accord. */
const answered = ({ about }: HostLine): string =>
  about && about.kind !== 'idle' && about.kind !== 'moment' ? (about.user?.name ?? '') : '';

/** Japanese and Chinese have no spaces between their words. */
const splitUnspaced = (piece: string) =>
  /[\u3040-\u30ff\u3400-\u9fff]/.test(piece)
    ? Array.from(new Intl.Segmenter([], { granularity: 'word' }).segment(piece), ({ segment }) => segment)
    : piece;

/** The words of the line, which light up as they are said. */
export function createCaption({ marksTests }: { marksTests: boolean }) {
  const cap = find('.cap');
  const text = find('.bubble p');
  const about = find('.about');
  const test = find('.test');
  let words: Element[] = [];
  let from = 0;
  let ms = LEAST_MS;
  let hideAt = Infinity;

  return {
    show(line: HostLine, now: number): void {
      // The co-host may have begun to speak another one.
      const language = normaliseUiLocale(params.get('lang'));
      // Japan and China write the same signs differently.
      cap.lang = language;
      const pieces = line.text.split(/(\s+)/).flatMap(splitUnspaced);
      text.replaceChildren(
        ...pieces.map((piece) =>
          piece.trim() === '' ? document.createTextNode(piece) : createElement('span', '', piece),
        ),
      );
      words = [...text.children];
      const name = answered(line);
      about.textContent = name && createTranslator(language).t('puddle_cam.replying', { name });
      about.hidden = name === '';
      test.hidden = !(marksTests && line.test === true);
      from = now;
      ms = Math.max(LEAST_MS, line.durMs || USUAL_MS);
      hideAt = Infinity;
      cap.classList.add('shown');
    },
    hideSoon(now: number): void {
      hideAt = now + STAYS_MS;
    },
    update(now: number): void {
      const share = Math.min(1, (now - from) / ms);
      const said = Math.ceil(share * words.length);
      for (const [index, word] of words.entries()) word.classList.toggle('said', index < said);
      text.scrollTop = share * (text.scrollHeight - text.clientHeight);
      if (now > hideAt) cap.classList.remove('shown');
    },
  };
}

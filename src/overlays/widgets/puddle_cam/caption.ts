import { normaliseUiLocale } from '../../../shared/languages.ts';
import type { HostLine } from '../../../shared/records/cohost.ts';
import { find, params, createElement, createTranslator } from '../../kit/kit.ts';

const MIN_LINE_MS = 800;
const DEFAULT_LINE_MS = 2_000;
const HIDE_DELAY_MS = 1_500;

/**
 * Returns the name of the viewer to whom the co-host replies; "" if the co-host talks on its own initiative.
 */
const getAddressee = ({ about }: HostLine): string =>
  about && about.kind !== 'idle' && about.kind !== 'moment' ? (about.user?.name ?? '') : '';

/** Splits Japanese and Chinese text into words, because it has no spaces between them. */
const splitIntoWords = (piece: string) =>
  /[\u3040-\u30ff\u3400-\u9fff]/.test(piece)
    ? Array.from(new Intl.Segmenter([], { granularity: 'word' }).segment(piece), ({ segment }) => segment)
    : piece;

/** Shows the text of a line. Each word lights up when it is spoken. */
export function createCohostSpeechCaption({ showsTestChip }: { showsTestChip: boolean }) {
  const captionElement = find('.cap');
  const textElement = find('.bubble p');
  const addresseeElement = find('.about');
  const testChip = find('.test');
  let words: Element[] = [];
  let startedAt = 0;
  let durationMs = MIN_LINE_MS;
  let hideAt = Infinity;

  return {
    show(line: HostLine, now: number): void {
      // Read the language for each line, because the settings may have changed.
      const language = normaliseUiLocale(params.get('lang'));
      // Japanese and Chinese share characters, but draw them differently. The browser chooses by this
      // language.
      captionElement.lang = language;
      const pieces = line.text.split(/(\s+)/).flatMap(splitIntoWords);
      textElement.replaceChildren(
        ...pieces.map((piece) =>
          piece.trim() === '' ? document.createTextNode(piece) : createElement('span', '', piece),
        ),
      );
      words = [...textElement.children];
      const name = getAddressee(line);
      addresseeElement.textContent = name && createTranslator(language).t('puddle_cam.replying', { name });
      addresseeElement.hidden = name === '';
      testChip.hidden = !(showsTestChip && line.test === true);
      startedAt = now;
      durationMs = Math.max(MIN_LINE_MS, line.durMs || DEFAULT_LINE_MS);
      hideAt = Infinity;
      captionElement.classList.add('shown');
    },
    hideSoon(now: number): void {
      hideAt = now + HIDE_DELAY_MS;
    },
    update(now: number): void {
      const progress = Math.min(1, (now - startedAt) / durationMs);
      const spokenCount = Math.ceil(progress * words.length);
      for (const [index, word] of words.entries()) word.classList.toggle('said', index < spokenCount);
      textElement.scrollTop = progress * (textElement.scrollHeight - textElement.clientHeight);
      if (now > hideAt) captionElement.classList.remove('shown');
    },
  };
}

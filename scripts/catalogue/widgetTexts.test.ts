import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { LANGUAGES, type LanguageCode } from '../../src/shared/languages.ts';
import { checkWidgetTexts } from './widgetTexts.mjs';

let folder = '';
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'widget-texts-'));
  write('en', ENGLISH);
});
afterEach(() => rmSync(folder, { recursive: true, force: true }));

const ENGLISH = {
  'common.level': 'LEVEL {n}',
  'common.lv': 'LV',
  'common.coins': 'COINS',
  'common.coins.one': 'COIN',
  'gift_vote.votes.one': '{count} VOTE',
  'gift_vote.votes.other': '{count} VOTES',
};
const write = (code: string, texts: Record<string, string>) =>
  writeFileSync(join(folder, `${code}.json`), JSON.stringify(texts));
const check = (code: LanguageCode) => {
  const { problems, reports } = checkWidgetTexts({ en: LANGUAGES.en, [code]: LANGUAGES[code] }, folder);
  const untranslated = reports.find(({ locale }) => locale === code)?.untranslated.map(({ key }) => key);
  return { problems, untranslated };
};

test.each<[LanguageCode, pluralTexts: string[]]>([
  ['de', ['common.coins.one', 'gift_vote.votes.one', 'gift_vote.votes.other']],
  ['ja', ['gift_vote.votes.other']],
  [
    'ru',
    [
      'common.coins.one',
      'gift_vote.votes.few',
      'gift_vote.votes.many',
      'gift_vote.votes.one',
      'gift_vote.votes.other',
    ],
  ],
])('in %s, missing texts are listed, with the plural forms of this language', (code, pluralTexts) => {
  const all = ['common.coins', 'common.level', 'common.lv', ...pluralTexts].toSorted();
  expect(check(code).untranslated?.toSorted()).toEqual(all);
  write(code, { 'common.level': '{n}' });
  const { problems, untranslated } = check(code);
  expect(problems).toEqual([]);
  expect(untranslated?.toSorted()).toEqual(all.filter((key) => key !== 'common.level'));
});

test.each<[LanguageCode, key: string, text: string, mistake: string | null]>([
  ['de', 'common.level', 'STUFE', 'the placeholders differ from “LEVEL {n}”'],
  ['de', 'common.level', 'Stufe {n}', '“Stufe {n}” must be in capitals, like “LEVEL {n}”'],
  ['tr', 'common.level', 'SEVIYE {n}', null],
  ['de', 'common.lv', 'Lv', '“Lv” must be in capitals, like “LV”'],
  ['ja', 'common.lv', 'Lv', null],
  ['de', 'common.lv', ' ', 'this must be a text in one line'],
  [
    'de',
    'gift_vote.votes.few',
    '{count} STIMMEN',
    'English has no text with this key, or this language no such plural form',
  ],
  ['ru', 'gift_vote.votes.few', '{count} ГОЛОСА', null],
])('in %s, the mistake in %s: “%s” is: %s', (code, key, text, mistake) => {
  write(code, { [key]: text });
  expect(check(code).problems).toEqual(mistake ? [`${join(folder, code)}.json: ${key}: ${mistake}`] : []);
});

test('a file of an unknown language is reported', () => {
  write('xx', {});
  expect(check('de').problems).toEqual([
    `${join(folder, 'xx.json')}: src/shared/languages.ts doesn't have this language`,
  ]);
});

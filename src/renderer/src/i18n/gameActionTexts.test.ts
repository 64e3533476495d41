import { beforeAll, expect, test } from 'vitest';
import * as texts from '../../../shared/actions/actionTexts.ts';
import { actionAnims, builtInActions, customAnimations } from '../../../shared/actions/builtInActions.ts';
import english from './en/actions.json';
import { createTranslator, loadAllTexts, type Translator } from './index.ts';

let t: Translator;
beforeAll(async () => {
  await loadAllTexts('en');
  t = createTranslator('en');
});

const flatten = <T>(table: Iterable<[string, readonly T[]]>) =>
  [...table].flatMap(([game, list]) => list.map((entry) => ({ game, entry })));
const textsOf = (group: Readonly<Record<string, object>>) =>
  Object.entries(group).flatMap(([game, list]) => Object.keys(list).map((id) => `${game}.${id}`));

test('every action and animation has a label and a description, and there are no texts for others', () => {
  const actions = flatten(builtInActions).map(({ game, entry }) => ({
    key: `${game}.${entry.id}`,
    isWhole: texts.actionLabel(t, game, entry) !== entry.id && texts.actionDescription(t, game, entry) !== '',
  }));
  const animations = flatten(customAnimations).map(({ game, entry }) => ({
    key: `${game}.${entry.id}`,
    isWhole:
      texts.animationLabel(t, game, entry) !== entry.id && texts.animationDescription(t, game, entry) !== '',
  }));
  expect([...actions, ...animations].filter(({ isWhole: isComplete }) => !isComplete)).toEqual([]);
  expect(textsOf(english.games).toSorted()).toEqual(actions.map(({ key }) => key).toSorted());
  expect(textsOf(english.animations).toSorted()).toEqual(animations.map(({ key }) => key).toSorted());
});

const FOLLOWS = 'Ships on every new FOLLOW rather than a gift.';
const likes = (count: number) => `Ships on audience LIKES (every ${count}) rather than a gift.`;

test('descriptions name the default trigger and amount of an action correctly', () => {
  const wrong = flatten(builtInActions).filter(({ game, entry }) => {
    const { id, defaultTrigger } = entry;
    const text = texts.actionDescription(t, game, entry);
    const shippedTrigger = /Ships on .* rather than a gift\./.exec(text)?.[0] ?? '';
    const trigger =
      defaultTrigger && ('threshold' in defaultTrigger ? likes(defaultTrigger.threshold) : FOLLOWS);
    // A description needn't contain the action's amount. But if it contains a number, that must be the
    // amount.
    const amount = actionAnims.get(game)?.get(id)?.baseAmount?.toLocaleString('en') ?? '';
    const ownText = text.replace(shippedTrigger, '').replace(/Tier-\d/, '');
    return shippedTrigger !== (trigger ?? '') || (/\d/.test(ownText) && !ownText.includes(amount));
  });
  // The description of `pixie-climb.lightning` is correct, too: it explains the likes in other words, which
  // this check doesn't recognise.
  expect(wrong.map(({ game, entry }) => `${game}.${entry.id}`)).toEqual(['pixie-climb.lightning']);
});

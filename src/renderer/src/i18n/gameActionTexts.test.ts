import { beforeAll, expect, test } from 'vitest';
import { actionDescription } from '../../../shared/actions/actionTexts.ts';
import { actionAnims, type BuiltInAction, builtInActions } from '../../../shared/actions/builtInActions.ts';
import type { CountedTrigger } from '../../../shared/actions/triggerTypes.ts';
import { createTranslator, loadAllTexts, type Translator } from './index.ts';

let t: Translator;
beforeAll(async () => {
  await loadAllTexts('en');
  t = createTranslator('en');
});

/** What a description calls each trigger. `N` stands for the threshold. */
const TRIGGER_TEXTS: Record<CountedTrigger['type'], string> = {
  likes: 'audience LIKES (every N)',
  likesUser: 'LIKES of the same viewer (every N)',
  follow: 'every new FOLLOW',
  followGoal: 'new FOLLOWS (every N)',
};

/** The end of a description, if another trigger than a gift fires the action by default. */
const describeDefaultTrigger = ({ defaultTrigger }: BuiltInAction) => {
  if (!defaultTrigger) return '';
  const threshold = 'threshold' in defaultTrigger ? String(defaultTrigger.threshold) : '';
  return `Ships on ${TRIGGER_TEXTS[defaultTrigger.type].replace(/\bN\b/, threshold)} rather than a gift.`;
};

test('descriptions name the default trigger and amount of an action correctly', () => {
  const faults = [...builtInActions].flatMap(([gameId, actions]) =>
    actions.flatMap((action) => {
      const text = actionDescription(t, gameId, action);
      const trigger = /Ships on .* rather than a gift\./.exec(text)?.[0] ?? '';
      const expectedTrigger = describeDefaultTrigger(action);
      // A description needn't contain the action's amount. But if it contains a number, that must be the
      // amount.
      const amount = actionAnims.get(gameId)?.get(action.id)?.baseAmount?.toLocaleString('en') ?? '';
      const ownText = text.replace(trigger, '').replace(/Tier-\d/, '');
      const key = `games.${gameId}.${action.id}.description`;
      return [
        ...(trigger === expectedTrigger
          ? []
          : [`${key} must contain "${expectedTrigger}", not "${trigger}"`]),
        ...(/\d/.test(ownText) && !ownText.includes(amount)
          ? [`${key} contains a number, but not the amount ${amount}`]
          : []),
      ];
    }),
  );
  // This description is correct, too: it explains the likes in other words.
  const isException = (fault: string) => fault.startsWith('games.pixie-climb.lightning.');
  expect(
    faults.filter((fault) => !isException(fault)),
    'src/renderer/src/i18n/en/actions.json',
  ).toEqual([]);
});

import type { Translator } from './translator.ts';

/**
 * Checks the types of text keys. This function never runs. The type check fails if a line below
 * `@ts-expect-error` compiles, or if any other line doesn't.
 */
export function wrongTextKeysMustNotCompile(
  t: Translator,
  tier: string,
  lesson: string,
  state: 'running' | 'get',
) {
  // @ts-expect-error misspelt
  t('store.error.downloadFaild');
  // @ts-expect-error leads to a group of texts
  t('store.error');
  // @ts-expect-error misspelt before the variable part
  t(`common.nav.playgroun.${state}`);
  // @ts-expect-error there may be no text for this tier
  t(`league.tiers.${tier}`);
  // @ts-expect-error misspelt
  t.has('store.error.downloadFaild');
  // @ts-expect-error leads to a text, not to a list
  t.list('login.title');
  // @ts-expect-error misspelt
  t.items('mcp.limits.kan');

  const key = `league.tiers.${tier}`;
  return [
    t(`common.nav.playground.${state}`),
    t.has(key) ? t(key) : tier,
    t.list('mcp.limits.can'),
    t.list(`learn.t.${lesson}.steps`),
  ];
}

import type { Translator } from './translator.ts';

/** Never run: the type check fails when a line compiles that mustn't, or doesn't that must. */
export function proveTextKeys(t: Translator, tier: string, lesson: string, state: 'running' | 'get') {
  // @ts-expect-error misspelt
  t('store.error.downloadFaild');
  // @ts-expect-error a group
  t('store.error');
  // @ts-expect-error misspelt around a known part
  t(`common.nav.playgroun.${state}`);
  // @ts-expect-error may lead nowhere
  t(`league.tiers.${tier}`);
  // @ts-expect-error misspelt
  t.has('store.error.downloadFaild');
  // @ts-expect-error one text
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

import { t } from './kit/kit.ts';

/** Never run: the type check fails when a line compiles that mustn't. */
export const linesThatMustNotCompile = () => [
  // @ts-expect-error only Node's
  process,
  // @ts-expect-error unknown to old browsers
  Array.prototype.toSorted,
  // @ts-expect-error unknown to old browsers
  Object.groupBy,
  // @ts-expect-error unknown to old browsers
  new Set().union,
  // @ts-expect-error misspelt
  t('common.levle'),
];

/**
 * This code never runs. The type check fails here if code in `src/shared` can use what only exists in pages,
 * only in Node, or not in old browsers.
 */
export const linesThatMustNotCompile = () => [
  // @ts-expect-error `document` only exists in pages
  document,
  // @ts-expect-error `process` only exists in Node
  process,
  // @ts-expect-error old browsers don't have `toSorted`
  Array.prototype.toSorted,
];

/**
 * This is never run. It proves that Node's types aren't available in pages: if this line compiled, the type
 * check would fail.
 */
export const linesThatMustNotCompile = () => [
  // @ts-expect-error only Node's
  process,
];

/** Never run: the type check fails when a line compiles that mustn't. */
export const proveSide = () => [
  // @ts-expect-error only a page's
  document,
];

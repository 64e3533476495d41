/**
 * This code never runs. The type check fails here if code of the main process can use what only exists in
 * pages, such as `document`.
 */
export const linesThatMustNotCompile = () => [
  // @ts-expect-error `document` only exists in pages
  document,
];

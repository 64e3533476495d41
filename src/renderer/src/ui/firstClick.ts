/** For a button whose place another one takes: the second click of a double click spares that one. */
export const firstClick =
  (run: () => void) =>
  ({ detail }: { detail: number }): void => {
    if (detail < 2) run();
  };

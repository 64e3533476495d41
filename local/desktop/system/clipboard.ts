let text = '';

/** The main process's own clipboard: other programs don't see it. */
export const clipboard = {
  writeText: (value: string): void => {
    text = value;
  },
  readText: (): string => text,
  clear: (): void => {
    text = '';
  },
};

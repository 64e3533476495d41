let text = '';

/** A clipboard for the main process only. Other programs can't read it. */
export const clipboard = {
  writeText: (value: string): void => {
    text = value;
  },
  readText: (): string => text,
  clear: (): void => {
    text = '';
  },
};

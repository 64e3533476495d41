import { recorded } from './recorded.ts';

/** Options are the last argument, with or without a window before them. */
const record = (kind: string, args: unknown[]): void => {
  recorded.dialogs.push({ kind, options: args.at(-1) });
};

/** System dialogs, answered as by a user who closes them. Tests that need another answer replace the function. */
export const dialog = {
  showOpenDialog: async (...args: unknown[]) => {
    record('open', args);
    return { canceled: true, filePaths: [] as string[] };
  },
  showSaveDialog: async (...args: unknown[]) => {
    record('save', args);
    return { canceled: true, filePath: '' };
  },
  showMessageBox: async (...args: unknown[]) => {
    record('message', args);
    return { response: 0, checkboxChecked: false };
  },
  showErrorBox: (title: string, content: string) => record('error', [{ title, content }]),
};

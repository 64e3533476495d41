import { recorded } from './recorded.ts';

/** The options are the last argument. A window may come before them. */
const recordDialog = (kind: string, args: unknown[]): void => {
  recorded.dialogs.push({ kind, options: args.at(-1) });
};

/**
 * Electron's `dialog`. It shows nothing, and at once returns what Electron returns if the user closes the
 * dialog without choosing anything. Tests that need another result replace the function.
 */
export const dialog = {
  showOpenDialog: async (...args: unknown[]) => {
    recordDialog('open', args);
    return { canceled: true, filePaths: [] as string[] };
  },
  showSaveDialog: async (...args: unknown[]) => {
    recordDialog('save', args);
    return { canceled: true, filePath: '' };
  },
  showMessageBox: async (...args: unknown[]) => {
    recordDialog('message', args);
    return { response: 0, checkboxChecked: false };
  },
  showErrorBox: (title: string, content: string) => recordDialog('error', [{ title, content }]),
};

import { shell } from 'electron';

/** Web addresses only: handing any other to the system could start a program. */
export function openInBrowser(address: unknown): void {
  if (typeof address !== 'string' || !/^https?:\/\//i.test(address)) return;
  shell.openExternal(address).catch(() => {});
}

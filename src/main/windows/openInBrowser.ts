import { shell } from 'electron';

/** Opens only `http` and `https` URLs. With any other URL, the system might start a program. */
export function openInBrowser(url: unknown): void {
  if (typeof url !== 'string' || !/^https?:\/\//i.test(url)) return;
  shell.openExternal(url).catch(() => {});
}

/** Longer lines of a game are noise; searching them would hold up the stream. */
const LONGEST_LINE = 2_000;
const LONGEST_TEXT = 160;

const ADDRESS = /[a-z][a-z0-9+.-]*:\/\/[^\s)]*/gi;
const WINDOWS_PATH = /[a-z]:\\[^\s)]*/gi;
const WEB_TOKEN = /eyJ[\w-]{10,}\.[\w-]+\.[\w-]+/g;
const LONG_RUN = /[\w-]{40,}/g;

const lastSegment = (address: string) => `…/${address.replace(/[?#].*$/s, '').replace(/^.*\//s, '')}`;

/** What a game says of its trouble, fit for logs and eyes: without addresses, paths and secrets. */
export function sanitizeDiagText(raw: unknown): string {
  const lines = raw === undefined || raw === null ? [] : String(raw as string).split(/\r?\n/);
  const first = lines.find((line) => line.trim() !== '') ?? '';
  return first
    .trim()
    .slice(0, LONGEST_LINE)
    .replace(ADDRESS, lastSegment)
    .replace(WINDOWS_PATH, '…')
    .replace(WEB_TOKEN, '…')
    .replace(LONG_RUN, '…')
    .replace(/\s+/g, ' ')
    .trim()
    .slice(0, LONGEST_TEXT);
}

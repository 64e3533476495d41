/** The browser that windows are drawn in: a whole one, or the headless shell where nobody sees them. */
export function findBrowser(options?: { display?: boolean }): string | undefined;
/** The same, which is installed where there is none. */
export function ensureBrowser(options?: { display?: boolean }): string;
/** Installs the browsers, fonts and screen tools that the journeys need, unless both browsers are there. */
export function ensureTestBrowsers(): void;
/** Electron's binary; null until `npm run electron` has fetched it. */
export function findElectron(): string | null;
/** Whether windows can be shown on this machine's own screen. */
export function hasDisplay(): boolean;
/** Whether windows can be tried out on a screen that nobody sees. */
export function hasVirtualScreen(): boolean;
/** The keys in a file of certificates, as a browser's switch wants them; empty without a file. */
export function certificateKeys(file: string | undefined): string;

/**
 * Returns the path of an installed browser. With `display: false` this is the headless shell, which can't
 * show windows.
 */
export function findBrowser(options?: { display?: boolean }): string | undefined;
/** Like `findBrowser`, but installs the browser if it is missing. */
export function ensureBrowser(options?: { display?: boolean }): string;
/**
 * Installs the browsers, fonts and screen tools that the end-to-end tests need, unless both browsers are
 * installed.
 */
export function ensureTestBrowsers(): void;
/** Returns the path of Electron's executable. Null if `npm run electron` hasn't downloaded it yet. */
export function findElectron(): string | null;
/** Whether this computer has a display that can show windows. */
export function hasDisplay(): boolean;
/** Whether the tools are installed that start a virtual screen, on which tests can open windows. */
export function canStartVirtualScreen(): boolean;
/**
 * Hashes the public keys of the certificates in a file, in the form of Chromium's switch
 * `ignore-certificate-errors-spki-list`. Returns "" if there is no file.
 */
export function getTrustedCertificateHashes(file: string | undefined): string;

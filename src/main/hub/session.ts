/** The signed-in account as the main process knows it: in memory only, never on disk, never in a log. */
export interface Session {
  /** The account's access token, the Bearer token of every server call. */
  readonly token: string | null;
  readonly userId: string | null;
  /** Anything but a non-empty text signs out. */
  setToken(token: unknown): void;
  /** Asks the launcher page for a fresh token, at most every 30 s. */
  requestRefresh(): void;
}

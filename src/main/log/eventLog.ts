/** The launcher's diary, `gift-feed.log`: one JSON line an event. */
export interface EventLog {
  log(event: string, fields?: Record<string, unknown>): void;
  /** Writes at once what is still waiting; called before the process ends. */
  flush(): void;
}

import { fieldsOf, textOf } from '../../../shared/fields.ts';

/** Widgets cut a name there. */
const NAME_LENGTH = 64;

export interface ToldViewers {
  /** A gift, like or follow that pages have heard of. */
  note(event: unknown): void;
  /** The same, without a name that no page can have from there. */
  withKnownSender(request: unknown): unknown;
}

/**
 * Whom the web link has told its pages of, by handle and nickname, for as long as the launcher runs: kings and bidders
 * wait for hours. Anybody can speak on its line, and the game shows the name to the whole stream.
 */
export function createToldViewers(): ToldViewers {
  const names = new Set<string>();
  return {
    note(event) {
      const { sender, nickname } = fieldsOf(event);
      for (const name of [sender, nickname]) if (textOf(name)) names.add(String(name).slice(0, NAME_LENGTH));
    },
    withKnownSender(request) {
      const { sender, ...rest } = fieldsOf(request);
      return names.has(textOf(sender) ?? '') ? request : rest;
    },
  };
}

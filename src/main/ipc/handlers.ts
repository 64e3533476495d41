import type { WebContents } from 'electron';
import type { Answer, EventChannel, Events, InvokeChannel, SendChannel } from '../../shared/channels.ts';

/**
 * Who sent a message. What comes up a child's pipe or in from a link surface has no page: it always
 * counts as gone, so that answers to it are dropped and no check for a certain window accepts it.
 */
export interface Sender {
  readonly page: WebContents | null;
  /** The game whose page has sent it, in whichever process. */
  readonly gameId?: string | undefined;
  /** Through the web link: anybody who has seen its address can speak there. */
  readonly isFromWeb?: true;
  isGone(): boolean;
  /** Tells the sender's page; dropped when the page has gone. */
  reply<C extends EventChannel>(channel: C, ...args: Events[C]): void;
}

/** Arguments come from outside: a handler reads each of them through a `readX(raw: unknown)`. */
export type SendHandlers = {
  [C in SendChannel]: (sender: Sender, ...args: unknown[]) => void;
};

/** An invoke handler never rejects: it answers its channel's refusal. */
export type InvokeHandlers = {
  [C in InvokeChannel]: (sender: Sender, ...args: unknown[]) => Answer<C> | Promise<Answer<C>>;
};

/** Every channel has its handler, or the launcher does not compile. */
export type Handlers = SendHandlers & InvokeHandlers;

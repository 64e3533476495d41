import type { WebContents } from 'electron';
import type {
  Answer,
  EventChannel,
  Events,
  InvokeChannel,
  SendChannel,
  UNHANDLED_CHANNELS,
} from '../../shared/channels.ts';

/**
 * Who sent a message. What comes up a child's pipe or in from a link surface has no page: it always
 * counts as gone, so that answers to it are dropped and no check for a certain window accepts it.
 */
export interface Sender {
  readonly page: WebContents | null;
  /** The game whose page has sent it, in whichever process. */
  readonly gameId?: string | undefined;
  isGone(): boolean;
  /** Tells the sender's page; dropped when the page has gone. */
  reply<C extends EventChannel>(channel: C, ...args: Events[C]): void;
}

/** All but the few that the bridge offers and nobody answers. */
export type Handled<C extends string> = Exclude<C, (typeof UNHANDLED_CHANNELS)[number]>;

/** Arguments come from outside: a handler reads each of them through a `readX(raw: unknown)`. */
export type SendHandlers = {
  [C in Handled<SendChannel>]: (sender: Sender, ...args: unknown[]) => void;
};

/** An invoke handler never rejects: it answers its channel's refusal. */
export type InvokeHandlers = {
  [C in Handled<InvokeChannel>]: (sender: Sender, ...args: unknown[]) => Answer<C> | Promise<Answer<C>>;
};

/** Every channel has its handler, or the launcher does not compile. */
export type Handlers = SendHandlers & InvokeHandlers;

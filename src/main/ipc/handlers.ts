import type { WebContents } from 'electron';
import type {
  InvokeResult,
  EventChannel,
  MessagesFromMain,
  InvokeChannel,
  SendChannel,
} from '../../shared/channels.ts';

/**
 * The sender of a message. If it comes from a child process or from a link, `page` is null and `isGone`
 * returns true: replies are dropped, and checks for a certain window reject the message.
 */
export interface MessageSender {
  readonly page: WebContents | null;
  /** The id of the game whose page has sent the message, in whichever process it runs. */
  readonly gameId?: string | undefined;
  /**
   * Set if the message comes from the hosted link. Anybody who knows the link's URL can send messages there.
   */
  readonly isFromHostedLink?: true;
  isGone(): boolean;
  /** Sends a message to the sender's page. Dropped if that page was closed. */
  reply<C extends EventChannel>(channel: C, ...args: MessagesFromMain[C]): void;
}

/**
 * Handlers of one-way messages. The arguments come from outside the process: never trust their types, but
 * read each with a function such as `readX(raw: unknown)`.
 */
export type SendHandlers = {
  [C in SendChannel]: (sender: MessageSender, ...args: unknown[]) => void;
};

/**
 * Handlers of messages that get a response. If one refuses or fails, it returns the channel's fallback
 * response instead of rejecting.
 */
export type InvokeHandlers = {
  [C in InvokeChannel]: (
    sender: MessageSender,
    ...args: unknown[]
  ) => InvokeResult<C> | Promise<InvokeResult<C>>;
};

/** The handlers of all channels. If one is missing, the launcher doesn't compile. */
export type Handlers = SendHandlers & InvokeHandlers;

import { createContext, useContext } from 'react';
import type { ChatMessage, NameDecorations } from '../../../data/community/chatProtocol.ts';

/** The user whose profile card is open, and the button that has opened it. */
export interface OpenedProfile extends NameDecorations {
  name: string;
  isMe: boolean;
  clickedButton: HTMLElement;
}

/**
 * What all message rows share. A new object renders every row again, so it may only change when one of its
 * values does.
 */
export interface MessageRowContextValue {
  myId: string | null;
  myName: string | null;
  isAdmin: boolean;
  canReply: boolean;
  canReact: boolean;
  canDeleteOwn: boolean;
  /** The names that are highlighted in messages. */
  highlightedNames: readonly string[];
  onReport: (message: ChatMessage) => void;
  onBan: (message: ChatMessage) => void;
  onDelete: (message: ChatMessage) => void;
  onReply: (message: ChatMessage) => void;
  onEdit: (message: ChatMessage) => void;
  /** Moves an unsent message back into the message field. */
  onEditUnsent: (nonce: string) => void;
  onJumpToMessage: (id: string) => void;
  onOpenProfile: (profile: OpenedProfile) => void;
}

export const MessageRowContext = createContext<MessageRowContextValue | null>(null);

export function useMessageRowContext(): MessageRowContextValue {
  const contextValue = useContext(MessageRowContext);
  if (!contextValue) throw new Error('A message is drawn in a list of messages');
  return contextValue;
}

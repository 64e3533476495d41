import { createContext, useContext } from 'react';
import type { ChatMessage, NameDecorations } from '../../../data/community/chatProtocol.ts';

/** Whose profile is shown, and by which button. */
export interface ShownProfile extends NameDecorations {
  name: string;
  isMe: boolean;
  button: HTMLElement;
}

/** What all rows share. It is the same object until something in it changes: with it, every row is drawn again. */
export interface RowContext {
  myId: string | null;
  myName: string | null;
  isAdmin: boolean;
  canReply: boolean;
  canReact: boolean;
  canDeleteOwn: boolean;
  /** Names that may be mentioned in a message. */
  names: readonly string[];
  onReport: (message: ChatMessage) => void;
  onBan: (message: ChatMessage) => void;
  onDelete: (message: ChatMessage) => void;
  onReply: (message: ChatMessage) => void;
  onEdit: (id: string | null) => void;
  /** Takes an unsent message back into the composer. */
  onEditUnsent: (nonce: string) => void;
  onJump: (id: string) => void;
  onProfile: (profile: ShownProfile) => void;
}

export const Rows = createContext<RowContext | null>(null);

export function useRows(): RowContext {
  const rows = useContext(Rows);
  if (!rows) throw new Error('A message is drawn in a list of messages');
  return rows;
}

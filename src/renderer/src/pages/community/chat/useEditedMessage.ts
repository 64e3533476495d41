import { useDraft } from '../../../data/community/drafts.ts';

interface EditedMessage {
  /** The id of the message that the streamer is editing, or null. */
  editedId: string | null;
  /** Its new text. */
  text: string;
  edit: (id: string, text: string) => void;
  cancel: () => void;
  /** Call this when the text has been saved. Does nothing if the streamer is already editing another message. */
  finish: () => void;
}

/** The message that the streamer is editing in a channel. Like other drafts, it is kept when the page changes. */
export function useEditedMessage(channel: string): EditedMessage {
  // For example: "812 Live at ten". 812 is the message's id.
  const [draft, writeDraft, removeSent] = useDraft(`chat ${channel} edit`);
  const [editedId = ''] = draft.split(' ', 1);
  return {
    editedId: editedId || null,
    text: draft.slice(editedId.length + 1),
    edit: (id, text) => writeDraft(`${id} ${text}`),
    cancel: () => writeDraft(''),
    finish: () => removeSent(draft),
  };
}

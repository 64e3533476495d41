import { useStreamer } from '../account/accountSession.ts';
import { createStore, useStore } from '../createStore.ts';
import { readStoredText, writeStoredText } from '../storedText.ts';

const drafts = createStore<Readonly<Record<string, string>>>({});

/**
 * Keeps a text that the streamer is writing until it has been sent, even if the page is closed or the
 * launcher restarts. `removeSent` removes the sent text from the draft.
 */
export function useDraft(
  name: string,
): readonly [text: string, write: (text: string) => void, removeSent: (sentText: string) => void] {
  const key = `zl-community-draft:${useStreamer().userId}/${name}`;
  const readDraft = (allDrafts = drafts.get()) => allDrafts[key] ?? readStoredText(key) ?? '';
  const writeDraft = (text: string) => {
    drafts.change({ [key]: text });
    writeStoredText(key, text || null);
  };
  return [
    useStore(drafts, readDraft),
    writeDraft,
    (sentText) => {
      // The streamer may have written more while the text was being sent. Keep that part.
      const text = readDraft();
      writeDraft(text.startsWith(sentText) ? text.slice(sentText.length).trimStart() : text);
    },
  ];
}

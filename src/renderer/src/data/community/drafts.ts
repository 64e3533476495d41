import { useStreamer } from '../account/accountSession.ts';
import { createStore, useStore } from '../createStore.ts';
import { readStoredText, writeStoredText } from '../storedText.ts';

const drafts = createStore<Readonly<Record<string, string>>>({});

/**
 * What a streamer has begun to write is there until it is sent, also when they look elsewhere meanwhile, or start the
 * launcher again because of what they are about to report.
 */
export function useDraft(
  name: string,
): readonly [text: string, write: (text: string) => void, takeOut: (sent: string) => void] {
  const key = `zl-community-draft:${useStreamer().userId}/${name}`;
  const read = (all = drafts.get()) => all[key] ?? readStoredText(key) ?? '';
  const write = (text: string) => {
    drafts.change({ [key]: text });
    writeStoredText(key, text || null);
  };
  return [
    useStore(drafts, read),
    write,
    (sent) => {
      // They may have written on while it was on its way.
      const text = read();
      write(text.startsWith(sent) ? text.slice(sent.length).trimStart() : text);
    },
  ];
}

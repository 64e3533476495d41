import { useStreamer } from '../account/accountSession.ts';
import { createStore, useStore } from '../createStore.ts';

const drafts = createStore<Readonly<Record<string, string>>>({});

/** What a streamer has begun to write is there until it is sent, also when they look elsewhere meanwhile. */
export function useDraft(name: string): readonly [text: string, write: (text: string) => void] {
  const key = `${useStreamer().userId}/${name}`;
  return [useStore(drafts, (all) => all[key] ?? ''), (text) => drafts.change({ [key]: text })];
}

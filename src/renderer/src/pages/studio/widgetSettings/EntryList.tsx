import { Fragment, type ReactNode, useState } from 'react';

interface KeyedEntry {
  key: number;
  content: string;
}

let nextKey = 0;

/**
 * Returns the entries of the new list. An entry keeps its key if its content occurs once in both lists, or if only
 * its content has changed. New entries are always added at the end.
 */
function keepKeys(previousEntries: readonly KeyedEntry[], newContents: readonly string[]): KeyedEntry[] {
  const previousContents = previousEntries.map(({ content }) => content);
  const occursOnce = (contents: readonly string[], content: string) =>
    contents.indexOf(content) === contents.lastIndexOf(content);
  let previousIndex = -1;
  return newContents.map((content) => {
    previousIndex += 1;
    // Skip the entries that have been removed before this one.
    if (occursOnce(previousContents, content) && occursOnce(newContents, content))
      previousIndex = Math.max(previousIndex, previousContents.indexOf(content));
    return { key: previousEntries[previousIndex]?.key ?? nextKey++, content };
  });
}

interface EntryListProps {
  /** What each entry shows. */
  contents: readonly unknown[];
  /** Renders an entry. The first one has the number 1. */
  renderEntry: (entryNumber: number) => ReactNode;
}

/**
 * Renders the entries of a widget's list, such as its prizes. Entries have no ids, only numbers, and the next ones
 * move up when one is removed. That may happen on another computer while the streamer is typing. So entries are
 * recognised by their content: otherwise the typed text would replace that of the next entry.
 */
export function EntryList({ contents, renderEntry }: EntryListProps) {
  const [entries, setEntries] = useState<readonly KeyedEntry[]>([]);
  const newContents = contents.map((content) => JSON.stringify(content));
  if (newContents.join('\n') !== entries.map(({ content }) => content).join('\n'))
    setEntries(keepKeys(entries, newContents));
  return (
    <ol className="flex flex-col gap-1.5">
      {entries.map(({ key }, index) => (
        <Fragment key={key}>{renderEntry(index + 1)}</Fragment>
      ))}
    </ol>
  );
}

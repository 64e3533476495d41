import type { ReactNode } from 'react';
import { flushSync } from 'react-dom';
import { Button } from '../../../ui/Button.tsx';
import { IconButton } from '../../../ui/IconButton.tsx';
import { useTranslator } from '../../../i18n/index.ts';

interface EntryRowProps {
  /** What the button at its end does, or why it can't. */
  remove?: { label: string; disabled: boolean; onClick: () => void };
  /** A second line, under the first. */
  more?: ReactNode;
  children: ReactNode;
}

/** One of the numbered entries that a widget is made of. */
export const EntryRow = ({ remove, more, children }: EntryRowProps) => (
  <li className="flex flex-col gap-2 rounded-xl border border-white/5 bg-white/3 p-2">
    <div className="flex items-center gap-2">
      {children}
      {remove && <IconButton icon="trash" danger type="button" {...remove} />}
    </div>
    {more}
  </li>
);

interface AddEntryProps {
  label: string;
  count: number;
  max: number;
  onAdd: () => void;
}

export function AddEntry({ label, count, max, onAdd }: AddEntryProps) {
  const t = useTranslator();
  const isFull = count >= max;
  return (
    <Button
      icon="plus"
      type="button"
      disabled={isFull}
      onClick={({ currentTarget: button }) => {
        const { top } = button.getBoundingClientRect();
        flushSync(onAdd);
        // What is new stands above it: the next press would land there.
        button.closest('.overflow-y-auto')?.scrollBy(0, button.getBoundingClientRect().top - top);
      }}
      className="w-full border-dashed! bg-transparent!"
    >
      {isFull ? `${label} ${t('studio.common.max', { max })}` : label}
    </Button>
  );
}

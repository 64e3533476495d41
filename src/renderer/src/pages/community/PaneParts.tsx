import { type KeyboardEvent, type ReactNode } from 'react';
import type { BoardAuthor } from '../../data/community/board.ts';
import type { Failure } from '../../data/community/createSendOnce.ts';
import { Icon } from '../../icons/Icon.tsx';
import { momentTime, useTranslator } from '../../i18n/index.ts';
import { AvatarInitial } from '../../people/AvatarInitial.tsx';
import { classes } from '../../ui/classes.ts';
import { TextArea } from '../../ui/TextArea.tsx';
import { communityErrorText } from './communityErrorText.ts';

export const AdminChip = ({ label }: { label: string }) => (
  <span className="inline-flex shrink-0 items-center gap-1 rounded-md bg-white px-1.5 py-0.5 text-[10px] leading-none font-bold text-black">
    <Icon name="bolt" strokeWidth={2.5} className="size-2.5" />
    {label}
  </span>
);

export const AuthorAvatar = ({ name, staff = false }: { name: string; staff?: boolean }) =>
  staff ? (
    <span
      aria-hidden
      className="flex size-8 shrink-0 items-center justify-center rounded-full bg-white text-black"
    >
      <Icon name="bolt" strokeWidth={2} className="size-4" />
    </span>
  ) : (
    <AvatarInitial name={name} />
  );

export function AuthorLine({ author, at }: { author: BoardAuthor; at: string }) {
  const t = useTranslator();
  return (
    <span className="flex min-w-0 flex-wrap items-center gap-1.5 text-[11px] text-gray-400">
      <span className="font-semibold wrap-anywhere text-gray-200">{author.name}</span>
      {author.admin && <AdminChip label={t('community.list.admin')} />}
      <span>· {momentTime(at, t.locale)}</span>
    </span>
  );
}

export function FailureLine({ failure }: { failure: Failure | null }) {
  const t = useTranslator();
  return failure && <AlertLine>{communityErrorText(t, failure)}</AlertLine>;
}

export const AlertLine = ({ children }: { children: ReactNode }) => (
  <p role="alert" className="flex items-start gap-2 text-xs leading-relaxed wrap-anywhere text-[#f87171]">
    <Icon name="warning" strokeWidth={2} className="mt-0.5 size-3.5 shrink-0" />
    {children}
  </p>
);

/** Grey rows where a list will stand. */
export const Placeholders = ({ count, className }: { count: number; className: string }) =>
  Array.from({ length: count }, (_, index) => (
    <div key={index} aria-hidden className={classes('animate-pulse rounded-xl bg-white/5', className)} />
  ));

interface ReplyBoxProps {
  text: string;
  onText: (text: string) => void;
  placeholder: string;
  maxLength: number;
  disabled: boolean;
  onSend: () => void;
  /** The buttons. */
  children: ReactNode;
}

/** Enter sends, Shift with Enter begins a line. */
export function ReplyBox({ text, onText, placeholder, onSend, children, ...rest }: ReplyBoxProps) {
  const press = (event: KeyboardEvent) => {
    // A keyboard that composes its characters ends a word with the same key.
    if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return;
    event.preventDefault();
    onSend();
  };
  return (
    <div className="flex flex-col gap-2">
      <TextArea
        rows={2}
        value={text}
        placeholder={placeholder}
        aria-label={placeholder}
        onChange={({ target }) => onText(target.value)}
        onKeyDown={press}
        {...rest}
      />
      <div className="flex flex-wrap justify-end gap-2">{children}</div>
    </div>
  );
}

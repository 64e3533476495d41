import { memo } from 'react';
import { dayLabel } from '../../../data/community/chatTimes.ts';
import { Icon } from '../../../icons/Icon.tsx';
import { useTranslator } from '../../../i18n/index.ts';
import { Button } from '../../../ui/Button.tsx';
import { useNow } from '../useNow.ts';
import { hasSameRows, type ChatListRow } from './chatListRows.ts';
import { MessageRow } from './MessageRow.tsx';

const MINUTE_MS = 60_000;

interface MessageChunkProps {
  /** The rows of this part. */
  rows: readonly ChatListRow[];
  /** The id of the message that the streamer is editing. */
  editedId: string | null;
  /** The id of the message that the streamer has just jumped to. */
  highlightedId: string | null;
  /** Whether this is the last part of the list. */
  isLast: boolean;
  onToggleHiddenGroup: (groupId: string) => void;
}

/**
 * A part of the message list. The browser skips layout and painting for parts outside the window. The padding
 * at the top makes room for the buttons of the first message, which stick out above it.
 */
export const MessageChunk = memo(
  function MessageChunk({ rows, editedId, highlightedId, isLast, onToggleHiddenGroup }: MessageChunkProps) {
    const tabStopRowKey = isLast ? rows.findLast(({ kind }) => kind === 'message')?.key : undefined;
    return (
      <div
        data-stretch
        className="pointer-events-none -mt-8 min-w-0 pt-8 [contain-intrinsic-size:auto_1500px] [content-visibility:auto] *:pointer-events-auto"
      >
        {rows.map((row) =>
          row.kind === 'day' ? (
            <DaySeparator key={row.key} at={row.at} />
          ) : row.kind === 'hidden' ? (
            <HiddenMessagesRow
              key={row.key}
              count={row.count}
              isOpen={row.isOpen}
              onToggle={() => onToggleHiddenGroup(row.id)}
            />
          ) : (
            <MessageRow
              key={row.key}
              message={row.message}
              showsSender={row.showsSender}
              isFromBlockedUser={row.isFromBlockedUser}
              isEditing={editedId === row.key}
              isHighlighted={highlightedId === row.key}
              hasQuotedMessage={row.hasQuotedMessage}
              isQuotedUserBlocked={row.isQuotedUserBlocked}
              isTabStop={row.key === tabStopRowKey}
            />
          ),
        )}
      </div>
    );
  },
  ({ rows, ...props }, nextProps) =>
    (Object.keys(props) as (keyof typeof props)[]).every((name) => props[name] === nextProps[name]) &&
    hasSameRows(rows, nextProps.rows),
);

function DaySeparator({ at }: { at: string }) {
  const t = useTranslator();
  const now = useNow(MINUTE_MS);
  const [today, yesterday] = [t('community.list.today'), t('community.list.yesterday')];
  const label = dayLabel(at, t.locale, { now, today, yesterday });
  return (
    <div
      role="separator"
      aria-label={label}
      className="mx-4 mt-4 flex items-center gap-3 text-[11px] font-semibold text-gray-400 before:h-px before:flex-1 before:bg-white/8 after:h-px after:flex-1 after:bg-white/8"
    >
      {label}
    </div>
  );
}

interface HiddenMessagesRowProps {
  count: number;
  isOpen: boolean;
  onToggle: () => void;
}

/** Stands for a group of hidden messages from blocked users. The button shows or hides them. */
function HiddenMessagesRow({ count, isOpen, onToggle }: HiddenMessagesRowProps) {
  const t = useTranslator();
  return (
    <div className="mt-2 flex flex-wrap items-center gap-2 px-4 text-xs text-gray-400">
      <Icon name="eyeOff" className="mx-2 size-4 shrink-0" />
      {t('community.list.hidden', { count })}
      <Button variant="ghost" size="sm" onClick={onToggle}>
        {t(isOpen ? 'community.list.hide' : 'community.list.show')}
      </Button>
    </div>
  );
}

import { countLabel } from '../../data/community/chatTimes.ts';
import { classes } from '../../ui/classes.ts';

interface UnreadBadgeProps {
  count: number;
  mentions: number;
  /** Whether the server has more unread messages than `count`. */
  isCapped?: boolean;
  title?: string;
}

/** The number of mentions or, if there are none, of unread messages. */
export const UnreadBadge = ({ count, mentions, isCapped = false, title }: UnreadBadgeProps) =>
  (mentions > 0 || count > 0) && (
    <span
      {...(title && { title, 'aria-label': title, role: 'img' })}
      className={classes(
        'inline-flex h-[18px] min-w-[18px] shrink-0 items-center justify-center rounded-full px-1.5 text-[11px] leading-none font-bold tabular-nums',
        mentions > 0 ? 'bg-white text-black' : 'bg-white/14 text-gray-200',
      )}
    >
      {mentions > 0 ? `@${countLabel(mentions)}` : countLabel(count, isCapped)}
    </span>
  );

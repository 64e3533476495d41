import type { SupportTicket } from '../../../data/community/tickets.ts';
import { momentTime, useTranslator } from '../../../i18n/index.ts';
import { Button } from '../../../ui/Button.tsx';
import { classes } from '../../../ui/classes.ts';
import { TicketCategoryIcon } from './TicketCategoryIcon.tsx';

interface TicketRowProps {
  ticket: SupportTicket;
  isStaffView: boolean;
  isDisabled: boolean;
  onOpen: () => void;
  onStatusChange: (status: 'open' | 'closed') => void;
}

export function TicketRow({ ticket, isStaffView, isDisabled, onOpen, onStatusChange }: TicketRowProps) {
  const t = useTranslator();
  const { id, subject, category, status, name, unread, updatedAt } = ticket;
  const isClosed = status === 'closed';
  return (
    <li className="flex items-center gap-3 rounded-xl border border-white/8 bg-zl-panel pr-3 hover:border-white/20">
      <button
        type="button"
        onClick={onOpen}
        className="focus-ring flex min-w-0 flex-1 items-center gap-3 rounded-xl p-3 text-left"
      >
        <TicketCategoryIcon category={category} />
        <span className="min-w-0 flex-1">
          <span
            title={subject}
            className={classes(
              'line-clamp-1 text-[13px] wrap-anywhere',
              unread ? 'font-bold text-white' : 'text-gray-200',
            )}
          >
            {subject}
          </span>
          <span className="block text-[11px] wrap-anywhere text-gray-400">
            {[
              `#${id}`,
              t(`community.tickets.category.${category}`),
              ...(isStaffView ? [name] : []),
              momentTime(updatedAt, t.locale),
            ].join(' · ')}
          </span>
        </span>
        {!isStaffView && (
          <span className="shrink-0 text-[11px] font-semibold text-gray-300">
            {t(`community.tickets.status.${status}`)}
          </span>
        )}
        {unread && !(isStaffView && isClosed) && (
          <span aria-hidden className="size-2 shrink-0 rounded-full bg-[#38bdf8]" />
        )}
      </button>
      {isStaffView && (
        <Button
          size="sm"
          variant={isClosed ? 'ghost' : 'secondary'}
          icon={isClosed ? 'undo' : 'check'}
          disabled={isDisabled}
          onClick={() => onStatusChange(isClosed ? 'open' : 'closed')}
        >
          {t(isClosed ? 'community.tickets.reopen' : 'community.tickets.done')}
        </Button>
      )}
    </li>
  );
}

import type { BoardPostStatus } from '../../../data/community/board.ts';
import { useTranslator } from '../../../i18n/index.ts';

export const boardStatusDots: Readonly<Record<BoardPostStatus, string>> = {
  open: '#9ca3af',
  planned: '#38bdf8',
  progress: '#fbbf24',
  done: '#10b981',
  declined: '#4b5563',
};

export const BoardStatusDot = ({ status }: { status: BoardPostStatus }) => (
  <span
    aria-hidden
    className="size-2 shrink-0 rounded-full"
    style={{ background: boardStatusDots[status] }}
  />
);

export function BoardStatusPill({ status }: { status: BoardPostStatus }) {
  const t = useTranslator();
  return (
    <span className="inline-flex items-center gap-1.5 rounded-full border border-white/10 bg-white/5 px-2 py-0.5 text-[11px] font-semibold text-gray-200">
      <BoardStatusDot status={status} />
      {t(`community.board.status.${status}`)}
    </span>
  );
}

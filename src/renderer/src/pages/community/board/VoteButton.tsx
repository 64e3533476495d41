import type { BoardPost } from '../../../data/community/board.ts';
import { Icon } from '../../../icons/Icon.tsx';
import { useTranslator } from '../../../i18n/index.ts';
import { classes } from '../../../ui/classes.ts';

interface VoteButtonProps {
  post: BoardPost;
  onVote: () => void;
  large?: boolean;
}

export function VoteButton({ post: { voted, votes }, onVote, large = false }: VoteButtonProps) {
  const t = useTranslator();
  const label = t(voted ? 'community.board.unvote' : 'community.board.vote');
  return (
    <button
      type="button"
      aria-pressed={voted}
      aria-label={`${label} (${votes})`}
      title={label}
      onClick={(event) => {
        event.stopPropagation();
        onVote();
      }}
      className={classes(
        'press-97 focus-ring flex shrink-0 flex-col items-center justify-center rounded-lg border font-bold tabular-nums',
        large ? 'size-14 text-base' : 'size-11 text-xs',
        voted
          ? 'border-white bg-white text-black'
          : 'border-white/10 bg-white/5 text-gray-200 hover:border-white/30 hover:text-white',
      )}
    >
      <Icon name="chevronUp" strokeWidth={2.5} className={large ? 'size-4' : 'size-3.5'} />
      {votes}
    </button>
  );
}

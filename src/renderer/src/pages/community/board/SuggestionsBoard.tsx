import { useStableRows } from '../../../app/useValueFrozenDuringInteraction.ts';
import {
  type IdeaBoard,
  type BoardPost,
  boardPostStatuses,
  boardSorts,
  createIdeaBoard,
} from '../../../data/community/board.ts';
import { useChatState } from '../../../data/community/community.ts';
import { useStore } from '../../../data/createStore.ts';
import { Icon } from '../../../icons/Icon.tsx';
import { pluralText, useTranslator } from '../../../i18n/index.ts';
import { Button } from '../../../ui/Button.tsx';
import { EmptyState } from '../../../ui/EmptyState.tsx';
import { SegmentedControl } from '../../../ui/SegmentedControl.tsx';
import { Select } from '../../../ui/Select.tsx';
import {
  SuggestionsOrTicketsHeader,
  SuggestionsOrTicketsPane,
  type NewEntryFormProps,
} from '../SuggestionsOrTicketsPane.tsx';
import { AuthorLine, FailureLine, LoadingPlaceholders } from '../SharedComponents.tsx';
import { BoardStatusPill, BoardStatusDot } from './BoardStatusPill.tsx';
import { NewPostForm } from './NewPostForm.tsx';
import { PostDetail } from './PostDetail.tsx';
import { VoteButton } from './VoteButton.tsx';

/** The suggestions for the product, on which users vote and comment. */
export const SuggestionsBoard = (props: NewEntryFormProps) => (
  <SuggestionsOrTicketsPane
    {...props}
    createModel={createIdeaBoard}
    renderList={(board) => <PostList board={board} />}
    renderEntry={(board, id) => <PostDetail board={board} id={id} />}
  />
);

function PostList({ board }: { board: IdeaBoard }) {
  const t = useTranslator();
  const { sort, filter, posts, hasMore, failure, loadedOptions, isFormOpen } = useStore(board.state);
  const isOnline = useChatState(({ conn }) => conn === 'online');
  const visiblePosts = useStableRows(posts, loadedOptions);
  return (
    <>
      <SuggestionsOrTicketsHeader
        icon="lightbulb"
        title={t('community.board.title')}
        intro={t('community.board.intro')}
        newLabel={t('community.board.new')}
        isFormOpen={isFormOpen}
        onNew={() => board.setFormOpen(true)}
      />
      {isFormOpen && <NewPostForm board={board} onClose={() => board.setFormOpen(false)} />}
      <div className="flex flex-wrap items-center justify-between gap-2">
        <SegmentedControl
          value={sort}
          onChange={(choice) => board.setListOptions({ sort: choice })}
          options={boardSorts.map((option) => ({
            value: option,
            label: t(`community.board.sort.${option}`),
          }))}
        />
        <Select
          label={t('community.board.admin.status')}
          value={filter}
          onChange={(choice) => board.setListOptions({ filter: choice })}
          options={[
            { value: 'all', label: t('community.board.filter.all') },
            ...boardPostStatuses.map((status) => ({
              value: status,
              label: t(`community.board.status.${status}`),
              icon: <BoardStatusDot status={status} />,
            })),
          ]}
          className="w-40"
        />
      </div>
      <FailureLine failure={failure} />
      {!visiblePosts && !failure && <LoadingPlaceholders count={3} className="h-24" />}
      {visiblePosts?.length === 0 && <EmptyState icon="lightbulb" title={t('community.board.empty')} />}
      {visiblePosts && visiblePosts.length > 0 && (
        <ul className="flex flex-col gap-2">
          {visiblePosts.map((post) => (
            <PostRow
              key={post.id}
              post={post}
              onOpen={() => board.open(post.id)}
              onVote={() => void board.vote(post.id)}
            />
          ))}
        </ul>
      )}
      {hasMore && (
        <Button
          variant="ghost"
          size="sm"
          disabled={!isOnline}
          className="self-center"
          onClick={() => void board.loadMore()}
        >
          {t('community.board.loadMore')}
        </Button>
      )}
    </>
  );
}

interface PostRowProps {
  post: BoardPost;
  onOpen: () => void;
  onVote: () => void;
}

function PostRow({ post, onOpen, onVote }: PostRowProps) {
  const t = useTranslator();
  return (
    <li className="relative flex gap-3 rounded-xl border border-white/8 bg-zl-panel p-3 hover:border-white/20">
      <VoteButton post={post} onVote={onVote} />
      <div className="flex min-w-0 flex-1 flex-col gap-1.5">
        {/* The title's button covers the whole row except the vote button. So a click anywhere opens the
            suggestion. */}
        <button
          type="button"
          onClick={onOpen}
          className="flex items-center gap-1.5 text-left text-sm font-bold text-white outline-hidden after:absolute after:inset-0 after:left-16 after:rounded-xl focus-visible:after:ring-2 focus-visible:after:ring-white/70"
        >
          {post.pinned && (
            <span title={t('community.board.pinned')} className="shrink-0">
              <Icon name="bolt" strokeWidth={2} className="size-3.5" />
            </span>
          )}
          <span title={post.title} className="line-clamp-1 wrap-anywhere">
            {post.title}
          </span>
        </button>
        <p
          title={post.body}
          className="line-clamp-2 text-xs leading-relaxed wrap-anywhere whitespace-pre-line text-gray-400"
        >
          {post.body.replace(/\n\s*\n/g, '\n')}
        </p>
        <div className="flex flex-wrap items-center gap-x-3 gap-y-1">
          <BoardStatusPill status={post.status} />
          <span className="text-[11px] text-gray-400">
            {pluralText(t, 'community.board.replies', post.replies)}
          </span>
          <AuthorLine author={post} at={post.at} />
        </div>
      </div>
    </li>
  );
}

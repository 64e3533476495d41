import { useState } from 'react';
import { useStableRows } from '../../../app/useValueFrozenDuringInteraction.ts';
import { type IdeaBoard, type BoardPost, boardPostStatuses } from '../../../data/community/board.ts';
import { useChatState } from '../../../data/community/community.ts';
import { useDraft } from '../../../data/community/drafts.ts';
import { useStore } from '../../../data/createStore.ts';
import { useTranslator } from '../../../i18n/index.ts';
import { Button } from '../../../ui/Button.tsx';
import { Card } from '../../../ui/Card.tsx';
import { IconButton } from '../../../ui/IconButton.tsx';
import { Select } from '../../../ui/Select.tsx';
import {
  AuthorAvatar,
  AuthorLine,
  FailureLine,
  LoadingPlaceholders,
  ReplyBox,
} from '../SharedComponents.tsx';
import { useFollowListEnd } from '../useFollowListEnd.ts';
import { BoardStatusPill, BoardStatusDot } from './BoardStatusPill.tsx';
import { VoteButton } from './VoteButton.tsx';

/** A suggestion with its replies. */
export function PostDetail({ board, id }: { board: IdeaBoard; id: string }) {
  const t = useTranslator();
  const openedPost = useStore(board.state, (state) => state.openEntry);
  const { me, conn } = useChatState();
  const isOnline = conn === 'online';
  const isAdmin = me?.admin === true;
  const { post = null, failure = null } = openedPost ?? {};
  const replies = useStableRows(openedPost?.replies ?? null);
  const replyField = useFollowListEnd(replies?.length);
  const canDelete = ({ userId }: { userId: string }) => isAdmin || (me !== null && userId === me.id);

  return (
    <>
      <header className="flex flex-wrap items-center gap-2">
        <Button variant="ghost" icon="arrowLeft" className="mr-auto -ml-3" onClick={board.close}>
          {t('community.board.back')}
        </Button>
        {post && isAdmin && (
          <>
            <Select
              size="sm"
              label={t('community.board.admin.status')}
              value={post.status}
              options={boardPostStatuses.map((status) => ({
                value: status,
                label: t(`community.board.status.${status}`),
                icon: <BoardStatusDot status={status} />,
              }))}
              onChange={(status) => void board.setStatus(id, status)}
              className="w-36"
            />
            <Button size="sm" disabled={!isOnline} onClick={() => void board.pin(id, !post.pinned)}>
              {t(post.pinned ? 'community.board.admin.unpin' : 'community.board.admin.pin')}
            </Button>
            {/* Separates the delete button from the others, because it deletes without a confirmation. */}
            <span aria-hidden className="mx-3 h-5 w-px bg-white/15" />
          </>
        )}
        {post && canDelete(post) && (
          <IconButton
            icon="trash"
            danger
            label={t('community.board.delete')}
            disabled={!isOnline}
            onClick={() => void board.deletePost(id)}
          />
        )}
      </header>
      {post ? (
        <Post post={post} onVote={() => void board.vote(id)} />
      ) : (
        !failure && <LoadingPlaceholders count={1} className="h-44" />
      )}
      {replies?.length === 0 && (
        <p className="py-4 text-center text-xs text-gray-400">{t('community.board.noReplies')}</p>
      )}
      {replies?.map((reply) => (
        <article key={reply.id} className="flex gap-3">
          <AuthorAvatar name={reply.name} isMe={reply.userId === me?.id} staff={reply.admin} />
          <div className="min-w-0 flex-1">
            <AuthorLine author={reply} at={reply.at} />
            <p className="mt-1 clip-accents text-[13px] leading-relaxed wrap-anywhere whitespace-pre-wrap text-gray-200">
              {reply.body}
            </p>
          </div>
          {canDelete(reply) && (
            <IconButton
              icon="trash"
              danger
              label={t('community.board.deleteReply')}
              disabled={!isOnline}
              className="self-start"
              onClick={() => void board.deleteReply(reply.id)}
            />
          )}
        </article>
      ))}
      <FailureLine failure={failure} />
      <div ref={replyField}>{post && <ReplyComposer board={board} id={id} isOnline={isOnline} />}</div>
    </>
  );
}

function Post({ post, onVote }: { post: BoardPost; onVote: () => void }) {
  const t = useTranslator();
  return (
    <Card className="flex gap-4 p-5">
      <VoteButton large post={post} onVote={onVote} />
      <div className="flex min-w-0 flex-1 flex-col gap-2">
        <div className="flex flex-wrap items-center gap-2">
          <BoardStatusPill status={post.status} />
          {post.pinned && (
            <span className="text-[11px] font-semibold text-gray-300">{t('community.board.pinned')}</span>
          )}
        </div>
        <h3 className="clip-accents text-base leading-snug font-bold wrap-anywhere text-white">
          {post.title}
        </h3>
        <AuthorLine author={post} at={post.at} />
        <p className="clip-accents text-[13px] leading-relaxed wrap-anywhere whitespace-pre-wrap text-gray-200">
          {post.body}
        </p>
      </div>
    </Card>
  );
}

interface ComposerProps {
  board: IdeaBoard;
  id: string;
  isOnline: boolean;
}

function ReplyComposer({ board, id, isOnline }: ComposerProps) {
  const t = useTranslator();
  const [text, setText, removeSent] = useDraft(`post/${id}`);
  const [isBusy, setIsBusy] = useState(false);
  const canSend = !isBusy && isOnline && text.trim() !== '';

  const send = async () => {
    if (!canSend) return;
    setIsBusy(true);
    if (await board.reply(text)) removeSent(text);
    setIsBusy(false);
  };

  return (
    <ReplyBox
      text={text}
      onText={setText}
      placeholder={t('community.board.reply.placeholder')}
      maxLength={1000}
      onSend={() => void send()}
    >
      <Button variant="primary" icon="send" disabled={!canSend} onClick={() => void send()}>
        {t('community.board.reply.send')}
      </Button>
    </ReplyBox>
  );
}

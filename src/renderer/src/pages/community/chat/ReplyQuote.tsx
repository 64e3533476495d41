import type { ChatReply } from '../../../data/community/chatProtocol.ts';
import { Icon } from '../../../icons/Icon.tsx';
import { useTranslator } from '../../../i18n/index.ts';

interface ReplyQuoteProps {
  reply: ChatReply;
  isBlocked: boolean;
  /** Scrolls to the quoted message. Null if that message isn't in the list. */
  onJump: (() => void) | null;
  tabIndex: number;
}

const LINE_CLASSES = 'flex max-w-full items-center gap-1.5 text-xs leading-4.5 text-gray-400';

/** Shown above a reply: the message that it replies to. */
export function ReplyQuote({ reply, isBlocked, onJump, tabIndex }: ReplyQuoteProps) {
  const t = useTranslator();
  const icon = <Icon name="reply" className="size-3 shrink-0" />;
  if (reply.gone || isBlocked) {
    return (
      <p className={`${LINE_CLASSES} italic`}>
        {icon}
        {t(reply.gone ? 'community.list.replyGone' : 'community.list.replyBlocked')}
      </p>
    );
  }
  const quote = (
    <>
      {icon}
      <bdi
        title={reply.name}
        className="line-clamp-1 max-w-44 shrink-0 font-semibold break-all text-gray-300"
      >
        {reply.name}
      </bdi>
      <bdi title={reply.text} className="line-clamp-1 min-w-0 break-all">
        {reply.text}
      </bdi>
    </>
  );
  return onJump ? (
    <button
      type="button"
      title={t('community.list.jumpTo')}
      aria-label={t('community.list.replyTo', { name: reply.name })}
      tabIndex={tabIndex}
      onClick={onJump}
      className={`focus-ring rounded-sm text-left hover:text-gray-200 ${LINE_CLASSES}`}
    >
      {quote}
    </button>
  ) : (
    <p className={LINE_CLASSES}>{quote}</p>
  );
}

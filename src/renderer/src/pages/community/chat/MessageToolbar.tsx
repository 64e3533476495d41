import type { ChatMessage } from '../../../data/community/chatProtocol.ts';
import { getCommunityClient } from '../../../data/community/community.ts';
import { useTranslator } from '../../../i18n/index.ts';
import { IconButton } from '../../../ui/IconButton.tsx';
import { type MenuItem, MessageMenu } from './MessageMenu.tsx';
import { ReactionPicker } from './Reactions.tsx';
import { useMessageRowContext } from './messageRowContext.ts';

interface MessageToolbarProps {
  message: ChatMessage;
  isBlocked: boolean;
  onMenuToggle: (isOpen: boolean) => void;
}

/**
 * The buttons of a message. They are above the right end of the message: on its first line, they would cover
 * links.
 */
export function MessageToolbar({ message, isBlocked, onMenuToggle }: MessageToolbarProps) {
  const t = useTranslator();
  const rowContext = useMessageRowContext();
  const client = getCommunityClient();
  const { userId, name, admin } = message;
  const isMine = userId === rowContext.myId;
  const isFromOtherUser = !isMine && !admin;
  const includeIf = (condition: boolean, item: MenuItem) => (condition ? [item] : []);
  const deleteItem: MenuItem = {
    key: 'delete',
    label: t('community.menu.delete'),
    icon: 'trash',
    isDanger: true,
    run: () => rowContext.onDelete(message),
  };
  const banItem: MenuItem = {
    key: 'ban',
    label: t('community.menu.ban', { name }),
    icon: 'lock',
    isDanger: true,
    run: () => rowContext.onBan(message),
  };
  const replyItem: MenuItem = {
    key: 'reply',
    label: t('community.menu.reply'),
    icon: 'reply',
    run: () => rowContext.onReply(message),
  };
  const items = [
    ...includeIf(rowContext.canReply, replyItem),
    ...includeIf(isMine && client.canEdit(message), {
      key: 'edit',
      label: t('community.menu.edit'),
      icon: 'pencil',
      run: () => rowContext.onEdit(message),
    }),
    ...includeIf(isFromOtherUser, {
      key: 'report',
      label: t('community.menu.report'),
      icon: 'warning',
      run: () => rowContext.onReport(message),
    }),
    ...includeIf(isFromOtherUser, {
      key: 'block',
      label: t(isBlocked ? 'community.menu.unblock' : 'community.menu.block', { name }),
      icon: isBlocked ? 'eye' : 'eyeOff',
      run: () => (isBlocked ? client.unblock(userId) : client.block(userId, name)),
    }),
    ...includeIf(rowContext.isAdmin || (isMine && rowContext.canDeleteOwn), deleteItem),
    ...includeIf(rowContext.isAdmin && isFromOtherUser, banItem),
  ];
  const quickItems = rowContext.isAdmin && isFromOtherUser ? [deleteItem, banItem] : [];
  if (items.length === 0 && !rowContext.canReact) return null;
  return (
    // The buttons stay visible when the beginning of a long message is scrolled out of the window.
    <div className="pointer-events-none absolute -top-7 right-3 bottom-0 z-10">
      <div className="pointer-events-auto sticky top-1 flex items-center gap-0.5 rounded-lg border border-white/10 bg-popup p-0.5">
        {rowContext.canReact && <ReactionPicker message={message} />}
        {rowContext.canReply && (
          <IconButton icon="reply" label={replyItem.label} type="button" onClick={replyItem.run} />
        )}
        {quickItems.length > 0 && <span aria-hidden className="mx-0.5 h-4 w-px bg-white/12" />}
        {quickItems.map(({ key, icon, label, run }) => (
          <IconButton key={key} icon={icon} label={label} type="button" danger onClick={run} />
        ))}
        {items.length > 0 && (
          <MessageMenu label={t('community.menu.label')} items={items} onOpenChange={onMenuToggle} />
        )}
      </div>
    </div>
  );
}

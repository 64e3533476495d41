import type { ChatMessage } from '../../../data/community/chatProtocol.ts';
import { getCommunityClient } from '../../../data/community/community.ts';
import { useTranslator } from '../../../i18n/index.ts';
import { IconButton } from '../../../ui/IconButton.tsx';
import { type MenuItem, MessageMenu } from './MessageMenu.tsx';
import { ReactionPicker } from './Reactions.tsx';
import { useSharedMessageRowProps } from './sharedMessageRowProps.ts';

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
  const sharedProps = useSharedMessageRowProps();
  const client = getCommunityClient();
  const { id, userId, name, admin } = message;
  const isMine = userId === sharedProps.myId;
  const isFromOtherUser = !isMine && !admin;
  const includeIf = (condition: boolean, item: MenuItem) => (condition ? [item] : []);
  const deleteItem: MenuItem = {
    key: 'delete',
    label: t('community.menu.delete'),
    icon: 'trash',
    isDanger: true,
    run: () => sharedProps.onDelete(message),
  };
  const banItem: MenuItem = {
    key: 'ban',
    label: t('community.menu.ban', { name }),
    icon: 'lock',
    isDanger: true,
    run: () => sharedProps.onBan(message),
  };
  const replyItem: MenuItem = {
    key: 'reply',
    label: t('community.menu.reply'),
    icon: 'reply',
    run: () => sharedProps.onReply(message),
  };
  const items = [
    ...includeIf(sharedProps.canReply, replyItem),
    ...includeIf(isMine && client.canEdit(message), {
      key: 'edit',
      label: t('community.menu.edit'),
      icon: 'pencil',
      run: () => sharedProps.onEdit(id),
    }),
    ...includeIf(isFromOtherUser, {
      key: 'report',
      label: t('community.menu.report'),
      icon: 'warning',
      run: () => sharedProps.onReport(message),
    }),
    ...includeIf(isFromOtherUser, {
      key: 'block',
      label: t(isBlocked ? 'community.menu.unblock' : 'community.menu.block', { name }),
      icon: isBlocked ? 'eye' : 'eyeOff',
      run: () => (isBlocked ? client.unblock(userId) : client.block(userId, name)),
    }),
    ...includeIf(sharedProps.isAdmin || (isMine && sharedProps.canDeleteOwn), deleteItem),
    ...includeIf(sharedProps.isAdmin && isFromOtherUser, banItem),
  ];
  const quickItems = sharedProps.isAdmin && isFromOtherUser ? [deleteItem, banItem] : [];
  if (items.length === 0 && !sharedProps.canReact) return null;
  return (
    // The buttons stay visible when the beginning of a long message is scrolled out of the window.
    <div className="pointer-events-none absolute -top-7 right-3 bottom-0 z-10">
      <div className="pointer-events-auto sticky top-1 flex items-center gap-0.5 rounded-lg border border-white/10 bg-popup p-0.5">
        {sharedProps.canReact && <ReactionPicker message={message} />}
        {sharedProps.canReply && (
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

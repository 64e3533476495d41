import type { ChatMessage } from '../../../data/community/chatProtocol.ts';
import { getCommunityClient } from '../../../data/community/community.ts';
import { useTranslator } from '../../../i18n/index.ts';
import { IconButton } from '../../../ui/IconButton.tsx';
import { type MenuItem, MessageMenu } from './MessageMenu.tsx';
import { ReactionPicker } from './Reactions.tsx';
import { useRows } from './rowActions.ts';

interface MessageToolbarProps {
  message: ChatMessage;
  isBlocked: boolean;
  onMenu: (isOpen: boolean) => void;
}

/**
 * The buttons of a message. They are above the right end of the message: on its first line, they would cover
 * links.
 */
export function MessageToolbar({ message, isBlocked, onMenu }: MessageToolbarProps) {
  const t = useTranslator();
  const rows = useRows();
  const client = getCommunityClient();
  const { id, userId, name, admin } = message;
  const isMine = userId === rows.myId;
  const isPeer = !isMine && !admin;
  const when = (condition: boolean, item: MenuItem) => (condition ? [item] : []);
  const remove: MenuItem = {
    key: 'delete',
    label: t('community.menu.delete'),
    icon: 'trash',
    isDanger: true,
    run: () => rows.onDelete(message),
  };
  const ban: MenuItem = {
    key: 'ban',
    label: t('community.menu.ban', { name }),
    icon: 'lock',
    isDanger: true,
    run: () => rows.onBan(message),
  };
  const reply: MenuItem = {
    key: 'reply',
    label: t('community.menu.reply'),
    icon: 'reply',
    run: () => rows.onReply(message),
  };
  const items = [
    ...when(rows.canReply, reply),
    ...when(isMine && client.canEdit(message), {
      key: 'edit',
      label: t('community.menu.edit'),
      icon: 'pencil',
      run: () => rows.onEdit(id),
    }),
    ...when(isPeer, {
      key: 'report',
      label: t('community.menu.report'),
      icon: 'warning',
      run: () => rows.onReport(message),
    }),
    ...when(isPeer, {
      key: 'block',
      label: t(isBlocked ? 'community.menu.unblock' : 'community.menu.block', { name }),
      icon: isBlocked ? 'eye' : 'eyeOff',
      run: () => (isBlocked ? client.unblock(userId) : client.block(userId, name)),
    }),
    ...when(rows.isAdmin || (isMine && rows.canDeleteOwn), remove),
    ...when(rows.isAdmin && isPeer, ban),
  ];
  const quick = rows.isAdmin && isPeer ? [remove, ban] : [];
  if (items.length === 0 && !rows.canReact) return null;
  return (
    // The buttons stay visible when the beginning of a long message is scrolled out of the window.
    <div className="pointer-events-none absolute -top-7 right-3 bottom-0 z-10">
      <div className="pointer-events-auto sticky top-1 flex items-center gap-0.5 rounded-lg border border-white/10 bg-popup p-0.5">
        {rows.canReact && <ReactionPicker message={message} />}
        {rows.canReply && <IconButton icon="reply" label={reply.label} type="button" onClick={reply.run} />}
        {quick.length > 0 && <span aria-hidden className="mx-0.5 h-4 w-px bg-white/12" />}
        {quick.map(({ key, icon, label, run }) => (
          <IconButton key={key} icon={icon} label={label} type="button" danger onClick={run} />
        ))}
        {items.length > 0 && (
          <MessageMenu label={t('community.menu.label')} items={items} onOpenChange={onMenu} />
        )}
      </div>
    </div>
  );
}

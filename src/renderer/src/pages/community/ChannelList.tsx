import { channelDisplayName, useChatState } from '../../data/community/community.ts';
import { isJoinableChannel } from '../../data/community/chatState.ts';
import { countLabel } from '../../data/community/chatTimes.ts';
import type { ChatChannel } from '../../data/community/chatProtocol.ts';
import { Icon, type IconName } from '../../icons/Icon.tsx';
import { useTranslator } from '../../i18n/index.ts';
import { classes } from '../../ui/classes.ts';
import { useTicketBadge } from './tickets/useTicketBadge.ts';
import { UnreadBadge } from './UnreadBadge.tsx';

export type CommunityPane = 'chat' | 'suggestions' | 'tickets';

const GROUPS = ['info', 'chat', 'feedback'] as const;
const ICONS: readonly IconName[] = [
  'megaphone',
  'community',
  'lifebuoy',
  'sparkles',
  'signal',
  'users',
  'lightbulb',
  'ticket',
];
const getChannelIcon = ({ icon }: ChatChannel): IconName =>
  ICONS.find((knownIcon) => knownIcon === icon) ?? 'community';

interface ChannelListProps {
  pane: CommunityPane;
  onSelectChannel: (channel: ChatChannel) => void;
  onOpenTickets: () => void;
  onOpenBlocked: () => void;
}

/**
 * The list of channels, followed by the entries for support tickets and blocked users. In a narrow window,
 * only the icons are shown.
 */
export function ChannelList({ pane, onSelectChannel, onOpenTickets, onOpenBlocked }: ChannelListProps) {
  const t = useTranslator();
  const { channels, current, presence, unread, proto, features, blocked } = useChatState();
  const getGroup = ({ group }: ChatChannel) => GROUPS.find((knownGroup) => knownGroup === group) ?? 'chat';
  return (
    <nav
      aria-label={t('community.channels.title')}
      className="flex w-58 shrink-0 flex-col border-r border-white/6 bg-zl-rail @max-[40rem]:w-13"
    >
      <div className="min-h-0 flex-1 overflow-y-auto px-2 py-3">
        {GROUPS.map((group) => {
          const groupChannels = channels.filter((channel) => getGroup(channel) === group);
          return (
            groupChannels.length > 0 && (
              <Group key={group} title={t(`community.groups.${group}`)}>
                {groupChannels.map((channel) => {
                  const { id, name } = channel;
                  const isChat = isJoinableChannel(channel);
                  const isCurrent = isChat ? pane === 'chat' && id === current : pane === 'suggestions';
                  const { count, mentions, capped } = unread[id] ?? { count: 0, mentions: 0, capped: false };
                  const hasUnread = isChat && !isCurrent && count > 0;
                  const label = channelDisplayName(t, id, name);
                  const presentCount = isCurrent ? presence[id] : undefined;
                  return (
                    <Entry
                      key={id}
                      icon={getChannelIcon(channel)}
                      label={label}
                      isCurrent={isCurrent}
                      isBold={hasUnread}
                      onClick={() => onSelectChannel(channel)}
                      accessibleName={
                        hasUnread
                          ? [
                              label,
                              t('community.channels.unread', { count }),
                              ...(mentions > 0
                                ? [t('community.channels.mentions', { count: mentions })]
                                : []),
                            ].join(', ')
                          : label
                      }
                    >
                      {hasUnread && <UnreadBadge count={count} mentions={mentions} isCapped={capped} />}
                      {presentCount !== undefined && (
                        <span
                          title={t('community.channels.here')}
                          className="text-[11px] text-gray-400 tabular-nums @max-[40rem]:hidden"
                        >
                          {presentCount}
                        </span>
                      )}
                    </Entry>
                  );
                })}
              </Group>
            )
          );
        })}
        {proto >= 2 && features.tickets && (
          <Group title={t('community.groups.support')}>
            <TicketsEntry isCurrent={pane === 'tickets'} onClick={onOpenTickets} />
          </Group>
        )}
      </div>
      {blocked.length > 0 && (
        <ul className="border-t border-white/6 p-2">
          <Entry icon="eyeOff" label={t('community.blocked.manage')} onClick={onOpenBlocked}>
            <span className="text-[11px] text-gray-400 tabular-nums @max-[40rem]:hidden">
              {blocked.length}
            </span>
          </Entry>
        </ul>
      )}
    </nav>
  );
}

function TicketsEntry(props: { isCurrent: boolean; onClick: () => void }) {
  const t = useTranslator();
  const count = useTicketBadge();
  return (
    <Entry icon="ticket" label={t('community.tickets.title')} {...props}>
      {count > 0 && (
        <span className="inline-flex h-[18px] min-w-[18px] items-center justify-center rounded-full bg-[#2563eb] px-1.5 text-[11px] leading-none font-bold text-white tabular-nums">
          {countLabel(count)}
        </span>
      )}
    </Entry>
  );
}

const Group = ({ title, children }: { title: string; children: React.ReactNode }) => (
  <section aria-label={title} className="mb-3 last:mb-0">
    <h3 className="px-2.5 pt-1 pb-1.5 text-[11px] leading-none font-semibold text-gray-500 @max-[40rem]:hidden">
      {title}
    </h3>
    <ul className="flex flex-col gap-px">{children}</ul>
  </section>
);

interface EntryProps {
  icon: IconName;
  label: string;
  /**
   * The name for screen readers. It also contains the number of unread messages, which is otherwise only
   * visible on the badge.
   */
  accessibleName?: string;
  isCurrent?: boolean;
  isBold?: boolean;
  onClick: () => void;
  children?: React.ReactNode;
}

const Entry = ({ icon, label, accessibleName = label, isCurrent, isBold, onClick, children }: EntryProps) => (
  <li>
    <button
      type="button"
      title={label}
      aria-label={accessibleName}
      aria-current={isCurrent ? 'page' : undefined}
      onClick={onClick}
      className={classes(
        'focus-ring relative flex min-h-8 w-full items-center gap-2.5 rounded-lg px-2.5 py-1.5 text-left transition-colors @max-[40rem]:justify-center @max-[40rem]:px-0',
        isCurrent
          ? 'bg-white/10 text-white'
          : isBold
            ? 'text-white hover:bg-white/5'
            : 'text-gray-400 hover:bg-white/5 hover:text-gray-200',
      )}
    >
      {/* Some icons are colored images. Show them in grey, like the others, unless the entry is selected. */}
      <Icon name={icon} className={classes('size-4 shrink-0', !isCurrent && 'grayscale')} />
      <span
        className={classes(
          'min-w-0 flex-1 text-[13px] leading-tight wrap-anywhere @max-[40rem]:hidden',
          isBold ? 'font-bold' : 'font-medium',
        )}
      >
        {label}
      </span>
      <span className="contents @max-[40rem]:*:absolute @max-[40rem]:*:-top-0.5 @max-[40rem]:*:-right-1">
        {children}
      </span>
    </button>
  </li>
);

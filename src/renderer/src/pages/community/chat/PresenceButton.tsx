import type { PresencePerson } from '../../../data/community/chatProtocol.ts';
import { Icon } from '../../../icons/Icon.tsx';
import { useTranslator } from '../../../i18n/index.ts';
import { AvatarInitial } from '../../../people/AvatarInitial.tsx';
import { PersonName } from '../../../people/PersonName.tsx';
import { DropDown } from '../../../ui/DropDown.tsx';
import { StatusDot } from '../../../ui/StatusDot.tsx';
import { ChatBadges } from '../ChatBadges.tsx';

interface PresenceButtonProps {
  count: number;
  people: readonly PresencePerson[];
  myName: string | null;
}

/** Shows how many users are in the channel. A click lists them. */
export function PresenceButton({ count, people, myName }: PresenceButtonProps) {
  const t = useTranslator();
  const unlistedCount = count - people.length;
  return (
    <DropDown
      label={t('community.channels.here')}
      buttonClass="focus-ring flex h-8 shrink-0 items-center gap-2 rounded-lg px-2.5 text-xs font-semibold text-gray-300 tabular-nums transition-colors hover:bg-white/8 hover:text-white aria-expanded:bg-white/10"
      renderButton={() => (
        <>
          <StatusDot tone="live" />
          {count}
          <Icon name="users" className="size-4" />
        </>
      )}
      className="w-72 p-2"
    >
      <p className="px-2 pt-1 pb-2 text-[11px] font-semibold text-gray-400">
        {t('community.channels.people')}
      </p>
      {people.length === 0 && (
        <p className="px-2 pb-2 text-xs text-gray-400">{t('community.channels.noOne')}</p>
      )}
      <ul>
        {people.map(({ name, badges, streamer, cosmetics }) => (
          <li key={name} className="flex items-center gap-2.5 rounded-lg px-2 py-1.5 text-[13px]">
            <AvatarInitial size="sm" name={name} frame={cosmetics?.frame} isMe={name === myName} />
            <span className="flex min-w-0 flex-wrap items-center gap-1.5">
              <PersonName name={name} cosmetics={cosmetics} />
              <ChatBadges {...(badges && { badges })} {...(streamer && { streamer })} />
            </span>
          </li>
        ))}
      </ul>
      {unlistedCount > 0 && (
        <p className="px-2 py-1.5 text-xs text-gray-400">
          {t('community.channels.peopleMore', { count: unlistedCount })}
        </p>
      )}
    </DropDown>
  );
}

import { Fragment } from 'react';
import type { LeagueMember, LeagueRecord } from '../../../data/progress/league.ts';
import { Icon } from '../../../icons/Icon.tsx';
import { pluralText, useTranslator } from '../../../i18n/index.ts';
import { AvatarInitial } from '../../../people/AvatarInitial.tsx';
import { classes } from '../../../ui/classes.ts';
import { IconButton } from '../../../ui/IconButton.tsx';

interface LeagueMemberListProps {
  group: NonNullable<LeagueRecord['group']>;
  /** Opens a streamer's room. */
  onVisit?: (handle: string) => void;
}

/**
 * The streamers in the group, the best first. Lines mark who moves to a higher or lower tier at the end of
 * the week.
 */
export const LeagueMemberList = ({ group, onVisit }: LeagueMemberListProps) => {
  const { members, promote: promotedCount, demote: demotedCount } = group;
  return (
    <ol className="flex flex-col gap-0.5">
      {members.map((member, index) => (
        <Fragment key={member.handle}>
          <LeagueMemberRow m={member} onVisit={onVisit} />
          {index + 1 === promotedCount && promotedCount < members.length && <LeagueZoneLine kind="up" />}
          {demotedCount > 0 && index + 1 === members.length - demotedCount && <LeagueZoneLine kind="down" />}
        </Fragment>
      ))}
    </ol>
  );
};

const MEDALS = ['#ffd166', '#c7cfda', '#d08a4e'];

function LeagueMemberRow({
  m: member,
  onVisit,
}: {
  m: LeagueMember;
  onVisit: ((handle: string) => void) | undefined;
}) {
  const t = useTranslator();
  return (
    <li
      aria-current={member.you || undefined}
      className={classes(
        'flex min-h-11 items-center gap-3 rounded-xl px-3 py-1.5 text-[13px]',
        member.you && 'bg-white/8 ring-1 ring-white/15 ring-inset',
      )}
    >
      <span
        className="w-6 shrink-0 text-center font-bold text-gray-400 tabular-nums"
        style={{ color: MEDALS[member.rank - 1] }}
      >
        {member.rank}
      </span>
      <AvatarInitial name={member.handle} isMe={member.you} />
      <span className="flex min-w-0 flex-1 flex-wrap items-center gap-x-2">
        <b translate="no" className="min-w-0 wrap-anywhere text-white">
          @{member.handle}
        </b>
        {member.you && <YouTag />}
      </span>
      <span className="text-right text-xs text-gray-400 @max-md:hidden">
        {pluralText(t, 'league.day', member.days)}
      </span>
      <span translate="no" className="w-20 shrink-0 text-right font-bold text-white tabular-nums">
        {member.xp.toLocaleString()} <span className="text-[11px] font-semibold text-gray-400">XP</span>
      </span>
      {onVisit && (
        <IconButton
          icon="home"
          label={t('league.visit')}
          aria-label={t('league.visitAria', { handle: member.handle })}
          onClick={() => onVisit(member.handle)}
          // The streamer's own row has an invisible button, so that the columns stay aligned.
          className={classes(member.you && 'invisible')}
        />
      )}
    </li>
  );
}

export function YouTag() {
  const t = useTranslator();
  return (
    <span className="rounded-full bg-white px-2 py-0.5 text-[10px] leading-none font-bold text-black">
      {t('league.you')}
    </span>
  );
}

/** The line between the members who move up or down a tier and the others. */
const LeagueZoneLine = ({ kind: direction }: { kind: 'up' | 'down' }) => {
  const t = useTranslator();
  return (
    <li
      aria-hidden
      className={classes(
        'flex items-center gap-2 px-3 py-1 text-[11px] font-bold',
        direction === 'up' ? 'text-live' : 'text-red-400',
      )}
    >
      <span className="h-px flex-1 bg-current opacity-40" />
      <Icon name={direction === 'up' ? 'chevronUp' : 'chevronDown'} strokeWidth={2.5} className="size-3.5" />
      {t(direction === 'up' ? 'league.zoneUp' : 'league.zoneDown')}
      <span className="h-px flex-1 bg-current opacity-40" />
    </li>
  );
};

import { useLayoutEffect, useRef } from 'react';
import { Icon } from '../../../icons/Icon.tsx';
import { useTranslator } from '../../../i18n/index.ts';
import { AvatarInitial } from '../../../people/AvatarInitial.tsx';
import { PersonName } from '../../../people/PersonName.tsx';
import { TitleChip } from '../../../people/TitleChip.tsx';
import { ChatBadges } from '../ChatBadges.tsx';
import type { OpenedProfile } from './messageRowContext.ts';

/** A card about a user. Opens beside the button that was clicked. */
export function ProfilePopover({ profile, onClose }: { profile: OpenedProfile; onClose: () => void }) {
  const t = useTranslator();
  const card = useRef<HTMLDivElement>(null);
  const { name, isMe, badges, streamer, cosmetics, clickedButton } = profile;
  useLayoutEffect(() => {
    card.current?.showPopover({ source: clickedButton });
    card.current?.focus({ preventScroll: true });
  }, [clickedButton]);
  return (
    <div
      ref={card}
      popover="auto"
      role="dialog"
      tabIndex={-1}
      aria-label={name}
      onToggle={({ newState }) => {
        if (newState === 'closed') onClose();
      }}
      className="drop-down w-65 animate-pop-in rounded-2xl border border-white/10 bg-popup p-4 text-white shadow-2xl outline-hidden shadow-black/60"
    >
      <div className="flex items-center gap-3">
        <AvatarInitial size="lg" name={name} frame={cosmetics?.frame} isMe={isMe} />
        <div className="min-w-0 text-base leading-tight">
          <PersonName name={name} cosmetics={cosmetics} />
          <div className="mt-1.5 flex flex-wrap items-center gap-1">
            <TitleChip id={cosmetics?.title} />
            <ChatBadges {...(badges && { badges })} {...(streamer && { streamer })} />
          </div>
        </div>
      </div>
      {streamer && (
        <dl className="mt-4 grid grid-cols-2 gap-2">
          <Fact title={t('community.profile.rank')}>{t(`community.list.rank.${streamer.rank}`)}</Fact>
          <Fact title={t('community.profile.streak')}>
            {streamer.streak > 0 && <Icon name="fire" className="size-3.5" />}
            {t('community.profile.weeks', { count: streamer.streak })}
          </Fact>
        </dl>
      )}
    </div>
  );
}

const Fact = ({ title, children }: { title: string; children: React.ReactNode }) => (
  <div className="rounded-xl bg-white/5 px-3 py-2">
    <dt className="text-[10px] leading-tight text-gray-400">{title}</dt>
    <dd className="mt-0.5 flex items-center gap-1 text-xs font-bold text-white">{children}</dd>
  </div>
);

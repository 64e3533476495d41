import type { ChatBan } from '../../../data/community/chatProtocol.ts';
import { momentTime, useTranslator } from '../../../i18n/index.ts';
import { Button } from '../../../ui/Button.tsx';
import { classes } from '../../../ui/classes.ts';

interface BanRowProps {
  ban: ChatBan;
  busy: boolean;
  onUnban: () => void;
}

export function BanRow({ ban: { name, until, reason, at }, busy, onUnban }: BanRowProps) {
  const t = useTranslator();
  return (
    <li className="flex items-center gap-3 rounded-xl border border-white/8 bg-white/3 p-3">
      <div className="min-w-0 flex-1 text-[11px] leading-relaxed wrap-anywhere text-gray-400">
        <p className="text-[13px] font-semibold text-white">{name}</p>
        <p className={classes('font-semibold', until ? 'text-gray-300' : 'text-[#f87171]')}>
          {until
            ? t('community.moderation.bans.until', { time: momentTime(until, t.locale) })
            : t('community.moderation.bans.permanent')}
        </p>
        <p>{reason || t('community.moderation.bans.noReason')}</p>
        {at && <p>{t('community.moderation.bans.since', { time: momentTime(at, t.locale) })}</p>}
      </div>
      <Button size="sm" disabled={busy} onClick={onUnban}>
        {t('community.moderation.bans.unban')}
      </Button>
    </li>
  );
}

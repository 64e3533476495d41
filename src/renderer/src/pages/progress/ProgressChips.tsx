import { goToPage } from '../../app/navigation.ts';
import { leagueTierName, useLeague } from '../../data/progress/league.ts';
import { useStreak } from '../../data/progress/weeklyStreak.ts';
import { useTranslator } from '../../i18n/index.ts';
import { TopBarChip } from '../../ui/TopBarChip.tsx';
import { leagueTierImage } from './league/LeagueTierBadge.tsx';

/** The streak and the rank in the league, shown in the top bar. */
export function ProgressChips() {
  const t = useTranslator();
  const streak = useStreak().data;
  const league = useLeague().data;
  const ownMember = league?.group?.members.find(({ you }) => you);
  const tier = league && leagueTierName(t, league.tiers, league.tier);
  return (
    <>
      {streak && (
        <TopBarChip
          tooltip={t('topbar.streakTip', { count: streak.streak })}
          accessibleName={t('topbar.streakTip', { count: streak.streak })}
          picture="topbar/flame.webp"
          pictureClass={streak.streak > 0 ? 'animate-flame-flicker' : 'opacity-50 grayscale'}
          onClick={() => goToPage('progress', { tab: 'streak' })}
        >
          {streak.streak}
        </TopBarChip>
      )}
      {league && tier && (
        <TopBarChip
          tooltip={tier}
          accessibleName={t('topbar.leagueTip', { tier })}
          picture={leagueTierImage(league.tier)}
          onClick={() => goToPage('progress', { tab: 'league' })}
        >
          {ownMember ? (
            `#${ownMember.rank}`
          ) : (
            <span className="@max-[60rem]:hidden">{t('topbar.league')}</span>
          )}
        </TopBarChip>
      )}
    </>
  );
}

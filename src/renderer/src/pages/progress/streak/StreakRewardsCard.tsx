import { goToPage } from '../../../app/navigation.ts';
import { useAvailablePages } from '../../../app/useAvailablePages.ts';
import { cosmeticLabel } from '../../../data/account/cosmetics.ts';
import type { StreakRecord } from '../../../data/progress/weeklyStreak.ts';
import { Icon } from '../../../icons/Icon.tsx';
import { useTranslator } from '../../../i18n/index.ts';
import { STREAK_ACCENT } from '../../../streak/streakAccent.ts';
import { Button } from '../../../ui/Button.tsx';
import { classes } from '../../../ui/classes.ts';
import { TitledCard } from '../TitledCard.tsx';

/** The rewards for long streaks. */
export function StreakRewardsCard({ data: { rewards, best } }: { data: StreakRecord }) {
  const t = useTranslator();
  const hasShop = useAvailablePages().has('shop');
  if (rewards.length === 0) return null;
  return (
    <TitledCard
      title={t('streak.rewards.title')}
      subtitle={t('streak.rewards.body')}
      action={
        hasShop && (
          <Button size="sm" icon="shop" onClick={() => goToPage('shop')}>
            {t('streak.rewards.shop')}
          </Button>
        )
      }
    >
      <ol className="flex flex-col gap-3">
        {rewards.map(({ weeks, tokens, item, reached }) => (
          <li key={weeks} className="flex items-start gap-3">
            <span
              className={classes(
                'mt-0.5 flex size-5 shrink-0 items-center justify-center rounded-full text-black',
                !reached && 'bg-white/8',
              )}
              style={reached ? { background: STREAK_ACCENT } : undefined}
            >
              {reached && <Icon name="check" strokeWidth={3} className="size-3" />}
            </span>
            <div className="min-w-0 text-xs leading-relaxed">
              <p className={classes('font-semibold', reached ? 'text-white' : 'text-gray-300')}>
                {t('streak.rewards.item', { weeks })} ·{' '}
                {[
                  ...(tokens > 0 ? [t('streak.rewards.tokens', { count: tokens })] : []),
                  ...(item ? [cosmeticLabel(t, item)] : []),
                ].join(' + ')}
              </p>
              <p className="text-gray-400">
                {reached
                  ? t('streak.rewards.earned')
                  : t('streak.rewards.locked', { count: Math.max(0, weeks - best) })}
              </p>
            </div>
          </li>
        ))}
      </ol>
    </TitledCard>
  );
}

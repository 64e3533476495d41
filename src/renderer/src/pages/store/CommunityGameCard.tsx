import { openCommunityGame } from '../../app/launchGame.ts';
import { StoreTag } from '../../cards/StoreTag.tsx';
import {
  formatCommunityCount,
  isNewCommunityGame,
  type CommunityGame,
} from '../../data/games/communityGames.ts';
import { Icon } from '../../icons/Icon.tsx';
import { useTranslator } from '../../i18n/index.ts';
import { classes } from '../../ui/classes.ts';

/** A game that a streamer has built in the Playground. A click on the card opens the game there. */
export function CommunityGameCard({ game, className }: { game: CommunityGame; className?: string }) {
  const t = useTranslator();
  const { id, title, blurb, author, thumb, mine, remixOf } = game;
  return (
    <button
      type="button"
      aria-label={t('store.community.open', { title })}
      title={blurb || title}
      onClick={() => openCommunityGame(id)}
      className={classes('group flex min-w-0 flex-col text-left outline-hidden', className)}
    >
      <span className="relative flex aspect-video w-full items-center justify-center overflow-hidden rounded-xl bg-zl-panel ring-1 ring-white/10 ring-inset group-focus-visible:ring-2 group-focus-visible:ring-white/80">
        {thumb ? (
          <img src={thumb} alt="" draggable={false} className="size-full object-cover" />
        ) : (
          <Icon name="cube" className="size-8 text-gray-500" />
        )}
        {mine && <StoreTag className="absolute top-2 left-2">{t('store.community.yours')}</StoreTag>}
        <span className="absolute right-2 bottom-2 flex translate-y-2 items-center gap-1 rounded-lg bg-[#10b981] px-2.5 py-1.5 text-[11px] font-bold text-black opacity-0 transition-[opacity,translate] duration-150 group-hover:translate-y-0 group-hover:opacity-100 group-focus-visible:translate-y-0 group-focus-visible:opacity-100">
          <Icon name="play" className="size-3" />
          {t('store.card.play')}
        </span>
      </span>
      <span className="mt-2 text-[13px] leading-tight font-semibold text-gray-100">{title}</span>
      <span className="mt-0.5 flex w-full flex-wrap items-center justify-between gap-x-2 text-[11px] text-gray-400">
        <span className="min-w-0">{t('store.community.by', { author })}</span>
        <LikesAndPlays game={game} />
      </span>
      {remixOf && (
        <span className="text-[11px] text-gray-500" title={t('store.community.remixOfFull', { ...remixOf })}>
          {t('store.community.remixOf', { title: remixOf.title })}
        </span>
      )}
    </button>
  );
}

function LikesAndPlays({ game }: { game: CommunityGame }) {
  const t = useTranslator();
  const { likes, plays } = game;
  if (isNewCommunityGame(game)) {
    return <span className="font-semibold text-[#fcd34d]">{t('store.community.newTag')}</span>;
  }
  if (likes + plays === 0) return null;
  return (
    <span
      role="img"
      aria-label={t('store.community.stats', { likes, plays })}
      className="flex items-center gap-2"
    >
      {likes > 0 && (
        <span className="flex items-center gap-1">
          <Icon name="heart" className="size-3" />
          {formatCommunityCount(likes)}
        </span>
      )}
      {plays > 0 && (
        <span className="flex items-center gap-1">
          <Icon name="play" className="size-3" />
          {formatCommunityCount(plays)}
        </span>
      )}
    </span>
  );
}

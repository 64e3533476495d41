import { openGamePage } from '../../app/navigation.ts';
import { GameCardImage } from '../../cards/GameCardImage.tsx';
import { downloadGame, useLocalGames } from '../../data/games/localGames.ts';
import type { StoreGame } from '../../data/games/storeGame.ts';
import { formatPercent, useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { classes } from '../../ui/classes.ts';

/**
 * A game in the list, with one button. The button first downloads the game, then shows the progress, and then
 * opens the game's page.
 */
export function DownloadRow({ game }: { game: StoreGame }) {
  const t = useTranslator();
  const { id, title, category, image, verticalImage } = game;
  const download = useLocalGames(({ downloads }) => downloads.get(id));
  const isInstalled = useLocalGames(({ installed }) => installed.has(id));
  const percent = download?.percent ?? 0;

  const [text, onClick] = download
    ? [formatPercent(percent, t.locale), undefined]
    : isInstalled
      ? [t('downloads.installedBadge'), () => openGamePage(id)]
      : [t('downloads.download'), () => downloadGame(id)];
  const isReady = !download && isInstalled;
  return (
    <li
      className={classes(
        'relative flex items-center gap-3.5 overflow-hidden rounded-xl border border-white/8 bg-zl-panel p-2 pr-4',
        isReady && 'transition-colors hover:border-white/25',
      )}
    >
      <span className="relative h-16 w-12 shrink-0 overflow-hidden rounded-lg">
        <GameCardImage gameId={id} image={verticalImage ?? image} alt="" />
      </span>
      <span className="min-w-0 flex-1">
        <span className="block text-sm leading-tight font-semibold text-white">{title}</span>
        <span className="mt-1 block text-xs text-gray-400">
          {!download
            ? category
            : download.status === 'extracting'
              ? t('downloads.installing')
              : t('downloads.downloading', { pct: percent })}
        </span>
      </span>
      {download && (
        <span
          className="absolute inset-x-0 bottom-0 block h-1 origin-left bg-white transition-transform"
          style={{ transform: `scaleX(${percent / 100})` }}
        />
      )}
      <Button
        size="sm"
        variant={isReady || download ? 'ghost' : 'secondary'}
        aria-disabled={!onClick}
        aria-label={`${text} — ${title}`}
        onClick={onClick}
        style={{ color: download ? 'white' : isInstalled ? '#6ee7b7' : undefined }}
        className={classes(
          'tabular-nums',
          // Stretch the button over the whole row, so that a click anywhere in the row opens the game's page.
          isReady && 'after:absolute after:inset-0 after:rounded-xl',
          download && 'cursor-default!',
        )}
      >
        {text}
      </Button>
    </li>
  );
}

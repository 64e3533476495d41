import type { Game } from '../../../../shared/games/games.ts';
import type { DownloadProgress } from '../../../../shared/records/games.ts';
import { useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { StatusDot } from '../../ui/StatusDot.tsx';
import { gameArt } from '../../assets/gameArt.ts';

interface GameTileProps {
  game: Game;
  isInstalled: boolean;
  isRunning: boolean;
  download?: DownloadProgress;
  onDownload: () => void;
  onOpen: () => void;
  onStop: () => void;
}

export function GameTile({ game, isInstalled, isRunning, download, ...actions }: GameTileProps) {
  const t = useTranslator();
  const art = gameArt(game.id).horizontal;
  return (
    <li className="group flex flex-col overflow-hidden rounded-2xl border border-white/8 bg-zl-panel">
      <div className="relative aspect-video overflow-hidden bg-zl-inset">
        {art ? (
          <img
            src={art}
            alt=""
            loading="lazy"
            draggable={false}
            className="size-full object-cover transition-transform duration-300 group-hover:scale-[1.03]"
          />
        ) : (
          <span className="flex size-full items-center justify-center p-4 text-center font-display text-xl font-bold text-gray-400">
            {game.title}
          </span>
        )}
        {download && (
          <span className="absolute inset-x-0 bottom-0 h-1 bg-black/50">
            <span
              className="block h-full origin-left bg-white transition-transform"
              style={{ transform: `scaleX(${download.percent / 100})` }}
            />
          </span>
        )}
      </div>
      <div className="flex items-center justify-between gap-3 px-3 py-2.5 min-h-14">
        <div className="min-w-0 flex-1">
          <h3 className="font-display text-sm leading-tight font-bold wrap-anywhere text-white">
            {game.title}
          </h3>
          {isInstalled && (
            <p className="mt-0.5 flex items-center gap-1.5 text-[11px] text-gray-400">
              {isRunning && <StatusDot tone="live" pulse />}
              {t(isRunning ? 'store.detail.running' : 'home.common.installed')}
            </p>
          )}
        </div>
        <TileButton {...{ isInstalled, isRunning, download, ...actions }} title={game.title} />
      </div>
    </li>
  );
}

function TileButton({
  title,
  isInstalled,
  isRunning,
  download,
  onDownload,
  onOpen,
  onStop,
}: Omit<GameTileProps, 'game'> & { title: string }) {
  const t = useTranslator();
  if (download) {
    return (
      <Button size="sm" disabled className="max-w-3/5! tabular-nums">
        {download.status === 'extracting'
          ? t('store.detail.installing')
          : t('store.detail.downloading', { percent: download.percent })}
      </Button>
    );
  }
  const [text, variant, press] = isRunning
    ? (['store.detail.stop', 'secondary', onStop] as const)
    : isInstalled
      ? (['store.detail.launch', 'primary', onOpen] as const)
      : (['store.detail.download', 'secondary', onDownload] as const);
  return (
    <Button
      size="sm"
      variant={variant}
      className="max-w-3/5!"
      onClick={press}
      aria-label={`${t(text)} — ${title}`}
    >
      {t(text)}
    </Button>
  );
}

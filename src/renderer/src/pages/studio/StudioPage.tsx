import { useState } from 'react';
import { GAMES_BY_ID } from '../../../../shared/games/games.ts';
import type { CaptureMode } from '../../../../shared/records/studio.ts';
import type { IconName } from '../../icons/Icon.tsx';
import { type TextKey, useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { Card } from '../../ui/Card.tsx';
import { classes } from '../../ui/classes.ts';
import { IconTile } from '../../ui/IconTile.tsx';
import { MainPane } from '../../ui/MainPane.tsx';
import { PageHeader } from '../../ui/PageHeader.tsx';
import { StatusDot } from '../../ui/StatusDot.tsx';
import { TextInput } from '../../ui/TextInput.tsx';
import { copyLink, startSurface, stopSurface, useStudio } from './studioState.ts';

interface SurfaceTexts {
  icon: IconName;
  title: TextKey;
  desc: TextKey;
  start: TextKey;
  stop: TextKey;
}

const SURFACES: Record<CaptureMode, SurfaceTexts> = {
  window: {
    icon: 'layers',
    title: 'live.capture.titleWindow',
    desc: 'live.capture.descWindow',
    start: 'live.capture.startOverlay',
    stop: 'live.capture.stopOverlay',
  },
  link: {
    icon: 'link',
    title: 'live.capture.titleLink',
    desc: 'live.capture.descLink',
    start: 'live.capture.startLink',
    stop: 'live.capture.stopLink',
  },
  game: {
    icon: 'play',
    title: 'live.capture.titleGame',
    desc: 'live.capture.descGame',
    start: 'live.capture.startGame',
    stop: 'live.capture.stopGame',
  },
};

/** Puts the scene on each place that a stream can show it from. */
export function StudioPage() {
  const t = useTranslator();
  return (
    <MainPane className="min-h-0">
      <PageHeader icon="signal" title={t('studio.pages.live.label')} subtitle={t('studio.pages.live.desc')} />
      <div className="grid content-start gap-4 overflow-y-auto p-6 lg:grid-cols-3">
        <SurfaceCard mode="window" />
        <SurfaceCard mode="link" />
        <SurfaceCard mode="game" />
      </div>
    </MainPane>
  );
}

/** What the streamer does next, or need not do. */
function useHint(mode: CaptureMode): string {
  const t = useTranslator();
  const { gameShown } = useStudio();
  if (mode === 'window') return t('live.capture.offScreenHint');
  if (mode === 'link') return t('studio.link.hostedHint');
  const game = GAMES_BY_ID.get(gameShown ?? '')?.title;
  return game ? t('live.capture.gameShowing', { game }) : t('live.capture.gameWaiting');
}

function SurfaceCard({ mode }: { mode: CaptureMode }) {
  const t = useTranslator();
  const { [mode]: surface, linkUrl } = useStudio();
  const { isOn, isBusy, error } = surface;
  const { icon, title, desc, start, stop } = SURFACES[mode];
  const hint = useHint(mode);
  return (
    <Card className="flex flex-col gap-4 p-5">
      <div className="flex items-center gap-3">
        <IconTile icon={icon} />
        <h3 className="min-w-0 flex-1 font-display text-base font-bold">{t(title)}</h3>
        <StatusDot tone={isOn ? 'live' : isBusy ? 'pending' : undefined} />
        <span className="text-xs text-gray-400">
          {t(isOn ? 'studio.status.serving' : 'studio.status.stopped')}
        </span>
      </div>
      <p className="text-xs leading-relaxed text-gray-400">{t(desc)}</p>
      <div className="mt-auto flex flex-col gap-3">
        {mode === 'link' && <LinkAddress url={linkUrl} />}
        <p role="status" className={classes('min-h-12 text-xs', error ? 'text-error' : 'text-gray-400')}>
          {error ? t(error) : isOn && hint}
        </p>
        <Button
          variant={isOn ? 'secondary' : 'primary'}
          disabled={isBusy}
          onClick={() => (isOn ? stopSurface(mode) : void startSurface(mode))}
        >
          {t(isOn ? stop : start)}
        </Button>
      </div>
    </Card>
  );
}

/** There before the link is, so that nothing moves when it comes. */
function LinkAddress({ url }: { url: string }) {
  const t = useTranslator();
  const [copied, setCopied] = useState('');
  const copy = () => void copyLink().then(() => setCopied(url));
  return (
    <div className="flex gap-2">
      <TextInput
        readOnly
        value={url}
        aria-label={t('studio.capture.link')}
        onFocus={(event) => event.target.select()}
      />
      <Button disabled={url === ''} onClick={copy}>
        {t(url !== '' && copied === url ? 'studio.link.copied' : 'studio.link.copy')}
      </Button>
    </div>
  );
}

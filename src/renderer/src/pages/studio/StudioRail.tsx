import type { ReactNode } from 'react';
import type { CaptureMode } from '../../../../shared/records/studio.ts';
import { useAvailableMenuEntries } from '../../app/useAvailableMenuEntries.ts';
import { useAppVersion } from '../../data/launcher/appVersion.ts';
import { useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { classes } from '../../ui/classes.ts';
import { NavRailItem } from '../../ui/NavRailItem.tsx';
import { Rail, RailBody, RailFooter, RailHeader, RailLabel, RailNav, RailSection } from '../../ui/Rail.tsx';
import { StatusDot } from '../../ui/StatusDot.tsx';
import { ShowSceneOnStreamButton } from './ShowSceneOnStreamButton.tsx';
import { CAPTURE_TEXTS } from './captureTexts.ts';
import { getConnectionTone, isConnectedOrConnecting, useLiveConnection } from './liveConnection.ts';
import { studioGameLabel } from './studioGames.ts';
import { STUDIO_PAGES, getStudioPageArt } from './studioPages.ts';
import { goToStudioPage, type StudioPageId, useRunningGameId } from './studioNavigation.ts';
import { copyLink, getOverlayLinkErrorToShow, useSceneOutputState } from './sceneOutput.ts';

/**
 * The sidebar of Studio: the status of TikTok LIVE and of the game, the navigation, and the start button of
 * the selected capture mode.
 */
export function StudioRail({ currentPageId }: { currentPageId: StudioPageId }) {
  const t = useTranslator();
  const version = useAppVersion();
  const pages = useAvailableMenuEntries(STUDIO_PAGES);
  return (
    <Rail className="max-xl:w-[208px]">
      <RailHeader className="flex flex-col gap-1 px-3 py-2">
        <ConnectionButton />
        <GameButton />
      </RailHeader>
      <RailBody>
        <RailSection>
          <RailLabel>{t('studio.nav.workspace')}</RailLabel>
          <nav>
            <RailNav>
              {pages.map(({ id, accent, Badge }) => (
                <NavRailItem
                  key={id}
                  art={getStudioPageArt(id)}
                  accent={accent}
                  isActive={currentPageId === id}
                  description={t(`studio.pages.${id}.desc`)}
                  badge={Badge && <Badge />}
                  onClick={() => goToStudioPage(id)}
                >
                  {t(`studio.pages.${id}.label`)}
                </NavRailItem>
              ))}
            </RailNav>
          </nav>
        </RailSection>
      </RailBody>
      <RailFooter className="flex flex-col gap-2.5">
        <CaptureControls currentPageId={currentPageId} />
        <p className="text-center text-[10px] text-gray-500">
          {t('studio.nav.version', { version: version || '—' })}
        </p>
      </RailFooter>
    </Rail>
  );
}

function ConnectionButton() {
  const t = useTranslator();
  const { status } = useLiveConnection();
  const name =
    status.status === 'connected'
      ? `@${status.username ?? ''}`
      : t(isConnectedOrConnecting(status) ? 'studio.nav.connecting' : 'studio.nav.notConnected');
  return (
    <StatusButton
      page="live"
      dot={<StatusDot tone={getConnectionTone(status)} pulse={isConnectedOrConnecting(status)} />}
      title={name}
      text={t('studio.nav.tiktokLive')}
    />
  );
}

function GameButton() {
  const t = useTranslator();
  const runningGameId = useRunningGameId();
  return (
    <StatusButton
      page="actions"
      dot={<StatusDot tone={runningGameId ? 'live' : undefined} pulse={runningGameId !== null} />}
      title={runningGameId ? studioGameLabel(runningGameId) : t('studio.nav.noGameRunning')}
      text={
        // Both texts are in the same grid cell, so the cell is always as high as the longer text. Otherwise
        // the buttons below would move when a game starts or ends.
        <span className="grid *:col-start-1 *:row-start-1">
          <span className={classes(runningGameId === null && 'invisible')}>{t('studio.nav.detected')}</span>
          <span className={classes(runningGameId !== null && 'invisible')}>
            {t('studio.nav.launchToEdit')}
          </span>
        </span>
      }
    />
  );
}

interface StatusButtonProps {
  /** The page of Studio that opens on a click. */
  page: StudioPageId;
  dot: ReactNode;
  title: string;
  text: ReactNode;
}

const StatusButton = ({ page, dot, title, text }: StatusButtonProps) => (
  <button
    type="button"
    disabled={!STUDIO_PAGES.some(({ id }) => id === page)}
    onClick={() => goToStudioPage(page)}
    data-action={page}
    className="focus-ring flex items-center gap-3 rounded-lg px-2.5 py-1.5 text-left enabled:hover:bg-white/4"
  >
    {dot}
    <span className="min-w-0 flex-1">
      <span className="block truncate text-xs font-bold text-white">{title}</span>
      <span className="block text-[10px] leading-snug wrap-anywhere text-gray-400">{text}</span>
    </span>
  </button>
);

/** Whether this page itself shows errors of the hosted link. If it doesn't, the sidebar shows them. */
const showsLinkErrors = (page: StudioPageId, captureMode: CaptureMode) =>
  page === 'live' || (page === 'overlay' && captureMode === 'link');

function CaptureControls({ currentPageId }: { currentPageId: StudioPageId }) {
  const t = useTranslator();
  const sceneOutput = useSceneOutputState();
  const { selectedCaptureMode: captureMode, isLinkCopied } = sceneOutput;
  const linkError = getOverlayLinkErrorToShow(sceneOutput);
  const { isOn } = sceneOutput[captureMode];
  const { title, getStatusKey } = CAPTURE_TEXTS[captureMode];
  return (
    <div className="flex flex-col gap-2">
      <div className="flex items-center gap-2 px-1">
        <StatusDot tone={isOn ? 'live' : undefined} pulse={isOn} />
        <span className="flex min-w-0 flex-1 flex-wrap items-center justify-between gap-x-2">
          <span className="text-[11px] font-bold text-gray-200">{t(title)}</span>
          <span className="text-[10px] text-gray-400">{t(getStatusKey(sceneOutput))}</span>
        </span>
      </div>
      {linkError && !showsLinkErrors(currentPageId, captureMode) && (
        <p role="alert" className="px-1 text-[11px] text-[#f87171]">
          {t(linkError)}
        </p>
      )}
      <ShowSceneOnStreamButton variant={isOn ? 'secondary' : 'primary'} />
      {captureMode === 'link' && isOn && (
        <Button
          variant="ghost"
          size="sm"
          icon={isLinkCopied ? 'check' : 'link'}
          onClick={() => void copyLink()}
        >
          {t(isLinkCopied ? 'studio.link.copied' : 'studio.link.copyLink')}
        </Button>
      )}
    </div>
  );
}

import { Icon } from '../../../icons/Icon.tsx';
import { useTranslator } from '../../../i18n/index.ts';
import { Card } from '../../../ui/Card.tsx';
import { StatusDot } from '../../../ui/StatusDot.tsx';
import { ShowSceneOnStreamButton } from '../ShowSceneOnStreamButton.tsx';
import { getInGameStatusKey } from '../captureTexts.ts';
import { studioGameLabel } from '../studioGames.ts';
import { useRunningGameId, useStudioNavigation } from '../studioNavigation.ts';
import { useSceneOutputState } from '../sceneOutput.ts';

/** Starts and stops the in-game overlay, and shows whether the running game displays the scene. */
export function InGameOverlayPanel() {
  const t = useTranslator();
  const sceneOutput = useSceneOutputState();
  const runningGameId = useRunningGameId();
  const { isInGameOverlayVisible, gameIdOfInGameScene, game: inGameOverlay } = sceneOutput;
  const sceneGame = useStudioNavigation((state) => state.sceneGame);
  const hint =
    isInGameOverlayVisible && [inGameOverlay.gameId, gameIdOfInGameScene].includes(sceneGame)
      ? t('studio.ingame.hintShowing', { game: runningGameId ? studioGameLabel(runningGameId) : '' })
      : t(inGameOverlay.isOn ? 'studio.ingame.hintWaiting' : 'studio.ingame.hintOff');
  return (
    <Card className="mx-auto flex w-full max-w-[480px] shrink-0 flex-col gap-2.5 p-4">
      <header className="flex items-center gap-2">
        <Icon name="layers" className="size-4 text-gray-400" />
        <h3 className="flex-1 text-xs font-bold text-white">{t('studio.ingame.title')}</h3>
        <StatusDot tone={isInGameOverlayVisible ? 'live' : undefined} pulse={isInGameOverlayVisible} />
        <span className="text-[11px] text-gray-400">{t(getInGameStatusKey(sceneOutput))}</span>
      </header>
      <p className="text-[11px] leading-relaxed text-gray-400">{t('studio.ingame.body')}</p>
      <ShowSceneOnStreamButton />
      <p className="text-[11px] leading-relaxed text-gray-400">{hint}</p>
    </Card>
  );
}

import { useState } from 'react';
import { isDynamicActionsGame } from '../../../../../shared/actions/playgroundActions.ts';
import {
  useStableRows,
  useValueFrozenDuringInteraction,
} from '../../../app/useValueFrozenDuringInteraction.ts';
import { useSoundAlerts } from '../../../data/settings/soundAlerts.ts';
import { TextWithElements } from '../../../i18n/TextWithElements.tsx';
import { useTranslator } from '../../../i18n/index.ts';
import { SectionLabel } from '../../../ui/SectionLabel.tsx';
import { Select } from '../../../ui/Select.tsx';
import { StatusDot } from '../../../ui/StatusDot.tsx';
import { CAPTURE_TEXTS } from '../captureTexts.ts';
import { SCENE_WITHOUT_GAME, useRunningGameId, useGameIdOfOpenScene } from '../studioNavigation.ts';
import { studioGameLabel, useGameIdsWithScene } from '../studioGames.ts';
import { CAPTURE_MODES, useSceneOutputState } from '../sceneOutput.ts';
import { ActionSounds } from './ActionSounds.tsx';
import { SoundRulesSection } from './SoundRulesSection.tsx';
import { SoundLists } from './SoundLists.tsx';

const ALL_GAMES = '*';

/** The page with the sound alerts: which sounds viewers hear, and when. */
export function SoundAlertsPage() {
  const t = useTranslator();
  const { rules: latestRules, isLoading } = useSoundAlerts();
  const rules = useStableRows(latestRules, isLoading) ?? latestRules;
  const runningGameId = useRunningGameId();
  const defaultGameId = useGameIdOfOpenScene();
  /**
   * The game that the streamer has selected, or `ALL_GAMES`. Undefined if the page follows the running game.
   */
  const [selectedGameId, setSelectedGameId] = useState<string>();
  /**
   * The Playground, if it has been running. Studio's list of games doesn't contain it, so it is added to the
   * options here.
   */
  const [playgroundGameId, setPlaygroundGameId] = useState<string>();
  if (runningGameId && runningGameId !== playgroundGameId && isDynamicActionsGame(runningGameId))
    setPlaygroundGameId(runningGameId);
  const followedGameId = useValueFrozenDuringInteraction(runningGameId ?? (defaultGameId || ALL_GAMES));
  const shownGameId = selectedGameId ?? followedGameId;
  const games = useGameIdsWithScene().filter((id) => id !== SCENE_WITHOUT_GAME);
  if (isLoading) {
    return (
      <p role="status" className="py-10 text-center text-xs text-gray-400">
        {t('sounds.loading')}
      </p>
    );
  }
  const selectableGameIds = new Set([
    ALL_GAMES,
    ...games,
    ...(playgroundGameId ? [playgroundGameId] : []),
    ...rules.map(({ gameId }) => gameId),
    shownGameId,
  ]);
  const getOptionLabel = (id: string) =>
    id === ALL_GAMES ? t('sounds.scope.everyGame') : studioGameLabel(id);
  const shownRules = rules.filter(({ gameId }) => gameId === shownGameId);
  return (
    // The page shows the running game until the streamer focuses something on the page. From then on, it
    // stays with the same game.
    <div
      role="presentation"
      onFocus={() => setSelectedGameId(shownGameId)}
      className="flex flex-col gap-4 p-6 pb-foot-6"
    >
      <CaptureStatus />
      <div className="flex flex-wrap items-center gap-3">
        <SectionLabel>{t('sounds.scope.label')}</SectionLabel>
        <Select
          label={t('sounds.scope.label')}
          value={shownGameId}
          onChange={setSelectedGameId}
          options={[...selectableGameIds].map((value) => ({ value, label: getOptionLabel(value) }))}
          className="w-60 max-w-full"
        />
        <p className="min-w-50 flex-1 text-[11px] text-gray-400">
          {shownGameId === ALL_GAMES
            ? t('sounds.scope.hintAll')
            : t('sounds.scope.hintGame', { game: getOptionLabel(shownGameId) })}
        </p>
      </div>
      {shownGameId !== ALL_GAMES && <ActionSounds gameId={shownGameId} rules={shownRules} />}
      <SoundRulesSection
        gameId={shownGameId}
        rules={shownRules.filter(({ actionId }) => !actionId || shownGameId === ALL_GAMES)}
      />
      <SoundLists />
    </div>
  );
}

function CaptureStatus() {
  const t = useTranslator();
  // If the selected capture mode is off, show one that is on: viewers hear the sounds there.
  const captureMode = useSceneOutputState(
    (capture) =>
      [capture.selectedCaptureMode, ...CAPTURE_MODES].find((mode) => capture[mode].isOn) ??
      capture.selectedCaptureMode,
  );
  const isOn = useSceneOutputState((capture) => capture[captureMode].isOn);
  return (
    <p className="flex items-baseline gap-2 text-xs text-gray-400">
      <StatusDot tone={isOn ? 'live' : undefined} pulse={isOn} />
      <span>
        <TextWithElements
          text={t(isOn ? 'sounds.capture.live' : 'sounds.capture.idle')}
          elements={{ label: <strong className="text-white">{t(CAPTURE_TEXTS[captureMode].name)}</strong> }}
        />
      </span>
    </p>
  );
}

import type { CaptureMode } from '../../../../../shared/records/studio.ts';
import { type TextKey, useTranslator } from '../../../i18n/index.ts';
import { Button } from '../../../ui/Button.tsx';
import { IconButton } from '../../../ui/IconButton.tsx';
import { SegmentedControl } from '../../../ui/SegmentedControl.tsx';
import { Select } from '../../../ui/Select.tsx';
import { toggleGuide, useIsGuideOpen } from '../setupGuide.ts';
import { LIBRARY_BUTTON_ID, setLibraryOpen, useWidgetLibrary } from '../library/widgetLibrary.ts';
import { studioGameLabel, useGameIdsWithScene } from '../studioGames.ts';
import {
  openGameSceneAndSaveChoice,
  SCENE_WITHOUT_GAME,
  setPresetPickerOpen,
  useStudioNavigation,
} from '../studioNavigation.ts';
import { CAPTURE_MODES, setCaptureMode, useSceneOutputState } from '../sceneOutput.ts';
import { OVERLAY_ACCENT } from './overlayAccent.ts';

const MODE_LABELS = {
  window: 'studio.capture.modeWindow',
  link: 'studio.capture.modeLink',
  game: 'studio.capture.modeGame',
} as const satisfies Record<CaptureMode, TextKey>;

/**
 * The controls in the page's header. They choose the capture mode and the scene, and open the ready-made
 * action boards, the library and the setup guide.
 */
export function OverlayHeaderControls() {
  const t = useTranslator();
  const captureMode = useSceneOutputState((state) => state.selectedCaptureMode);
  const sceneGame = useStudioNavigation((state) => state.sceneGame);
  const gameIds = useGameIdsWithScene();
  const isLibraryOpen = useWidgetLibrary((state) => state.isOpen);
  const isGuideOpen = useIsGuideOpen();
  return (
    <>
      <SegmentedControl
        value={captureMode}
        onChange={setCaptureMode}
        options={CAPTURE_MODES.map((value) => ({ value, label: t(MODE_LABELS[value]) }))}
      />
      <Select
        size="sm"
        className="w-44 max-xl:w-32"
        label={t('studio.overlay.presetLabel')}
        value={sceneGame}
        onChange={openGameSceneAndSaveChoice}
        options={gameIds.map((value) => ({
          value,
          label: value === SCENE_WITHOUT_GAME ? t('studio.overlay.customScene') : studioGameLabel(value),
        }))}
      />
      {/* In small windows, the buttons only show their icons. */}
      <Button
        icon="gift"
        title={t('studio.presets.button')}
        aria-label={t('studio.presets.button')}
        onClick={() => setPresetPickerOpen(true)}
      >
        <span className="max-xl:hidden">{t('studio.presets.button')}</span>
      </Button>
      <Button
        id={LIBRARY_BUTTON_ID}
        icon="library"
        variant={isLibraryOpen ? 'accent' : 'secondary'}
        accent={OVERLAY_ACCENT}
        title={t('studio.library.title')}
        aria-label={t('studio.library.title')}
        aria-pressed={isLibraryOpen}
        onClick={() => setLibraryOpen(!isLibraryOpen)}
      >
        <span className="max-xl:hidden">{t('studio.library.title')}</span>
      </Button>
      <IconButton
        icon="info"
        label={t('studio.guide.reopenTip')}
        active={isGuideOpen}
        onClick={toggleGuide}
      />
    </>
  );
}

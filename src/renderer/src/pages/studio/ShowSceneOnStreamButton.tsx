import { useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { CAPTURE_TEXTS } from './captureTexts.ts';
import { startCapture, stopCapture, useSceneOutputState } from './sceneOutput.ts';

interface ShowSceneOnStreamButtonProps {
  variant?: 'primary' | 'secondary' | 'danger';
}

/** Starts or stops showing the scene on the stream, in the selected capture mode. */
export function ShowSceneOnStreamButton({ variant }: ShowSceneOnStreamButtonProps) {
  const t = useTranslator();
  const { selectedCaptureMode, [selectedCaptureMode]: captureModeState } = useSceneOutputState();
  const { icon, startLabel, stopLabel } = CAPTURE_TEXTS[selectedCaptureMode];
  if (captureModeState.isOn) {
    return (
      <Button variant={variant ?? 'danger'} onClick={stopCapture}>
        {t(stopLabel)}
      </Button>
    );
  }
  return (
    <Button
      variant={variant ?? 'primary'}
      icon={icon}
      disabled={captureModeState.isStarting}
      onClick={() => void startCapture()}
    >
      {t(captureModeState.isStarting && selectedCaptureMode === 'link' ? 'studio.link.starting' : startLabel)}
    </Button>
  );
}

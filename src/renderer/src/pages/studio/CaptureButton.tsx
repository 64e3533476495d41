import { useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { CAPTURE_TEXTS } from './captureTexts.ts';
import { startCapture, stopCapture, useSceneCapture } from './sceneCapture.ts';

interface CaptureButtonProps {
  variant?: 'primary' | 'secondary' | 'danger';
}

/** Starts or stops showing the scene on the stream, in the selected capture mode. */
export function CaptureButton({ variant }: CaptureButtonProps) {
  const t = useTranslator();
  const { selectedCaptureMode, [selectedCaptureMode]: capture } = useSceneCapture();
  const { icon, startLabel, stopLabel } = CAPTURE_TEXTS[selectedCaptureMode];
  if (capture.isOn) {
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
      disabled={capture.isStarting}
      onClick={() => void startCapture()}
    >
      {t(capture.isStarting && selectedCaptureMode === 'link' ? 'studio.link.starting' : startLabel)}
    </Button>
  );
}

import { useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { CAPTURE_TEXTS } from './captureTexts.ts';
import { startCapture, stopCapture, useSurfaces } from './surfaces.ts';

interface CaptureButtonProps {
  variant?: 'primary' | 'secondary' | 'danger';
}

/** Starts or stops the surface of the chosen capture mode, such as the capture window. */
export function CaptureButton({ variant }: CaptureButtonProps) {
  const t = useTranslator();
  const { mode, [mode]: surface } = useSurfaces();
  const { icon, startLabel, stopLabel } = CAPTURE_TEXTS[mode];
  if (surface.isOn) {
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
      disabled={surface.isStarting}
      onClick={() => void startCapture()}
    >
      {t(surface.isStarting && mode === 'link' ? 'studio.link.starting' : startLabel)}
    </Button>
  );
}

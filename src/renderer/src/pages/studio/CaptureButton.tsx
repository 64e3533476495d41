import { useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { CAPTURE_TEXTS } from './captureTexts.ts';
import { startSelectedSurface, stopSelectedSurface, useStreamSurfaces } from './streamSurfaces.ts';

interface CaptureButtonProps {
  variant?: 'primary' | 'secondary' | 'danger';
}

/** Starts or stops the selected surface, such as the capture window. */
export function CaptureButton({ variant }: CaptureButtonProps) {
  const t = useTranslator();
  const { selectedSurface, [selectedSurface]: surface } = useStreamSurfaces();
  const { icon, startLabel, stopLabel } = CAPTURE_TEXTS[selectedSurface];
  if (surface.isOn) {
    return (
      <Button variant={variant ?? 'danger'} onClick={stopSelectedSurface}>
        {t(stopLabel)}
      </Button>
    );
  }
  return (
    <Button
      variant={variant ?? 'primary'}
      icon={icon}
      disabled={surface.isStarting}
      onClick={() => void startSelectedSurface()}
    >
      {t(surface.isStarting && selectedSurface === 'link' ? 'studio.link.starting' : startLabel)}
    </Button>
  );
}

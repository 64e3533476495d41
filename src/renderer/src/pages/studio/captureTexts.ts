import type { CaptureMode } from '../../../../shared/records/studio.ts';
import type { IconName } from '../../icons/Icon.tsx';
import type { TextKey } from '../../i18n/index.ts';
import type { SceneOutputState } from './sceneOutput.ts';

/** For each capture mode: its icon, and the keys of the texts that describe it on the page for going live. */
interface CaptureTexts {
  icon: IconName;
  title: TextKey;
  /** The capture mode's name for the middle of a sentence, such as "the capture window". */
  name: TextKey;
  startLabel: TextKey;
  stopLabel: TextKey;
  getStatusKey(sceneOutput: SceneOutputState): TextKey;
}

export const CAPTURE_TEXTS: Record<CaptureMode, CaptureTexts> = {
  window: {
    icon: 'camera',
    title: 'studio.capture.capture',
    name: 'studio.capture.captureWindow',
    startLabel: 'studio.capture.startCapture',
    stopLabel: 'studio.capture.stopCapture',
    getStatusKey: ({ window: { isOn } }) => (isOn ? 'studio.status.offScreen' : 'studio.status.stopped'),
  },
  link: {
    icon: 'link',
    title: 'studio.capture.link',
    name: 'studio.capture.browserSource',
    startLabel: 'studio.capture.startLink',
    stopLabel: 'studio.capture.stopLink',
    getStatusKey: ({ link: { isOn } }) => (isOn ? 'studio.status.serving' : 'studio.status.stopped'),
  },
  game: {
    icon: 'layers',
    title: 'studio.capture.inGame',
    name: 'studio.capture.inGameOverlay',
    startLabel: 'studio.capture.startInGame',
    stopLabel: 'studio.capture.stopInGame',
    getStatusKey: getInGameStatusKey,
  },
};

export function getInGameStatusKey({ game: { isOn }, isInGameOverlayVisible }: SceneOutputState): TextKey {
  if (!isOn) return 'studio.status.stopped';
  return isInGameOverlayVisible ? 'studio.ingame.statusShowing' : 'studio.ingame.statusWaiting';
}

import type { CaptureMode } from '../../../../../shared/records/studio.ts';
import type { IconName } from '../../../icons/Icon.tsx';
import type { TextKey } from '../../../i18n/index.ts';

export const LIVE_ACCENT = '#ff5a8a';

interface LiveCaptureTexts {
  icon: IconName;
  title: TextKey;
  desc: TextKey;
  name: TextKey;
  start: TextKey;
  stop: TextKey;
}

/** The text keys and the icon with which the page for going live describes each capture mode. */
export const LIVE_CAPTURE_TEXTS: Record<CaptureMode, LiveCaptureTexts> = {
  window: {
    icon: 'camera',
    title: 'live.capture.titleWindow',
    desc: 'live.capture.descWindow',
    name: 'live.capture.surfaceWindow',
    start: 'live.capture.startOverlay',
    stop: 'live.capture.stopOverlay',
  },
  link: {
    icon: 'link',
    title: 'live.capture.titleLink',
    desc: 'live.capture.descLink',
    name: 'live.capture.surfaceLink',
    start: 'live.capture.startLink',
    stop: 'live.capture.stopLink',
  },
  game: {
    icon: 'layers',
    title: 'live.capture.titleGame',
    desc: 'live.capture.descGame',
    name: 'live.capture.surfaceGame',
    start: 'live.capture.startGame',
    stop: 'live.capture.stopGame',
  },
};

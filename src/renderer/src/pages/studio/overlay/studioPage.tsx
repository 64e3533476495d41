import { useTranslator } from '../../../i18n/index.ts';
import { useScene } from '../scene/scene.ts';
import type { StudioPage } from '../studioPages.ts';
import { useSceneOutputState } from '../sceneOutput.ts';
import { OVERLAY_ACCENT } from './overlayAccent.ts';
import { OverlayHeaderControls } from './OverlayHeaderControls.tsx';
import { OverlayPage } from './OverlayPage.tsx';

export const studioPage: StudioPage = {
  id: 'overlay',
  icon: 'layers',
  accent: OVERLAY_ACCENT,
  Page: OverlayPage,
  Subtitle,
  HeaderControls: OverlayHeaderControls,
  Badge: ElementCount,
};

function Subtitle() {
  const t = useTranslator();
  const { selectedCaptureMode, linkSize } = useSceneOutputState();
  if (selectedCaptureMode === 'window') return t('studio.overlay.subtitleWindow');
  if (selectedCaptureMode === 'game') return t('studio.overlay.subtitleGame');
  return t('studio.overlay.subtitleLink', { w: linkSize.width, h: linkSize.height });
}

function ElementCount() {
  const count = useScene(({ elements }) => elements.length);
  return count > 0 && <span className="rounded-md bg-white/10 px-1.5 py-0.5 text-gray-200">{count}</span>;
}

import { useTranslator } from '../../../i18n/index.ts';
import { StatusDot } from '../../../ui/StatusDot.tsx';
import type { StudioPage } from '../studioPages.ts';
import { useIsSceneOnStream } from '../sceneOutput.ts';
import { LiveSetupPage } from './LiveSetupPage.tsx';
import { LIVE_ACCENT } from './liveCaptureTexts.ts';

export const studioPage: StudioPage = {
  id: 'live',
  icon: 'signal',
  accent: LIVE_ACCENT,
  Page: LiveSetupPage,
  Subtitle: () => useTranslator()('studio.live.subtitle'),
  Badge: () => useIsSceneOnStream() && <StatusDot tone="live" pulse />,
};

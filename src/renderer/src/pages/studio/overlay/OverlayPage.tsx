import { useEffect } from 'react';
import { useTranslator } from '../../../i18n/index.ts';
import { LibraryColumn } from '../library/LibraryColumn.tsx';
import { listenForSceneKeys } from '../scene/sceneKeys.ts';
import { useSceneOutputState } from '../sceneOutput.ts';
import { ElementList } from './ElementList.tsx';
import { InGameOverlayPanel } from './InGameOverlayPanel.tsx';
import { OverlayLinkPanel } from './OverlayLinkPanel.tsx';
import { SceneCanvas } from './SceneCanvas.tsx';
import { SetupGuide } from './SetupGuide.tsx';

/** The page on which the streamer arranges a scene, with the canvas, the list of elements and the library. */
export function OverlayPage() {
  useEffect(listenForSceneKeys, []);
  return (
    <div className="flex h-full min-h-0">
      <div
        tabIndex={-1}
        className="flex min-w-0 flex-1 flex-col gap-4 overflow-y-auto p-5 outline-hidden [container-type:size]"
      >
        <SetupGuide />
        <div className="flex flex-1 items-stretch gap-5">
          <div className="flex min-w-0 flex-1 flex-col items-stretch gap-3">
            <SceneCanvas />
            {/* `relative` places this above the shadow of the canvas. */}
            <div className="relative shrink-0">
              <CanvasFooter />
            </div>
          </div>
          <ElementList />
        </div>
      </div>
      <LibraryColumn />
    </div>
  );
}

/** Below the canvas: the settings of the selected capture mode, or hints about editing. */
function CanvasFooter() {
  const t = useTranslator();
  const captureMode = useSceneOutputState((state) => state.selectedCaptureMode);
  if (captureMode === 'link') return <OverlayLinkPanel />;
  if (captureMode === 'game') return <InGameOverlayPanel />;
  return (
    <div className="mx-auto max-w-lg text-center text-balance text-[11px] leading-relaxed text-gray-500">
      <p>{t('studio.canvas.dragHint')}</p>
      <p>{t('studio.canvas.keysHint')}</p>
    </div>
  );
}

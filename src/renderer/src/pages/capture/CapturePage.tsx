import type { SceneElement } from '../../../../shared/records/studio.ts';
import { withLangQuery } from '../../../../shared/scenes/langQuery.ts';
import { createTranslator, DEFAULT_LOCALE, isSupportedLocale } from '../../i18n/index.ts';
import { stillLayers } from '../../widgets/stillLayers.ts';
import { WidgetFrame } from '../../widgets/WidgetFrame.tsx';
import { STAGE, useCapture, useFrameAddress } from './captureState.ts';

/** All that the capture window shows: the scene, over nothing. */
export function CapturePage() {
  const { gameId, scene, locale, scale } = useCapture();
  const t = createTranslator(isSupportedLocale(locale) ? locale : DEFAULT_LOCALE);
  return (
    <div className="drag-region fixed inset-0 overflow-hidden select-none">
      <div
        className="absolute top-1/2 left-1/2 -translate-1/2"
        style={{ width: STAGE.width, height: STAGE.height, scale }}
      >
        {gameId !== '' && <SoundEngine />}
        <Widgets scene={scene} locale={locale} />
        {scene.length === 0 && (
          <p
            lang={t.locale}
            className="pointer-events-none absolute inset-0 grid place-items-center text-center text-2xl font-bold tracking-[2px] text-white/15 uppercase"
          >
            {t('live.overlayWindow.waiting')}
          </p>
        )}
      </div>
    </div>
  );
}

/** It stays for as long as there is a game: a new one would forget which sounds are resting. */
const SoundEngine = () => (
  <iframe
    src="overlays/sound_engine.html"
    title="Sounds"
    allow="autoplay"
    className="pointer-events-none absolute size-px border-0 opacity-0"
  />
);

interface WidgetsProps {
  scene: readonly SceneElement[];
  locale: string;
}

const Widgets = ({ scene, locale }: WidgetsProps) =>
  stillLayers(scene, ({ url }) => String(withLangQuery(url, locale)))
    .filter(({ element }) => element.enabled !== false)
    .map(({ element, address, layer }) => (
      <div
        key={element.id}
        className="no-drag-region pointer-events-none absolute overflow-hidden"
        style={{
          left: element.x,
          top: element.y,
          width: element.width,
          height: element.height,
          zIndex: layer,
        }}
      >
        <Widget element={element} address={address} />
      </div>
    ));

/** Another address is another frame: one that loads a new page would keep the old one in its history. */
function Widget({ element, address }: { element: SceneElement; address: string }) {
  const shown = useFrameAddress(element.id, address);
  return <WidgetFrame key={shown} element={element} address={shown} />;
}

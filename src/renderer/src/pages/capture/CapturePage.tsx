import type { SceneElement } from '../../../../shared/records/studio.ts';
import { withLangQuery } from '../../../../shared/scenes/langQuery.ts';
import { createTranslator, DEFAULT_LOCALE, isSupportedLocale } from '../../i18n/index.ts';
import { STAGE, useCapture } from './captureState.ts';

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
          <p className="pointer-events-none absolute inset-0 grid place-items-center text-center text-2xl font-bold tracking-[2px] text-white/15 uppercase">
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

/**
 * A frame that moves within the document loads anew, and its counters with it. So the frames lie in an order that
 * never changes, and what covers what is told by their `z-index`.
 */
function Widgets({ scene, locale }: WidgetsProps) {
  return scene
    .flatMap((element, index) => {
      const address = String(withLangQuery(element.url, locale));
      return element.enabled === false ? [] : [{ element, address, key: `${element.id} ${address}`, index }];
    })
    .toSorted((a, b) => (a.key < b.key ? -1 : 1))
    .map(({ element, address, key, index }) => (
      <Widget key={key} element={element} address={address} layer={index + 1} />
    ));
}

interface WidgetProps {
  element: SceneElement;
  address: string;
  layer: number;
}

function Widget({ element, address, layer }: WidgetProps) {
  const { x, y, width, height } = element;
  const nativeWidth = element.nativeWidth || width;
  const nativeHeight = element.nativeHeight || height;
  return (
    <div
      className="no-drag-region pointer-events-none absolute overflow-hidden"
      style={{ left: x, top: y, width, height, zIndex: layer }}
    >
      {/* A frame of another colour scheme than the page around it has an opaque ground. */}
      <iframe
        src={address}
        title={element.name || element.id}
        allow="autoplay"
        className="block origin-top-left border-0 bg-transparent scheme-normal"
        style={{
          width: nativeWidth,
          height: nativeHeight,
          maxWidth: 'none',
          scale: `${width / nativeWidth} ${height / nativeHeight}`,
        }}
      />
    </div>
  );
}

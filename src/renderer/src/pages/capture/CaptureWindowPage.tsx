import { CAPTURE_WINDOW_CANVAS } from '../../../../shared/scenes/elements.ts';
import { createTranslator, DEFAULT_LOCALE, isSupportedLocale } from '../../i18n/index.ts';
import { WidgetFrame } from '../../widgets/WidgetFrame.tsx';
import { setWidgetPageIframe, type WidgetPage, useCaptureWindowState } from './captureState.ts';

/** The page of the capture window: the scene on a transparent background. */
export function CaptureWindowPage() {
  const { gameId, hasShownScene, pages: widgetPages, locale, scale } = useCaptureWindowState();
  const t = createTranslator(isSupportedLocale(locale) ? locale : DEFAULT_LOCALE);
  return (
    <div className="drag-region fixed inset-0 overflow-hidden select-none">
      <div className="absolute top-1/2 left-1/2 -translate-1/2" style={{ ...CAPTURE_WINDOW_CANVAS, scale }}>
        {gameId !== '' && <SoundEngine />}
        {widgetPages.map((page) => (
          <WidgetOnStream key={page.key} page={page} />
        ))}
        {!hasShownScene && (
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

/**
 * Plays the streamer's sound alerts. It stays in the document while the scene changes, because a new frame
 * would forget which sounds are on cooldown.
 */
const SoundEngine = () => (
  <iframe
    src="overlays/sound_engine.html"
    title="Sounds"
    allow="autoplay"
    className="pointer-events-none absolute size-px border-0 opacity-0"
  />
);

/**
 * One page of a widget. Until the page may be shown, it is nearly transparent. With an opacity of 0, the
 * browser wouldn't draw it, and the page could never report that it is ready.
 */
const WidgetOnStream = ({ page: { key, element, url, zIndex, isVisible } }: { page: WidgetPage }) => (
  <div
    ref={(box) => setWidgetPageIframe(key, box?.querySelector('iframe') ?? null)}
    className="no-drag-region pointer-events-none absolute overflow-hidden"
    style={{
      left: element.x,
      top: element.y,
      width: element.width,
      height: element.height,
      zIndex,
      opacity: isVisible ? 1 : 0.001,
    }}
  >
    <WidgetFrame element={element} url={url} />
  </div>
);

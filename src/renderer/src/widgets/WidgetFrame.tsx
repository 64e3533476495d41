import type { SceneElement } from '../../../shared/records/studio.ts';
import { toZlgameUrl } from '../../../shared/scenes/widgetUrl.ts';

interface WidgetFrameProps {
  element: SceneElement;
  /** The URL of the widget's page, including its settings. A new URL loads a new page. */
  url: string;
  className?: string;
}

/** A widget's page in an iframe. The page keeps its native size and is scaled to the size of its element. */
export function WidgetFrame({ element, url, className = '' }: WidgetFrameProps) {
  const { id, name, width, height } = element;
  const nativeWidth = element.nativeWidth || width;
  const nativeHeight = element.nativeHeight || height;
  return (
    <iframe
      name={id}
      src={toZlgameUrl(url)}
      title={name || id}
      data-widget={id}
      allow="autoplay"
      // `scheme-normal`: if the iframe's color scheme differs from that of its page, the browser gives it an
      // opaque background.
      className={`block origin-top-left border-0 bg-transparent scheme-normal ${className}`}
      style={{
        width: nativeWidth,
        height: nativeHeight,
        maxWidth: 'none',
        scale: `${width / nativeWidth} ${height / nativeHeight}`,
      }}
    />
  );
}

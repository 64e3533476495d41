import type { SceneElement } from '../../../shared/records/studio.ts';
import { getFrameUrl } from '../../../shared/scenes/widgetUrl.ts';

interface WidgetFrameProps {
  element: SceneElement;
  /** Its page, with its settings; another address is another page. */
  address: string;
  className?: string;
}

/** A widget's page at the size that it was made for, stretched into its element's box. */
export function WidgetFrame({ element, address, className = '' }: WidgetFrameProps) {
  const { id, name, width, height } = element;
  const nativeWidth = element.nativeWidth || width;
  const nativeHeight = element.nativeHeight || height;
  return (
    <iframe
      name={id}
      src={getFrameUrl(address)}
      title={name || id}
      data-widget={id}
      allow="autoplay"
      // A frame of another colour scheme than the page around it has an opaque ground.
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

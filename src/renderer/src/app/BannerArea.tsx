import { type ComponentType, useLayoutEffect, useRef } from 'react';
import { ComponentList } from './ComponentList.tsx';
import { reserveSpace } from './reserveSpace.ts';

/** The banners below the title bar. They push the page down when the streamer isn't about to click. */
export function BannerArea({ banners }: { banners: Readonly<Record<string, ComponentType>> }) {
  const bannersRef = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const { current: element } = bannersRef;
    const area = element?.parentElement;
    if (!element || !area) return;
    return reserveSpace(element, (height) => (area.style.height = `${height}px`));
  }, []);
  return (
    <div className="shrink-0 overflow-clip">
      <div ref={bannersRef}>
        <ComponentList components={banners} />
      </div>
    </div>
  );
}

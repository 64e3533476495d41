import { useCallback, useEffect, useLayoutEffect, useRef, useState, type ReactNode } from 'react';
import { useTranslator } from '../i18n/index.ts';
import { IconButton } from '../ui/IconButton.tsx';
import { StoreRowHeader } from './StoreRowHeader.tsx';

interface CardCarouselProps {
  title: string;
  subtitle?: string;
  /** Buttons at the right end of the header, before the arrows. */
  right?: ReactNode;
  /** Identifies the set of cards. When it changes, the row scrolls back to the start. */
  contentKey: string;
  children: ReactNode;
}

/**
 * An arrow button is disabled if the row can be scrolled by at most this distance: it may be a rounding error.
 */
const SCROLL_TOLERANCE_PX = 4;

/** A row of cards that scrolls sideways, with arrow buttons. */
export function CardCarousel({
  title,
  subtitle,
  right: extraButtons,
  contentKey,
  children,
}: CardCarouselProps) {
  const t = useTranslator();
  const row = useRef<HTMLDivElement>(null);
  const [canScroll, setCanScroll] = useState({ left: false, right: false });

  const updateCanScroll = useCallback(() => {
    if (!row.current) return;
    const { scrollLeft, scrollWidth, clientWidth } = row.current;
    const newState = {
      left: scrollLeft > SCROLL_TOLERANCE_PX,
      right: scrollLeft < scrollWidth - clientWidth - SCROLL_TOLERANCE_PX,
    };
    setCanScroll((current) =>
      current.left === newState.left && current.right === newState.right ? current : newState,
    );
  }, []);

  const previousContentKey = useRef(contentKey);
  useLayoutEffect(() => {
    if (previousContentKey.current !== contentKey) row.current?.scrollTo({ left: 0, behavior: 'instant' });
    previousContentKey.current = contentKey;
    updateCanScroll();
  }, [contentKey, updateCanScroll]);

  useEffect(() => {
    window.addEventListener('resize', updateCanScroll);
    return () => window.removeEventListener('resize', updateCanScroll);
  }, [updateCanScroll]);

  const scroll = (direction: 1 | -1) => {
    const width = row.current?.clientWidth ?? 0;
    row.current?.scrollBy({ left: direction * Math.max(200, width - 120), behavior: 'smooth' });
  };
  return (
    <section aria-label={title}>
      <StoreRowHeader
        title={title}
        subtitle={subtitle}
        right={
          <>
            {extraButtons}
            {/* Keyboard users don't need the arrows: the row scrolls to the focused card. */}
            {(canScroll.left || canScroll.right) && (
              <>
                <IconButton
                  icon="chevronLeft"
                  label={t('store.rows.scrollLeft', { title })}
                  tabIndex={-1}
                  disabled={!canScroll.left}
                  onClick={() => scroll(-1)}
                />
                <IconButton
                  icon="chevronRight"
                  label={t('store.rows.scrollRight', { title })}
                  tabIndex={-1}
                  disabled={!canScroll.right}
                  onClick={() => scroll(1)}
                />
              </>
            )}
          </>
        }
      />
      <div
        ref={row}
        onScroll={updateCanScroll}
        className="-mx-2 -mt-2 flex snap-x scroll-px-2 gap-4 overflow-x-auto px-2 pt-2 pb-3 [scrollbar-width:none]"
      >
        {children}
      </div>
    </section>
  );
}

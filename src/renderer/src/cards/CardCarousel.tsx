import { useCallback, useEffect, useLayoutEffect, useRef, useState, type ReactNode } from 'react';
import { useTranslator } from '../i18n/index.ts';
import { IconButton } from '../ui/IconButton.tsx';
import { StoreRowHeader } from './StoreRowHeader.tsx';

interface CardStripProps {
  title: string;
  subtitle?: string;
  /** Buttons before the arrows. */
  right?: ReactNode;
  /** Says when the cards are others: the strip then begins anew. */
  content: string;
  children: ReactNode;
}

/** What is left to scroll may be a rounding error. */
const SLACK = 4;

/** A row of cards that scrolls sideways: by wheel, by keyboard and by its arrows. */
export function CardStrip({ title, subtitle, right, content, children }: CardStripProps) {
  const t = useTranslator();
  const strip = useRef<HTMLDivElement>(null);
  const [ways, setWays] = useState({ left: false, right: false });

  const measure = useCallback(() => {
    if (!strip.current) return;
    const { scrollLeft, scrollWidth, clientWidth } = strip.current;
    const next = { left: scrollLeft > SLACK, right: scrollLeft < scrollWidth - clientWidth - SLACK };
    setWays((now) => (now.left === next.left && now.right === next.right ? now : next));
  }, []);

  const shown = useRef(content);
  useLayoutEffect(() => {
    if (shown.current !== content) strip.current?.scrollTo({ left: 0, behavior: 'instant' });
    shown.current = content;
    measure();
  }, [content, measure]);

  useEffect(() => {
    window.addEventListener('resize', measure);
    return () => window.removeEventListener('resize', measure);
  }, [measure]);

  const scroll = (way: 1 | -1) => {
    const width = strip.current?.clientWidth ?? 0;
    strip.current?.scrollBy({ left: way * Math.max(200, width - 120), behavior: 'smooth' });
  };
  return (
    <section aria-label={title}>
      <StoreRowHeader
        title={title}
        subtitle={subtitle}
        right={
          <>
            {right}
            {/* The keyboard goes from card to card, and the strip follows. */}
            {(ways.left || ways.right) && (
              <>
                <IconButton
                  icon="chevronLeft"
                  label={t('store.rows.scrollLeft', { title })}
                  tabIndex={-1}
                  disabled={!ways.left}
                  onClick={() => scroll(-1)}
                />
                <IconButton
                  icon="chevronRight"
                  label={t('store.rows.scrollRight', { title })}
                  tabIndex={-1}
                  disabled={!ways.right}
                  onClick={() => scroll(1)}
                />
              </>
            )}
          </>
        }
      />
      <div
        ref={strip}
        onScroll={measure}
        className="-mx-2 -mt-2 flex snap-x scroll-px-2 gap-4 overflow-x-auto px-2 pt-2 pb-3 [scrollbar-width:none]"
      >
        {children}
      </div>
    </section>
  );
}

import { useLayoutEffect, useRef, type ReactNode } from 'react';
import { classes } from '../ui/classes.ts';

interface PageContainerProps {
  /** The page's selected tab. When it changes, the page scrolls to the top. */
  tab?: string | undefined;
  /** Moves the keyboard focus to the page when it opens. */
  takesFocus?: boolean;
  /** The page is exactly as high as the window, and parts of it scroll instead. */
  isFullHeight?: boolean | undefined;
  children: ReactNode;
}

/**
 * The scrolling area below the top bar. Its padding at the bottom keeps the last lines clear of
 * `FloatingCards`.
 */
export function PageContainer({
  tab,
  takesFocus = false,
  isFullHeight = false,
  children,
}: PageContainerProps) {
  const containerRef = useRef<HTMLElement>(null);
  const elementFocusedBeforeHiding = useRef<Element>(null);
  const previousTab = useRef(tab);

  useLayoutEffect(() => {
    const element = containerRef.current;
    // The page was hidden behind a game's page and is shown again: return the focus to where it was.
    if (elementFocusedBeforeHiding.current instanceof HTMLElement)
      elementFocusedBeforeHiding.current.focus({ preventScroll: true });
    // Focus this page if no element has the focus: the one that opened the page may be gone, such as the
    // command palette. Otherwise the keyboard would continue at another page's entry in the sidebar.
    else if (takesFocus || document.activeElement === document.body) element?.focus({ preventScroll: true });
    return () => {
      elementFocusedBeforeHiding.current = element?.contains(document.activeElement)
        ? document.activeElement
        : null;
    };
  }, [takesFocus]);

  useLayoutEffect(() => {
    if (previousTab.current !== tab) containerRef.current?.scrollTo({ top: 0 });
    previousTab.current = tab;
  }, [tab]);

  return (
    <main
      ref={containerRef}
      tabIndex={-1}
      className={classes(
        'min-h-0 flex-1 overflow-y-auto bg-zl-stage px-6 pt-2 outline-hidden will-change-scroll',
        isFullHeight
          ? 'pb-foot-4 [overflow-anchor:none] has-[.news-seat]:pb-4'
          : 'pb-foot-24 [scrollbar-gutter:stable]',
      )}
    >
      {children}
    </main>
  );
}

import { type RefObject, useEffect, useEffectEvent, useLayoutEffect } from 'react';
import { ignoreClicksBriefly } from './ignoreClicksBriefly.ts';

/**
 * For messages that appear by themselves. Clicks on a new message are ignored for a moment, because they may
 * have been meant for what was there before. After `autoDismissMs`, this hook calls `onDismiss`. While the
 * pointer or the focus is on this message or one beside it, the message stays, and the hook tries again after
 * the same time.
 */
export function useAutoDismiss(
  messageRef: RefObject<HTMLElement | null>,
  autoDismissMs: number | undefined,
  onDismiss: (() => void) | undefined,
) {
  const dismissUnlessInUse = useEffectEvent(() => {
    if (!messageRef.current?.parentElement?.matches(':hover, :focus-within')) onDismiss?.();
  });
  useLayoutEffect(() => ignoreClicksBriefly(messageRef.current), [messageRef]);
  useEffect(() => {
    if (autoDismissMs === undefined) return;
    const timer = setInterval(() => dismissUnlessInUse(), autoDismissMs);
    return () => clearInterval(timer);
  }, [autoDismissMs]);
}

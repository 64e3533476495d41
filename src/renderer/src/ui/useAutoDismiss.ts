import { type RefObject, useEffect, useEffectEvent, useLayoutEffect } from 'react';
import { ignoreClicksBriefly } from './ignoreClicksBriefly.ts';
import { getInputIdleMs, MIN_INPUT_IDLE_MS } from './inputActivity.ts';

/**
 * How long there must be no input before a message disappears, in ms. Banners only become visible after
 * `MIN_INPUT_IDLE_MS` without input: see `reserveSpace`. The rest is the time to read them.
 */
const MIN_IDLE_MS = MIN_INPUT_IDLE_MS + 3_000;
const RETRY_INTERVAL_MS = 1_000;

/**
 * For messages that appear by themselves. Clicks on a new message are ignored for a moment, because they may
 * have been meant for what was there before. After `autoDismissMs`, this hook calls `onDismiss`. This may move
 * other messages, so it waits until there was no input for some seconds, and until the pointer and the focus have
 * left this message and those beside it.
 */
export function useAutoDismiss(
  messageRef: RefObject<HTMLElement | null>,
  autoDismissMs: number | undefined,
  onDismiss: (() => void) | undefined,
) {
  const dismiss = useEffectEvent(() => onDismiss?.());
  useLayoutEffect(() => ignoreClicksBriefly(messageRef.current), [messageRef]);
  useEffect(() => {
    if (autoDismissMs === undefined) return;
    const dismissWhenCalm = () => {
      const isInUse = messageRef.current?.parentElement?.matches(':hover, :focus-within');
      if (isInUse || getInputIdleMs() < MIN_IDLE_MS) timer = setTimeout(dismissWhenCalm, RETRY_INTERVAL_MS);
      else dismiss();
    };
    let timer = setTimeout(dismissWhenCalm, autoDismissMs);
    return () => clearTimeout(timer);
  }, [messageRef, autoDismissMs]);
}

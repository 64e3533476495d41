import { useEffect, useEffectEvent, useState } from 'react';
import { useChatState } from '../../../data/community/community.ts';

/**
 * Loads the data of a section when the community is connected, again after a lost connection, and when the admin clicks
 * on "Refresh".
 */
export function useRefresh(load: () => Promise<{ ok: boolean }>) {
  const isOnline = useChatState(({ conn }) => conn === 'online');
  const [clickCount, setClickCount] = useState(0);
  /** The latest response, and how often the admin had clicked on "Refresh" until then. */
  const [response, setResponse] = useState<{ ok: boolean; clickCount: number } | null>(null);
  const loadNow = useEffectEvent(load);
  useEffect(() => {
    if (!isOnline) return;
    let isInterrupted = false;
    void loadNow().then(({ ok }) => {
      if (!isInterrupted) setResponse({ ok, clickCount });
    });
    return () => {
      isInterrupted = true;
    };
  }, [isOnline, clickCount]);

  const isLoading = isOnline && response?.clickCount !== clickCount;
  return {
    isLoading,
    hasFailed: !isLoading && response?.ok === false,
    isRefreshDisabled: !isOnline || isLoading,
    onRefresh: () => setClickCount(clickCount + 1),
    /**
     * For `useStableRows`. Changes when the admin has opened the page or clicked on "Refresh", and the rows have been
     * loaded. After a lost connection, it stays the same.
     */
    resetKey: response?.clickCount,
  };
}

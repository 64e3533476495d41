import { useEffect, useState } from 'react';
import { localDay } from '../../../../shared/days.ts';
import { type AnalyticsRange, analyticsRanges, type Loaded } from './loadAnalytics.ts';

export interface Analytics<Data> {
  range: AnalyticsRange;
  /** The data that was loaded last. It stays while newer data is loading, and if that fails. */
  data: Data | null;
  isLoading: boolean;
  failure: { message: string | null } | null;
  chooseRange: (range: AnalyticsRange) => void;
  refresh: () => void;
}

/**
 * Loads the data of an analytics page: when it opens, when the streamer chooses another range, and when the
 * streamer returns to the launcher on another day. Otherwise, "today" would show yesterday. Only the response
 * to the latest request is used.
 */
export function useAnalytics<Data>(load: (range: AnalyticsRange) => Promise<Loaded<Data>>): Analytics<Data> {
  const [wish, setWish] = useState({ range: analyticsRanges[1] });
  const [{ data, failure, answered }, settle] = useState<{
    data: Data | null;
    failure: Analytics<Data>['failure'];
    answered: typeof wish | null;
  }>({ data: null, failure: null, answered: null });

  useEffect(() => {
    let isWanted = true;
    void load(wish.range).then((answer) => {
      if (!isWanted) return;
      settle((former) =>
        answer.ok
          ? { data: answer.data, failure: null, answered: wish }
          : { data: former.data, failure: answer, answered: wish },
      );
    });
    return () => void (isWanted = false);
  }, [load, wish]);

  useEffect(() => {
    const day = localDay(Date.now());
    const lookAtDay = () => localDay(Date.now()) === day || setWish({ range: wish.range });
    window.addEventListener('focus', lookAtDay);
    return () => window.removeEventListener('focus', lookAtDay);
  }, [wish]);

  const isLoading = answered !== wish;
  return {
    range: wish.range,
    data,
    isLoading,
    failure: isLoading ? null : failure,
    chooseRange: (range) => setWish({ range }),
    refresh: () => setWish({ range: wish.range }),
  };
}

import { useEffect, useState } from 'react';
import { toLocalDay } from '../../../../shared/days.ts';
import { type AnalyticsRange, analyticsRanges, type LoadResult } from './loadAnalytics.ts';

export interface Analytics<Data> {
  range: AnalyticsRange;
  /** The data of the last successful request. It stays while newer data is loading, and if that fails. */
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
export function useAnalytics<Data>(
  load: (range: AnalyticsRange) => Promise<LoadResult<Data>>,
): Analytics<Data> {
  const [request, setRequest] = useState({ range: analyticsRanges[1] });
  const [{ data, failure, completedRequest }, setResponse] = useState<{
    data: Data | null;
    failure: Analytics<Data>['failure'];
    completedRequest: typeof request | null;
  }>({ data: null, failure: null, completedRequest: null });

  useEffect(() => {
    let isLatest = true;
    void load(request.range).then((result) => {
      if (!isLatest) return;
      setResponse((previous) =>
        result.ok
          ? { data: result.data, failure: null, completedRequest: request }
          : { data: previous.data, failure: result, completedRequest: request },
      );
    });
    return () => void (isLatest = false);
  }, [load, request]);

  useEffect(() => {
    const day = toLocalDay(Date.now());
    const reloadOnNewDay = () => toLocalDay(Date.now()) === day || setRequest({ range: request.range });
    window.addEventListener('focus', reloadOnNewDay);
    return () => window.removeEventListener('focus', reloadOnNewDay);
  }, [request]);

  const isLoading = completedRequest !== request;
  return {
    range: request.range,
    data,
    isLoading,
    failure: isLoading ? null : failure,
    chooseRange: (range) => setRequest({ range }),
    refresh: () => setRequest({ range: request.range }),
  };
}

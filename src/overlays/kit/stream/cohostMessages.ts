import type { CohostPageOpened } from '../../../shared/records/cohost.ts';
import { preview } from '../page/identity.ts';
import { getGameApi, runSafely } from './events.ts';

const send = (callApi: (api: NonNullable<ReturnType<typeof getGameApi>>) => void): void => {
  const api = preview ? undefined : getGameApi();
  if (api) runSafely(() => callApi(api));
};

/** Reports to the co-host's service that this page shows the co-host. Call this every ten seconds. */
export const hostHello = (surface: CohostPageOpened['surface']): void =>
  send((api) => api.hostHello?.({ surface }));

/**
 * Reports to the co-host's service that the co-host has finished speaking a line. The next one can follow.
 */
export const hostDone = (lineId: string): void => send((api) => api.hostDone?.(lineId));

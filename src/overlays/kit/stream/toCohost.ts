import type { HostHello } from '../../../shared/records/cohost.ts';
import { preview } from '../page/identity.ts';
import { bridge, guarded } from './hub.ts';

const send = (say: (api: NonNullable<ReturnType<typeof bridge>>) => void): void => {
  const api = preview ? undefined : bridge();
  if (api) guarded(() => say(api));
};

/** This page shows the co-host: say it again every ten seconds. */
export const hostHello = (surface: HostHello['surface']): void => send((api) => api.hostHello?.({ surface }));

/** A line was played to its end: the co-host may go on. */
export const hostDone = (lineId: string): void => send((api) => api.hostDone?.(lineId));

import type { LaunchStudioRequest } from '../../../shared/records/studio.ts';
import { getStreamer } from '../data/account/accountSession.ts';

/** Opens the Studio window, or leads the open one there. */
export function openStudio(place: Omit<LaunchStudioRequest, 'token'> = {}) {
  const { token } = getStreamer();
  window.desktop?.ipc.send('launch-studio', { ...place, ...(token && { token }) });
}

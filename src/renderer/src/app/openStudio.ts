import type { LaunchStudioRequest } from '../../../shared/records/studio.ts';
import { getStreamer } from '../data/account/accountSession.ts';

/** Opens Studio's window, or brings it to the front. `target` names a page or dialog in it. */
export function openStudio(target: Omit<LaunchStudioRequest, 'token'> = {}) {
  const { token } = getStreamer();
  window.desktop?.ipc.send('launch-studio', { ...target, ...(token && { token }) });
}

import type { LauncherUpdateStatus } from '../../../../shared/records/launcher.ts';
import { getAppPrefs } from '../settings/appPrefs.ts';
import { createStore, useStore } from '../createStore.ts';

interface LauncherUpdate {
  /** The message about an update that the streamer sees, until they close it. */
  shownUpdateStatus: LauncherUpdateStatus | null;
  /** The version that is ready to be installed. */
  downloadedVersion: string | null;
  /** The version for which the streamer has clicked on "Later". */
  postponedVersion: string | null;
}

const updateState = createStore<LauncherUpdate>(
  { shownUpdateStatus: null, downloadedVersion: null, postponedVersion: null },
  connectUpdates,
);

export const useLauncherUpdateStatus = () =>
  useStore(updateState, ({ shownUpdateStatus }) => shownUpdateStatus);

/**
 * The version that should be offered for installation. Null if there is none, if the streamer has postponed
 * it, or if `shownUpdateStatus` already shows a message about it.
 */
export const useDownloadedVersionUnlessPostponed = () =>
  useStore(updateState, ({ shownUpdateStatus, downloadedVersion, postponedVersion }) =>
    downloadedVersion === postponedVersion || (shownUpdateStatus && shownUpdateStatus.status !== 'error')
      ? null
      : downloadedVersion,
  );

/** The version that is ready to be installed, even if the streamer has postponed it. */
export const useDownloadedLauncherVersion = () =>
  useStore(updateState, ({ downloadedVersion }) => downloadedVersion);

/** How many checks for updates this page has started that are still running. */
let updateChecksStartedByPage = 0;
/** Whether the main process has started the running check for updates, as it does when a game is launched. */
let isUpdateCheckByMainProcess = false;

/**
 * Returns whether to show the status to the streamer. If a check that the main process has started finds
 * nothing or fails, they needn't know.
 */
function trackCheckAndShouldShowStatus({ status }: LauncherUpdateStatus): boolean {
  const wasCheckByMainProcess = isUpdateCheckByMainProcess;
  isUpdateCheckByMainProcess = status === 'checking' && updateChecksStartedByPage === 0;
  return (
    !isUpdateCheckByMainProcess &&
    !(wasCheckByMainProcess && (status === 'not-available' || status === 'error'))
  );
}

function handleStatus(status: LauncherUpdateStatus) {
  if (!status.background && trackCheckAndShouldShowStatus(status))
    updateState.change({ shownUpdateStatus: status });
  if (status.status === 'downloaded' && status.version)
    updateState.change({ downloadedVersion: status.version });
  if (status.failure === 'changed') updateState.change({ downloadedVersion: null });
}

function connectUpdates() {
  const ipc = window.desktop?.ipc;
  if (!ipc) return () => {};
  const unsubscribers = [
    ipc.on('launcher:update-status', handleStatus),
    // If a game needs the update, offer it again, even if the streamer has postponed it.
    ipc.on('game:launch-blocked', ({ reason }) => {
      if (reason === 'launcher-update-required') updateState.change({ postponedVersion: null });
    }),
  ];
  const { autoUpdate } = getAppPrefs();
  window.api?.setAutoUpdate(autoUpdate);
  if (autoUpdate) void checkForLauncherUpdate().catch(() => {});
  return () => {
    unsubscribers.forEach((stop) => stop());
    // Remove the message, so that the next streamer who signs in doesn't see it.
    updateState.change({ shownUpdateStatus: null });
  };
}

/** Looks for an update. `useLauncherUpdateStatus` shows the result. */
export async function checkForLauncherUpdate() {
  updateChecksStartedByPage += 1;
  try {
    return await window.api?.checkForLauncherUpdate();
  } finally {
    updateChecksStartedByPage -= 1;
  }
}

/** Closes the launcher, installs the update and starts the new version. */
export const installLauncherUpdate = () => window.api?.installLauncherUpdate();
export const postponeLauncherUpdate = () =>
  updateState.change({ postponedVersion: updateState.get().downloadedVersion });
export function closeLauncherUpdateMessage() {
  if (updateState.get().shownUpdateStatus?.status === 'downloaded') postponeLauncherUpdate();
  updateState.change({ shownUpdateStatus: null });
}

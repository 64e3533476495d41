import type { LauncherUpdateStatus } from '../../shared/records/launcher.ts';
import type { Clock } from '../clock.ts';
import { isHigherVersion } from '../games/launch/updateGate.ts';
import type { EventLog } from '../log/eventLog.ts';
import type { Store } from '../stores/stores.ts';
import type { TriedUpdate } from '../stores/triedUpdate.ts';
import { verifyFileSha512 } from './downloadVerifiedFile.ts';
import {
  downloadLauncherInstaller,
  type Installer,
  type InstallerPlaces,
  removeInstallers,
} from './launcherInstaller.ts';
import { asUpdateError, UpdateError } from './updateError.ts';
import { fetchUpdateInfo, type UpdateInfo } from './updateInfo.ts';

/** The installer closes what is left of this launcher: it gets the time to end by itself. */
const QUIT_AFTER_MS = 200;

export interface UpdateSteps extends InstallerPlaces {
  runningVersion: string;
  updateFeedUrl: string;
  /** Where a streamer finds the launcher by hand: a host's name. */
  siteHost: string;
  tell(status: LauncherUpdateStatus): void;
  /** Resolves once the installer runs. */
  start(installerPath: string): Promise<void>;
  /** The last launcher whose installer was run, also before this start. */
  tried: Store<TriedUpdate>;
  quit(): void;
  log: EventLog['log'];
}

/** The launcher's own updates, each step told to its page. */
export interface LauncherUpdates {
  readonly last: LauncherUpdateStatus;
  publishUpdateStatus(status: LauncherUpdateStatus): void;
  /** What is told from now on comes from the timer, or from the streamer. */
  setBackground(isBackground: boolean): void;
  /** Asks which launcher is the newest, and begins to bring it. A failure has been told when this rejects. */
  check(): Promise<{ version: string; newer: UpdateInfo | null }>;
  /** The same version is never brought twice at a time. A failure has been told when this rejects. */
  startInstallerDownload(info: UpdateInfo): Promise<void>;
  /**
   * Whether there is any hope for the newest version: its installer could be had, and hasn't left this launcher as it
   * is. Else nobody may have to wait for the update.
   */
  canInstall(): boolean;
  /** Runs the installer, if it is still the one that was brought, and ends the launcher. */
  install(): Promise<void>;
  /** All but the one that is on its way or waits to be run. Answers whether they could go. */
  removeOldInstallers(): Promise<boolean>;
}

export function createLauncherUpdates(steps: UpdateSteps, clock: Clock): LauncherUpdates {
  let last: LauncherUpdateStatus = { status: 'idle' };
  let isBackground = false;
  let installer: Installer | null = null;
  let checking: ReturnType<LauncherUpdates['check']> | null = null;
  let download: { version: string; done: Promise<void> } | null = null;
  let isInstalling = false;
  let newest = '';
  /** The version that couldn't be had, until it is there after all. */
  let missing = '';

  const publishUpdateStatus = (status: LauncherUpdateStatus) => {
    last = { ...status, background: isBackground };
    steps.tell(last);
  };

  const fail = (failed: unknown): UpdateError => {
    const error = asUpdateError(failed);
    const { failure, message, cause } = error;
    const inner = cause instanceof Error ? cause.message : undefined;
    steps.log('launcher-update', { failure, error: message, cause: inner });
    publishUpdateStatus({ status: 'error', error: message, failure });
    return error;
  };

  const publishDownloaded = ({ version, path }: Installer) =>
    publishUpdateStatus({ status: 'downloaded', version, installerPath: path });

  const bring = async (info: UpdateInfo) => {
    const { version } = info;
    try {
      installer = await downloadLauncherInstaller(info, steps, (percent) => {
        const isTold = last.status === 'downloading' && last.version === version && last.percent === percent;
        if (!isTold) publishUpdateStatus({ status: 'downloading', percent, version });
      });
      if (missing === version) missing = '';
      publishDownloaded(installer);
    } catch (error) {
      missing = version;
      throw fail(error);
    }
  };

  const startInstallerDownload = (info: UpdateInfo) => {
    if (download?.version === info.version) return download.done;
    const own = { version: info.version, done: bring(info) };
    download = own;
    const forget = () => {
      if (download === own) download = null;
    };
    own.done.then(forget, forget);
    return own.done;
  };

  const checkNow = async () => {
    publishUpdateStatus({ status: 'checking' });
    const info = await fetchUpdateInfo(steps.updateFeedUrl).catch((error: unknown) => {
      throw fail(error);
    });
    if (!info) steps.log('launcher-update', { note: 'no launcher has been released yet' });
    const version = info?.version ?? steps.runningVersion;
    newest = version;
    if (!info || !isHigherVersion(version, steps.runningVersion)) {
      publishUpdateStatus({ status: 'not-available', version });
      return { version, newer: null };
    }
    if (installer?.version === version) {
      publishDownloaded(installer);
    } else if (download?.version !== version) {
      publishUpdateStatus({ status: 'available', version });
      // Its failure has been told.
      startInstallerDownload(info).catch(() => {});
    }
    return { version, newer: info };
  };

  const startInstaller = async ({ version, path, sha512 }: Installer) => {
    if (!(await verifyFileSha512(path, sha512))) {
      installer = null;
      missing = version;
      throw new UpdateError(
        'changed',
        `Update could not be verified. Please download Zanderloop again from ${steps.siteHost}.`,
      );
    }
    steps.tried.change(() => ({ version }));
    try {
      await steps.start(path);
    } catch (error) {
      throw new UpdateError(
        'not-started',
        `The update could not be started. Please download Zanderloop again from ${steps.siteHost}.`,
        error,
      );
    }
  };

  return {
    get last() {
      return last;
    },
    publishUpdateStatus,
    setBackground: (on) => void (isBackground = on),
    check() {
      checking ??= checkNow().finally(() => (checking = null));
      return checking;
    },
    startInstallerDownload,
    canInstall: () => ![missing, steps.tried.value().version].includes(newest),
    removeOldInstallers() {
      const kept = [installer?.version, download?.version].filter((version) => version !== undefined);
      return removeInstallers(steps.folder, kept);
    },
    async install() {
      if (!installer || isInstalling) return;
      isInstalling = true;
      try {
        await startInstaller(installer);
        clock.after(QUIT_AFTER_MS, steps.quit);
      } catch (error) {
        isInstalling = false;
        fail(error);
      }
    },
  };
}

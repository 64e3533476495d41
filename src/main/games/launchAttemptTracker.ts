/**
 * A launch that is being prepared. Several launches can overlap. The last one that succeeds wins. If a later
 * launch fails, for instance because its game is damaged, the earlier ones continue.
 */
export interface LaunchAttempt {
  /**
   * Resolves with false if a later launch has replaced this one, and with true if all later launches have
   * failed. While a later launch is still being prepared, the promise stays pending.
   */
  isStillLatest(): Promise<boolean>;
  /**
   * Call it when this game can be started. For all earlier launches, `isStillLatest` then resolves with
   * false.
   */
  cancelEarlierLaunches(): void;
  /** Call it when the launch has failed. Has no effect after `cancelEarlierLaunches`. */
  resumeEarlierLaunches(): void;
}

interface TrackedLaunch {
  hasSucceeded: Promise<boolean>;
  nextLaunch: TrackedLaunch | null;
}

/**
 * Returns a function to call when a launch begins. Its result tells whether a later launch has replaced this
 * one.
 */
export function createLaunchAttemptTracker(): () => LaunchAttempt {
  let lastLaunch: TrackedLaunch | null = null;
  return () => {
    let resolveHasSucceeded: (hasSucceeded: boolean) => void = () => {};
    const launch: TrackedLaunch = {
      hasSucceeded: new Promise((resolve) => (resolveHasSucceeded = resolve)),
      nextLaunch: null,
    };
    if (lastLaunch) lastLaunch.nextLaunch = launch;
    lastLaunch = launch;
    return {
      async isStillLatest() {
        for (let laterLaunch = launch.nextLaunch; laterLaunch; laterLaunch = laterLaunch.nextLaunch)
          if (await laterLaunch.hasSucceeded) return false;
        return true;
      },
      cancelEarlierLaunches: () => resolveHasSucceeded(true),
      resumeEarlierLaunches: () => resolveHasSucceeded(false),
    };
  };
}

import type { App } from 'electron';

/**
 * Runs when the process is about to end; may be called more than once. When Windows shuts down or the user logs
 * off, the application itself hears nothing: only its windows are told.
 */
export function onLastMoment(app: App, run: () => void): void {
  app.on('before-quit', run);
  app.on('quit', run);
  app.on('browser-window-created', (_event, window) => {
    window.on('query-session-end', run);
    window.on('session-end', run);
  });
}

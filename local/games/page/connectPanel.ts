/*
 * Wires the connect form and the window buttons to the launcher. A submit sends the name out
 * through `api`, and the status messages that come back decide what the next submit does. The form
 * is enabled last, after its handlers are in place.
 */
import type { GameApi } from '../../../src/shared/pageBridge.ts';
import type { ConnectionStatus } from '../../../src/shared/records/live.ts';

const getElement = <T extends HTMLElement>(id: string) => document.getElementById(id) as T;

/** Sets up the field for the TikTok name, and the buttons that minimize and close the window. */
export function setUpConnectPanel(
  api: GameApi | undefined,
  prefs: Record<string, unknown>,
  recordReceived: <T>(channel: string, handle: (payload: T) => void) => (payload: T) => void,
) {
  const username = getElement<HTMLInputElement>('username');
  const button = getElement<HTMLButtonElement>('go');
  let status: ConnectionStatus['status'] = 'disconnected';
  if (typeof prefs.username === 'string') username.value = prefs.username;

  getElement('connect').addEventListener('submit', (event) => {
    event.preventDefault();
    // Only 'connected' makes a submit leave. In 'connecting' or 'error' it sends the name again.
    if (status === 'connected') return api?.tiktokDisconnect();
    username.value = username.value.trim().replace(/^@/, '');
    // The spread keeps the other preferences, with the values they had when the panel was set up.
    api?.setGamePrefs({ ...prefs, username: username.value });
    api?.tiktokConnect(username.value);
  });
  api?.onTiktokStatus(
    recordReceived('tiktok:status', (connection) => {
      status = connection.status;
      document.body.dataset.status = status;
      button.textContent =
        status === 'connected' ? 'Leave' : status === 'connecting' ? 'Connecting' : 'Connect';
      getElement('status').textContent = status === 'error' ? (connection.error ?? 'That did not work.') : '';
    }),
  );
  // Enable the form only now: without the handler above, submitting it would have reloaded the page.
  username.disabled = button.disabled = false;

  // Returns the click handler, so nothing is sent during setup. Without `window.desktop`, a click
  // does nothing.
  const sendToWindow = (channel: 'close-window' | 'minimize-window') => () =>
    window.desktop?.ipc.send(channel);
  getElement('close').addEventListener('click', sendToWindow('close-window'));
  getElement('minimize').addEventListener('click', sendToWindow('minimize-window'));
}

/*
 * Connects the name field and its button to the TikTok connection. Submitting the form connects or
 * disconnects, depending on `status`, which changes only when `onTiktokStatus` reports something.
 * That handler also updates the button, the error text and the `data-status` attribute of the
 * body. Without `api`, the form only tidies the name.
 */
import type { GameApi } from '../../../src/shared/pageBridge.ts';
import type { ConnectionStatus } from '../../../src/shared/records/live.ts';

const getElement = <T extends HTMLElement>(id: string) => document.getElementById(id) as T;

/** Sets up the field for the TikTok name, and the buttons that minimize and close the window. */
export function setUpConnectForm(
  api: GameApi | undefined,
  prefs: Record<string, unknown>,
  withMessageLog: <T>(channel: string, handler: (payload: T) => void) => (payload: T) => void,
) {
  const nameInput = getElement<HTMLInputElement>('username');
  const connectButton = getElement<HTMLButtonElement>('go');
  let status: ConnectionStatus['status'] = 'disconnected';
  if (typeof prefs.username === 'string') nameInput.value = prefs.username;

  getElement('connect').addEventListener('submit', (event) => {
    event.preventDefault();
    if (status === 'connected') return api?.tiktokDisconnect();
    nameInput.value = nameInput.value.trim().replace(/^@/, '');
    api?.setGamePrefs({ ...prefs, username: nameInput.value });
    api?.tiktokConnect(nameInput.value);
  });
  api?.onTiktokStatus(
    withMessageLog('tiktok:status', (connection) => {
      status = connection.status;
      document.body.dataset.status = status;
      connectButton.textContent =
        status === 'connected' ? 'Leave' : status === 'connecting' ? 'Connecting' : 'Connect';
      // Any status other than `error` clears the previous message.
      getElement('status').textContent = status === 'error' ? (connection.error ?? 'That did not work.') : '';
    }),
  );
  // Enable the form only now: without the handler above, submitting it would have reloaded the page.
  nameInput.disabled = connectButton.disabled = false;

  // Returns a click listener for the given channel. Where `window.desktop` is missing, a click
  // does nothing.
  const sendToWindow = (channel: 'close-window' | 'minimize-window') => () =>
    window.desktop?.ipc.send(channel);
  getElement('close').addEventListener('click', sendToWindow('close-window'));
  getElement('minimize').addEventListener('click', sendToWindow('minimize-window'));
}

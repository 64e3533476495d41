import type { GameApi } from '../../../src/shared/pageBridge.ts';
import type { ConnectionStatus } from '../../../src/shared/records/live.ts';

const find = <T extends HTMLElement>(id: string) => document.getElementById(id) as T;

/** The field for the TikTok name, and the window's own buttons: each game has them. */
export function connectPanel(
  api: GameApi | undefined,
  prefs: Record<string, unknown>,
  noted: <T>(channel: string, handle: (payload: T) => void) => (payload: T) => void,
) {
  const username = find<HTMLInputElement>('username');
  const button = find<HTMLButtonElement>('go');
  let status: ConnectionStatus['status'] = 'disconnected';
  if (typeof prefs.username === 'string') username.value = prefs.username;

  find('connect').addEventListener('submit', (event) => {
    event.preventDefault();
    if (status === 'connected') return api?.tiktokDisconnect();
    username.value = username.value.trim().replace(/^@/, '');
    api?.setGamePrefs({ ...prefs, username: username.value });
    api?.tiktokConnect(username.value);
  });
  api?.onTiktokStatus(
    noted('tiktok:status', (next) => {
      status = next.status;
      document.body.dataset.status = status;
      button.textContent =
        status === 'connected' ? 'Leave' : status === 'connecting' ? 'Connecting' : 'Connect';
      find('status').textContent = status === 'error' ? (next.error ?? 'That did not work.') : '';
    }),
  );
  // Until somebody listened, a name that was typed would have been lost, and the button would have loaded the page again.
  username.disabled = button.disabled = false;

  const sendToWindow = (channel: 'close-window' | 'minimize-window') => () =>
    window.desktop?.ipc.send(channel);
  find('close').addEventListener('click', sendToWindow('close-window'));
  find('minimize').addEventListener('click', sendToWindow('minimize-window'));
}

import { io } from 'socket.io-client';
import { supabaseClient } from '../account/supabaseClient.ts';

/** The state of the connection between a game that runs in the launcher's window and its server. */
export type GameServerStatus =
  | 'Disconnected'
  | 'Supabase not configured'
  | 'No Auth Session'
  | 'Connecting...'
  | 'Connected'
  | `Connection Error: ${string}`;

/**
 * Connects to the realtime server as the signed-in account. Returns a function that disconnects. After that,
 * `onStatus` is no longer called.
 */
export function connectToGameServer(
  gameId: string | undefined,
  onStatus: (status: GameServerStatus) => void,
): () => void {
  if (!supabaseClient) {
    onStatus('Supabase not configured');
    return () => {};
  }
  let disconnect = () => {};
  let isStopped = false;
  const connect = async () => {
    const session = (await supabaseClient?.auth.getSession())?.data.session;
    if (isStopped) return;
    if (!session) return onStatus('No Auth Session');
    onStatus('Connecting...');
    const socket = io(window.desktop?.services.realtimeUrl ?? '', {
      auth: { token: session.access_token },
      query: { ...(gameId !== undefined && { gameId }) },
    });
    socket.on('connect', () => onStatus('Connected'));
    socket.on('connect_error', ({ message }) => onStatus(`Connection Error: ${message}`));
    disconnect = () => {
      socket.off();
      socket.disconnect();
    };
  };
  connect().catch((error: Error) => {
    if (!isStopped) onStatus(`Connection Error: ${error.message}`);
  });
  return () => {
    isStopped = true;
    disconnect();
  };
}

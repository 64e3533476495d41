import { io } from 'socket.io-client';
import { supabaseClient } from '../account/supabaseClient.ts';

/** How a game that is shown inside the launcher's window stands with its server. */
export type GameServerStatus =
  | 'Disconnected'
  | 'Supabase not configured'
  | 'No Auth Session'
  | 'Connecting...'
  | 'Connected'
  | `Connection Error: ${string}`;

/** Connects as the signed-in account. Once stopped, it tells nothing more. */
export function connectToGameServer(
  gameId: string | undefined,
  tell: (status: GameServerStatus) => void,
): () => void {
  if (!supabaseClient) {
    tell('Supabase not configured');
    return () => {};
  }
  let stop = () => {};
  let isStopped = false;
  const connect = async () => {
    const session = (await supabaseClient?.auth.getSession())?.data.session;
    if (isStopped) return;
    if (!session) return tell('No Auth Session');
    tell('Connecting...');
    const socket = io(window.desktop?.services.realtimeUrl ?? '', {
      auth: { token: session.access_token },
      query: { ...(gameId !== undefined && { gameId }) },
    });
    socket.on('connect', () => tell('Connected'));
    socket.on('connect_error', ({ message }) => tell(`Connection Error: ${message}`));
    stop = () => {
      socket.off();
      socket.disconnect();
    };
  };
  connect().catch((error: Error) => {
    if (!isStopped) tell(`Connection Error: ${error.message}`);
  });
  return () => {
    isStopped = true;
    stop();
  };
}

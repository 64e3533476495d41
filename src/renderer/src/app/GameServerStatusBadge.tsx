import { useEffect, useState } from 'react';
import { connectToGameServer, type GameServerStatus } from '../data/games/gameServer.ts';

/**
 * The state of the connection to a game's server, for a page that shows the game inside the launcher's
 * window. The badge disappears once the connection is open.
 */
export function GameServerStatusBadge({ gameId }: { gameId?: string }) {
  const [status, setStatus] = useState<GameServerStatus>('Disconnected');
  useEffect(() => connectToGameServer(gameId, setStatus), [gameId]);
  return (
    status !== 'Connected' && (
      <p
        role="status"
        className="pointer-events-none absolute top-2 right-2 z-50 rounded-md bg-black/50 px-2 py-1 text-xs text-white"
      >
        Status: {status}
      </p>
    )
  );
}

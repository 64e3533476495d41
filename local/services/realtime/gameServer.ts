import type { Accounts } from '../accounts/accounts.ts';
import { openNamespace, type NamespaceDeps } from './namespace.ts';
import { tokenHolder } from './tokenHolder.ts';

/** The default namespace: the launcher only looks whether a game's server lets it in. */
export function openGameServer(deps: NamespaceDeps & { accounts: Accounts }): void {
  openNamespace(
    deps,
    '/',
    (socket) => tokenHolder(deps.accounts, socket),
    (socket) => {
      socket.emit('stateUpdate', { gameId: socket.handshake.query.gameId ?? null });
    },
  );
}

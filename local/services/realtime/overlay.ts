import { randomBytes } from 'node:crypto';
import type { Accounts } from '../accounts/accounts.ts';
import type { Store } from '../store.ts';
import { openNamespace, Refused, type NamespaceDeps } from './namespace.ts';
import { tokenHolder } from './tokenHolder.ts';

/** Longest element address that the hosted page takes. */
const MAX_URL = 8192;

/**
 * Joins a launcher that publishes its scene with the pages that show it. A page names its key in the
 * handshake; the same key stays with an account, because it stands in the streaming program.
 */
export function openOverlay(deps: NamespaceDeps & { accounts: Accounts; store: Store }): void {
  const { io, accounts, store } = deps;
  const keys = store.map<string>('overlay-keys');
  const scenes = new Map<string, unknown>();

  const keyOf = (accountId: string) => {
    let key = keys.get(accountId);
    if (!key) {
      keys.set(accountId, (key = randomBytes(16).toString('hex')));
      store.save();
    }
    return key;
  };

  openNamespace(
    deps,
    '/overlay',
    (socket) => {
      if (socket.handshake.query.role === 'publish') {
        return { key: keyOf(tokenHolder(accounts, socket).id), publishes: true };
      }
      const key = String(socket.handshake.query.k ?? '');
      if (![...keys.values()].includes(key)) throw new Refused('Unknown overlay link', { code: 'key' });
      return { key, publishes: false };
    },
    (socket, { key, publishes }) => {
      const publishers = `publish:${key}`;
      const viewers = `view:${key}`;
      if (publishes) {
        void socket.join(publishers);
        socket.on('scene', (scene: unknown) => {
          scenes.set(key, scene);
          io.of('/overlay').to(viewers).emit('scene', scene);
        });
        socket.on('forward', (message: unknown) => {
          io.of('/overlay').to(viewers).emit('forward', message);
        });
        socket.emit('ready', { key, maxUrl: MAX_URL });
        return;
      }
      void socket.join(viewers);
      if (scenes.has(key)) socket.emit('scene', scenes.get(key));
      socket.on('upstream', (message: unknown) => {
        io.of('/overlay').to(publishers).emit('upstream', message);
      });
    },
  );
}

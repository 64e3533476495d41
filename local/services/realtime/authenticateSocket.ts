import type { Socket } from 'socket.io';
import type { Account, AccountRegistry } from '../accounts/accounts.ts';
import { HandshakeError } from './namespace.ts';

/**
 * Returns the account whose access token the socket has sent in its handshake. Throws if the token isn't
 * valid.
 */
export function authenticateSocket(accounts: AccountRegistry, socket: Socket): Account {
  const result = accounts.authenticate(String(socket.handshake.auth.token ?? ''));
  if (!result.ok) throw new HandshakeError('unauthorized', { code: 'auth' });
  return result.value;
}

/*
 * Turns the token of a socket's handshake into its account, and throws Refused with the code
 * 'auth' if the check fails.
 */
import type { Socket } from 'socket.io';
import type { Account, Accounts } from '../accounts/accounts.ts';
import { Refused } from './namespace.ts';

/** The account of a handshake's token. */
export function tokenHolder(accounts: Accounts, socket: Socket): Account {
  const checked = accounts.check(String(socket.handshake.auth.token ?? ''));
  if (!checked.ok) throw new Refused('unauthorized', { code: 'auth' });
  return checked.value;
}

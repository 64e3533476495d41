import type { Account, AccountRegistry } from '../accounts/accounts.ts';
import type { RouteHandler, ApiRequest, Reply } from '../http/route.ts';

export type RequireAccount = (
  handler: (request: ApiRequest, account: Account) => Reply | Promise<Reply>,
) => RouteHandler;

/**
 * Wraps a route handler: it receives the signed-in account. Without a valid access token the reply is 401,
 * and the launcher renews its session.
 */
export const createRequireAccount =
  (accounts: AccountRegistry): RequireAccount =>
  (handler) =>
  (request) => {
    const result = accounts.authenticate(request.token);
    return result.ok ? handler(request, result.value) : { status: 401, json: { error: result.message } };
  };

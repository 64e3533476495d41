import type { Account, Accounts } from '../accounts/accounts.ts';
import type { Answer, Call, Reply } from '../http/route.ts';

export type SignedIn = (answer: (call: Call, account: Account) => Reply | Promise<Reply>) => Answer;

/** Puts the account before an answer; whoever has none is told to renew the session. */
export const requireAccount =
  (accounts: Accounts): SignedIn =>
  (answer) =>
  (call) => {
    const checked = accounts.check(call.token);
    return checked.ok ? answer(call, checked.value) : { status: 401, json: { error: checked.message } };
  };

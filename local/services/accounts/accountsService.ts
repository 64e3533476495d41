import type { Ground, Subject } from '../ground.ts';
import { authRoutes } from './authRoutes.ts';
import { storageRoutes } from './storageRoutes.ts';
import { streamFunctions } from './streamFunctions.ts';
import { tableRoutes } from './tableRoutes.ts';

/** Who can sign in, and what their launchers keep in the account. */
export const accountsService = ({ accounts, store, streams, dataDir }: Ground) =>
  ({
    accounts: {
      ...authRoutes(accounts),
      ...tableRoutes(store, accounts, streamFunctions(streams)),
      ...storageRoutes(store, accounts, dataDir),
    },
    control: {
      /** Every access token handed out so far counts as expired; refreshing works. */
      expireTokens: accounts.expireTokens,
      /** How long, in seconds, the next access tokens live. */
      setTokenLifetime: accounts.setTokenLifetime,
      /** Refreshing fails as well. */
      endSessions: accounts.endSessions,
    },
  }) satisfies Subject;

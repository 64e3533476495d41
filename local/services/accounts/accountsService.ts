import type { LocalServicesContext, ServiceFeature } from '../serviceContext.ts';
import { createAuthRoutes } from './authRoutes.ts';
import { createStorageRoutes } from './storageRoutes.ts';
import { createAnalyticsFunctions } from './analyticsFunctions.ts';
import { createTableRoutes } from './tableRoutes.ts';

/** The simulated accounts service: sign-in, database tables and file storage. */
export const createAccountsService = ({ accounts, store, streams, dataDir }: LocalServicesContext) =>
  ({
    accountsRoutes: {
      ...createAuthRoutes(accounts),
      ...createTableRoutes(store, accounts, createAnalyticsFunctions(streams)),
      ...createStorageRoutes(store, accounts, dataDir),
    },
    testControls: {
      /** Invalidates all access tokens issued so far. Refreshing the session still works. */
      expireTokens: accounts.expireTokens,
      /** Sets the lifetime of the next access tokens, in seconds. */
      setTokenLifetime: accounts.setTokenLifetime,
      /** Ends all sessions, so that refreshing them fails. */
      endSessions: accounts.endSessions,
    },
  }) satisfies ServiceFeature;

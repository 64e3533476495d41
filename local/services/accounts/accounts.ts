import { createHash, randomBytes, randomUUID, scrypt, timingSafeEqual } from 'node:crypto';
import { promisify } from 'node:util';
import type { JsonFileStore } from '../store.ts';
import { verifyToken, signToken } from './tokens.ts';

export interface Account {
  id: string;
  email: string;
  provider: 'email' | 'google';
  /** Missing if the account signs in with Google. */
  password?: { salt: string; hash: string };
  metadata: Record<string, unknown>;
  createdAt: string;
  updatedAt: string;
  lastSignInAt: string | null;
}

interface Session {
  id: string;
  accountId: string;
  refreshToken: string;
  /** The session's earlier refresh tokens, the latest first, and when each was replaced, in ms. */
  formerTokens?: { token: string; replacedAt: number }[];
}

interface SignInCode {
  accountId: string;
  challenge: string;
  method: 's256' | 'plain';
  expiresAt: number;
}

export interface IssuedTokens {
  account: Account;
  accessToken: string;
  refreshToken: string;
  /** The access token's lifetime in seconds. */
  lifetimeS: number;
  expiresAtS: number;
}

export type Result<T> = { ok: true; value: T } | { ok: false; status: number; code: string; message: string };

const refuse = (status: number, code: string, message: string) =>
  ({ ok: false, status, code, message }) as const;

const hashPassword = async (password: string, salt: string) =>
  ((await promisify(scrypt)(password, salt, 32)) as Buffer).toString('hex');

/**
 * How long a replaced refresh token still works. Several windows may refresh the session at the same time.
 */
const TOKEN_REUSE_MS = 10_000;
const MAX_PASSWORD_BYTES = 72;
const CODE_LIFETIME_MS = 5 * 60_000;

export type AccountRegistry = ReturnType<typeof createAccountRegistry>;

export function createAccountRegistry(store: JsonFileStore, now: () => number = Date.now) {
  const accounts = store.getMap<Account>('accounts');
  const sessions = store.getMap<Session>('sessions');
  const signInCodes = store.getMap<SignInCode>('codes');
  const secretKeys = store.getMap<string>('keys');
  if (!secretKeys.has('tokens')) {
    secretKeys.set('tokens', randomBytes(32).toString('hex'));
    store.save();
  }
  const tokenSecret = secretKeys.get('tokens') ?? '';
  let tokenLifetimeS = 3600;
  /** Part of every access token. Raising the number invalidates all tokens issued so far. */
  let tokenGeneration = 0;

  const findByEmail = (email: string) =>
    [...accounts.values()].find((account) => account.email === email.trim().toLowerCase());

  function issueTokens(account: Account, session: Session): IssuedTokens {
    const issuedAt = Math.floor(now() / 1000);
    const expiresAtS = issuedAt + tokenLifetimeS;
    const accessToken = signToken(
      {
        iss: 'zanderloop-local',
        sub: account.id,
        aud: 'authenticated',
        role: 'authenticated',
        iat: issuedAt,
        exp: expiresAtS,
        email: account.email,
        session_id: session.id,
        user_metadata: account.metadata,
        generation: tokenGeneration,
      },
      tokenSecret,
    );
    return {
      account,
      accessToken,
      refreshToken: session.refreshToken,
      lifetimeS: tokenLifetimeS,
      expiresAtS,
    };
  }

  function startSession(account: Account): IssuedTokens {
    const session: Session = {
      id: randomUUID(),
      accountId: account.id,
      refreshToken: randomBytes(16).toString('hex'),
    };
    sessions.set(session.id, session);
    account.lastSignInAt = new Date(now()).toISOString();
    store.save();
    return issueTokens(account, session);
  }

  type AccountDetails = Pick<Account, 'provider' | 'password' | 'metadata'>;

  function buildAccount(email: string, details: AccountDetails): Account {
    const at = new Date(now()).toISOString();
    return {
      id: randomUUID(),
      email: email.trim().toLowerCase(),
      createdAt: at,
      updatedAt: at,
      lastSignInAt: null,
      ...details,
    };
  }

  function createAccount(email: string, details: AccountDetails): Account {
    const account = buildAccount(email, details);
    accounts.set(account.id, account);
    store.save();
    return account;
  }

  async function hashNewPassword(password: string): Promise<Result<NonNullable<Account['password']>>> {
    if (Buffer.byteLength(password) > MAX_PASSWORD_BYTES) {
      return refuse(400, 'validation_failed', 'Password cannot be longer than 72 characters');
    }
    if (password.length < 6) {
      return refuse(422, 'weak_password', 'Password should be at least 6 characters.');
    }
    const salt = randomBytes(16).toString('hex');
    return { ok: true, value: { salt, hash: await hashPassword(password, salt) } };
  }

  return {
    /** Returns the id of an existing account. Throws if there is none with this address. */
    getAccountId(email: string): string {
      const account = findByEmail(email);
      if (!account) throw new Error(`${email} has no account`);
      return account.id;
    },

    /** The API key that the launcher is built with. It is public, and belongs to no account. */
    publicKey: signToken(
      { iss: 'zanderloop-local', sub: '', role: 'anon', iat: 0, exp: 4_102_444_800 },
      tokenSecret,
    ),

    /**
     * Creates an account. If the address is taken, it returns a made-up account instead (`isFake`), so that
     * nobody can find out which addresses have accounts.
     */
    async signUp(
      email: string,
      password: string,
      metadata: Record<string, unknown>,
    ): Promise<Result<{ account: Account; isFake: boolean }>> {
      if (!/^[^\s@]+@[^\s@]+$/.test(email.trim())) {
        return refuse(400, 'validation_failed', 'Unable to validate email address: invalid format');
      }
      const hashedPassword = await hashNewPassword(password);
      if (!hashedPassword.ok) return hashedPassword;
      const isTaken = findByEmail(email) !== undefined;
      const details: AccountDetails = { provider: 'email', password: hashedPassword.value, metadata };
      return {
        ok: true,
        value: { account: (isTaken ? buildAccount : createAccount)(email, details), isFake: isTaken },
      };
    },

    async signInWithPassword(email: string, password: string): Promise<Result<IssuedTokens>> {
      const account = findByEmail(email);
      const storedPassword = account?.password;
      const hash = await hashPassword(password, storedPassword?.salt ?? 'nobody');
      if (
        !account ||
        !storedPassword ||
        !timingSafeEqual(Buffer.from(hash), Buffer.from(storedPassword.hash))
      ) {
        return refuse(400, 'invalid_credentials', 'Invalid login credentials');
      }
      return { ok: true, value: startSession(account) };
    },

    /**
     * Returns a code for signing in with the account that the user has chosen on the Google page. The
     * launcher exchanges the code for a session. With the verifier that belongs to `challenge`, it proves
     * that it has started the sign-in itself.
     */
    createSignInCode(email: string, challenge: string, method: string): string {
      const account =
        findByEmail(email) ??
        createAccount(email, { provider: 'google', metadata: { full_name: email.split('@')[0], email } });
      const code = randomUUID();
      signInCodes.set(code, {
        accountId: account.id,
        challenge,
        method: method.toLowerCase() === 's256' ? 's256' : 'plain',
        expiresAt: now() + CODE_LIFETIME_MS,
      });
      store.save();
      return code;
    },

    exchangeCode(code: string, verifier: string): Result<IssuedTokens> {
      const savedCode = signInCodes.get(code);
      const account = savedCode && accounts.get(savedCode.accountId);
      if (!savedCode || !account || savedCode.expiresAt < now()) {
        return refuse(404, 'flow_state_not_found', 'invalid flow state, no valid flow state found');
      }
      const proof =
        savedCode.method === 's256' ? createHash('sha256').update(verifier).digest('base64url') : verifier;
      if (proof !== savedCode.challenge) {
        return refuse(
          400,
          'bad_code_verifier',
          'code challenge does not match previously saved code verifier',
        );
      }
      signInCodes.delete(code);
      return { ok: true, value: startSession(account) };
    },

    refreshSession(token: string): Result<IssuedTokens> {
      const session = [...sessions.values()].find(
        ({ refreshToken, formerTokens }) =>
          refreshToken === token || formerTokens?.some((formerToken) => formerToken.token === token),
      );
      const account = session && accounts.get(session.accountId);
      if (!session || !account) {
        return refuse(400, 'refresh_token_not_found', 'Invalid Refresh Token: Refresh Token Not Found');
      }
      const formerTokens = (session.formerTokens ??= []);
      if (session.refreshToken === token) {
        formerTokens.unshift({ token, replacedAt: now() });
        session.refreshToken = randomBytes(16).toString('hex');
        store.save();
        return { ok: true, value: issueTokens(account, session) };
      }
      // The latest replaced token works without a time limit: the client may not have received the reply with
      // the new one.
      const tokenAge = formerTokens.findIndex((former) => former.token === token);
      if (tokenAge === 0 || now() - (formerTokens[tokenAge]?.replacedAt ?? 0) <= TOKEN_REUSE_MS) {
        return { ok: true, value: issueTokens(account, session) };
      }
      // Somebody may have stolen the token: end the session.
      sessions.delete(session.id);
      store.save();
      return refuse(400, 'refresh_token_already_used', 'Invalid Refresh Token: Already Used');
    },

    signOut(token: string, scope: string): void {
      const claims = verifyToken(token, tokenSecret);
      for (const session of sessions.values()) {
        const isOwnSession = session.id === claims?.session_id;
        const shouldEnd = scope === 'local' ? isOwnSession : scope === 'others' ? !isOwnSession : true;
        if (session.accountId === claims?.sub && shouldEnd) sessions.delete(session.id);
      }
      store.save();
    },

    /**
     * Returns the access token's account, or the reason why the token is invalid. Tables and storage don't
     * need a session: they accept a token until it expires, even after sign-out.
     */
    authenticate(token: string, { needsSession = true } = {}): Result<Account> {
      const claims = verifyToken(token, tokenSecret);
      if (!claims) return refuse(403, 'bad_jwt', 'invalid JWT: unable to parse or verify signature');
      if (claims.exp * 1000 <= now() || claims.generation !== tokenGeneration) {
        return refuse(403, 'bad_jwt', 'invalid JWT: token is expired');
      }
      const account = accounts.get(claims.sub);
      if (!account || (needsSession && !sessions.has(String(claims.session_id)))) {
        return refuse(403, 'session_not_found', 'Session from session_id claim in JWT does not exist');
      }
      return { ok: true, value: account };
    },

    async update(
      account: Account,
      changes: { email?: string; password?: string; metadata?: Record<string, unknown> },
    ): Promise<Result<Account>> {
      if (changes.password !== undefined) {
        const hashed = await hashNewPassword(changes.password);
        if (!hashed.ok) return hashed;
        account.password = hashed.value;
      }
      if (changes.email !== undefined) account.email = changes.email.trim().toLowerCase();
      if (changes.metadata) account.metadata = { ...account.metadata, ...changes.metadata };
      account.updatedAt = new Date(now()).toISOString();
      store.save();
      return { ok: true, value: account };
    },

    /** For tests: invalidates all access tokens issued so far. Refreshing the session still works. */
    expireTokens: () => void (tokenGeneration += 1),
    /** For tests: sets the lifetime of the next access tokens, in seconds. */
    setTokenLifetime: (seconds: number) => void (tokenLifetimeS = seconds),
    /** For tests: ends all sessions. Refreshing fails, so the launcher has to sign out. */
    endSessions() {
      sessions.clear();
      store.save();
    },
  };
}

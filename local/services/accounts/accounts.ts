import { createHash, randomBytes, randomUUID, scrypt, timingSafeEqual } from 'node:crypto';
import { promisify } from 'node:util';
import type { Store } from '../store.ts';
import { readToken, signToken } from './tokens.ts';

export interface Account {
  id: string;
  email: string;
  provider: 'email' | 'google';
  /** Absent for an account that signs in with Google. */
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
  /** Those before it, the last one first, and when each was replaced. */
  formerTokens?: { token: string; replacedAt: number }[];
}

interface Code {
  accountId: string;
  challenge: string;
  method: 's256' | 'plain';
  expiresAt: number;
}

export interface Grant {
  account: Account;
  accessToken: string;
  refreshToken: string;
  /** Seconds. */
  expiresIn: number;
  expiresAt: number;
}

export type Outcome<T> =
  | { ok: true; value: T }
  | { ok: false; status: number; code: string; message: string };

const refuse = (status: number, code: string, message: string) =>
  ({ ok: false, status, code, message }) as const;

const hashPassword = async (password: string, salt: string) =>
  ((await promisify(scrypt)(password, salt, 32)) as Buffer).toString('hex');

/** So long a former token is good, because several windows may refresh at once. */
const REUSE_MS = 10_000;
/** In bytes. */
const LONGEST_PASSWORD = 72;
const CODE_MS = 5 * 60_000;

export type Accounts = ReturnType<typeof createAccounts>;

export function createAccounts(store: Store, now: () => number = Date.now) {
  const accounts = store.map<Account>('accounts');
  const sessions = store.map<Session>('sessions');
  const codes = store.map<Code>('codes');
  const keys = store.map<string>('keys');
  if (!keys.has('tokens')) {
    keys.set('tokens', randomBytes(32).toString('hex'));
    store.save();
  }
  const secret = keys.get('tokens') ?? '';
  let lifetimeS = 3600;
  /** Tokens carry the number they were made under; raising it makes all of them expire at once. */
  let generation = 0;

  const byEmail = (email: string) =>
    [...accounts.values()].find((account) => account.email === email.trim().toLowerCase());

  function grant(account: Account, session: Session): Grant {
    const issuedAt = Math.floor(now() / 1000);
    const expiresAt = issuedAt + lifetimeS;
    const accessToken = signToken(
      {
        iss: 'zanderloop-local',
        sub: account.id,
        aud: 'authenticated',
        role: 'authenticated',
        iat: issuedAt,
        exp: expiresAt,
        email: account.email,
        session_id: session.id,
        user_metadata: account.metadata,
        generation,
      },
      secret,
    );
    return { account, accessToken, refreshToken: session.refreshToken, expiresIn: lifetimeS, expiresAt };
  }

  function signIn(account: Account): Grant {
    const session: Session = {
      id: randomUUID(),
      accountId: account.id,
      refreshToken: randomBytes(16).toString('hex'),
    };
    sessions.set(session.id, session);
    account.lastSignInAt = new Date(now()).toISOString();
    store.save();
    return grant(account, session);
  }

  type Chosen = Pick<Account, 'provider' | 'password' | 'metadata'>;

  function makeUp(email: string, chosen: Chosen): Account {
    const at = new Date(now()).toISOString();
    return {
      id: randomUUID(),
      email: email.trim().toLowerCase(),
      createdAt: at,
      updatedAt: at,
      lastSignInAt: null,
      ...chosen,
    };
  }

  function create(email: string, chosen: Chosen): Account {
    const account = makeUp(email, chosen);
    accounts.set(account.id, account);
    store.save();
    return account;
  }

  async function newPassword(password: string): Promise<Outcome<NonNullable<Account['password']>>> {
    if (Buffer.byteLength(password) > LONGEST_PASSWORD) {
      return refuse(400, 'validation_failed', 'Password cannot be longer than 72 characters');
    }
    if (password.length < 6) {
      return refuse(422, 'weak_password', 'Password should be at least 6 characters.');
    }
    const salt = randomBytes(16).toString('hex');
    return { ok: true, value: { salt, hash: await hashPassword(password, salt) } };
  }

  return {
    /** Of an address that has signed up. */
    idOf(email: string): string {
      const account = byEmail(email);
      if (!account) throw new Error(`${email} has no account`);
      return account.id;
    },

    /** The key that the launcher is built with; it names nobody. */
    publicKey: signToken(
      { iss: 'zanderloop-local', sub: '', role: 'anon', iat: 0, exp: 4_102_444_800 },
      secret,
    ),

    /** Whoever has no account with this address is not told that somebody else has one. */
    async signUp(
      email: string,
      password: string,
      metadata: Record<string, unknown>,
    ): Promise<Outcome<{ account: Account; isMadeUp: boolean }>> {
      if (!/^[^\s@]+@[^\s@]+$/.test(email.trim())) {
        return refuse(400, 'validation_failed', 'Unable to validate email address: invalid format');
      }
      const hashed = await newPassword(password);
      if (!hashed.ok) return hashed;
      const isMadeUp = byEmail(email) !== undefined;
      const chosen: Chosen = { provider: 'email', password: hashed.value, metadata };
      return { ok: true, value: { account: (isMadeUp ? makeUp : create)(email, chosen), isMadeUp } };
    },

    async signInWithPassword(email: string, password: string): Promise<Outcome<Grant>> {
      const account = byEmail(email);
      const known = account?.password;
      const hash = await hashPassword(password, known?.salt ?? 'nobody');
      if (!account || !known || !timingSafeEqual(Buffer.from(hash), Buffer.from(known.hash))) {
        return refuse(400, 'invalid_credentials', 'Invalid login credentials');
      }
      return { ok: true, value: signIn(account) };
    },

    /** After the Google page: the launcher turns this code into a session with the proof it kept. */
    codeFor(email: string, challenge: string, method: string): string {
      const account =
        byEmail(email) ??
        create(email, { provider: 'google', metadata: { full_name: email.split('@')[0], email } });
      const code = randomUUID();
      codes.set(code, {
        accountId: account.id,
        challenge,
        method: method.toLowerCase() === 's256' ? 's256' : 'plain',
        expiresAt: now() + CODE_MS,
      });
      store.save();
      return code;
    },

    exchangeCode(code: string, verifier: string): Outcome<Grant> {
      const known = codes.get(code);
      const account = known && accounts.get(known.accountId);
      if (!known || !account || known.expiresAt < now()) {
        return refuse(404, 'flow_state_not_found', 'invalid flow state, no valid flow state found');
      }
      const proof =
        known.method === 's256' ? createHash('sha256').update(verifier).digest('base64url') : verifier;
      if (proof !== known.challenge) {
        return refuse(
          400,
          'bad_code_verifier',
          'code challenge does not match previously saved code verifier',
        );
      }
      codes.delete(code);
      return { ok: true, value: signIn(account) };
    },

    refresh(token: string): Outcome<Grant> {
      const session = [...sessions.values()].find(
        ({ refreshToken, formerTokens }) =>
          refreshToken === token || formerTokens?.some((former) => former.token === token),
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
        return { ok: true, value: grant(account, session) };
      }
      // The last one stays good: the answer with the newest may have been lost on its way.
      const age = formerTokens.findIndex((former) => former.token === token);
      if (age === 0 || now() - (formerTokens[age]?.replacedAt ?? 0) <= REUSE_MS) {
        return { ok: true, value: grant(account, session) };
      }
      // Somebody else may hold a copy: nobody keeps the session.
      sessions.delete(session.id);
      store.save();
      return refuse(400, 'refresh_token_already_used', 'Invalid Refresh Token: Already Used');
    },

    signOut(token: string, scope: string): void {
      const claims = readToken(token, secret);
      for (const session of sessions.values()) {
        const own = session.id === claims?.session_id;
        const wanted = scope === 'local' ? own : scope === 'others' ? !own : true;
        if (session.accountId === claims?.sub && wanted) sessions.delete(session.id);
      }
      store.save();
    },

    /**
     * Whose token this is, or why it does not count. Tables and files take one for as long as it lasts, also after its
     * session has ended.
     */
    check(token: string, { needsSession = true } = {}): Outcome<Account> {
      const claims = readToken(token, secret);
      if (!claims) return refuse(403, 'bad_jwt', 'invalid JWT: unable to parse or verify signature');
      if (claims.exp * 1000 <= now() || claims.generation !== generation) {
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
      change: { email?: string; password?: string; metadata?: Record<string, unknown> },
    ): Promise<Outcome<Account>> {
      if (change.password !== undefined) {
        const hashed = await newPassword(change.password);
        if (!hashed.ok) return hashed;
        account.password = hashed.value;
      }
      if (change.email !== undefined) account.email = change.email.trim().toLowerCase();
      if (change.metadata) account.metadata = { ...account.metadata, ...change.metadata };
      account.updatedAt = new Date(now()).toISOString();
      store.save();
      return { ok: true, value: account };
    },

    /** For tests: every access token handed out so far has expired; refreshing still works. */
    expireTokens: () => void (generation += 1),
    /** For tests: how long the next access tokens live. */
    setTokenLifetime: (seconds: number) => void (lifetimeS = seconds),
    /** For tests: refreshing fails as well, so that the launcher has to sign out. */
    endSessions() {
      sessions.clear();
      store.save();
    },
  };
}

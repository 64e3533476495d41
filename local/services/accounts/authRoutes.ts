import { asRecord } from '../../../src/shared/fields.ts';
import { toText } from '../http/toText.ts';
import type { ApiRequest, Reply, Routes } from '../http/route.ts';
import type { Account, AccountRegistry, IssuedTokens, Result } from './accounts.ts';
import { renderSimulatedGoogleSignIn } from './simulatedGoogleSignIn.ts';

/** The sign-in routes that `@supabase/supabase-js` calls. */
export function createAuthRoutes(accounts: AccountRegistry): Routes {
  const requireAccount = async (
    request: ApiRequest,
    handler: (account: Account) => Promise<Reply> | Reply,
  ): Promise<Reply> => {
    const result = accounts.authenticate(request.token);
    return result.ok ? handler(result.value) : createErrorReply(result);
  };

  const signInByGrantType: Record<
    string,
    (body: Record<string, unknown>) => Result<IssuedTokens> | Promise<Result<IssuedTokens>>
  > = {
    password: (body) => accounts.signInWithPassword(toText(body.email), toText(body.password)),
    refresh_token: (body) => accounts.refreshSession(toText(body.refresh_token)),
    pkce: (body) => accounts.exchangeCode(toText(body.auth_code), toText(body.code_verifier)),
  };

  return {
    'GET /auth/v1/health': () => ({ json: { name: 'Zanderloop local accounts' } }),

    /**
     * Returns no session, as if an email had to be confirmed first. But the new account can sign in at once.
     */
    'POST /auth/v1/signup': async (request) => {
      const body = asRecord(request.json);
      const result = await accounts.signUp(toText(body.email), toText(body.password), asRecord(body.data));
      if (!result.ok) return createErrorReply(result);
      const { account, isFake } = result.value;
      return { json: { ...toUserJson(account), ...(isFake && { identities: [] }) } };
    },

    'POST /auth/v1/token': async (request) => {
      const signIn = new Map(Object.entries(signInByGrantType)).get(request.query.get('grant_type') ?? '');
      if (!signIn)
        return { status: 400, json: { code: 'validation_failed', message: 'unsupported_grant_type' } };
      const result = await signIn(asRecord(request.json));
      return result.ok ? { json: toSessionJson(result.value) } : createErrorReply(result);
    },

    'GET /auth/v1/user': (request) => requireAccount(request, (account) => ({ json: toUserJson(account) })),

    'PUT /auth/v1/user': (request) =>
      requireAccount(request, async (account) => {
        const body = asRecord(request.json);
        const result = await accounts.update(account, {
          ...(typeof body.email === 'string' && { email: body.email }),
          ...(typeof body.password === 'string' && { password: body.password }),
          ...(body.data !== undefined && { metadata: asRecord(body.data) }),
        });
        return result.ok ? { json: toUserJson(result.value) } : createErrorReply(result);
      }),

    'POST /auth/v1/logout': (request) => {
      accounts.signOut(request.token, request.query.get('scope') ?? 'global');
      return { status: 204 };
    },

    /** No email is sent. The reply is the same whether the address has an account or not. */
    'POST /auth/v1/recover': () => ({ json: {} }),

    'GET /auth/v1/authorize': (request) => {
      const returnUrl = parseLoopbackUrl(request.query.get('redirect_to'));
      const challenge = request.query.get('code_challenge');
      if (request.query.get('provider') !== 'google' || !returnUrl || !challenge) {
        return { status: 400, json: { code: 'validation_failed', message: 'Unsupported sign-in request' } };
      }
      const email = request.query.get('email');
      if (email === null) return { html: renderSimulatedGoogleSignIn(request.query) };
      if (email === '') {
        returnUrl.searchParams.set('error', 'access_denied');
        returnUrl.searchParams.set('error_description', 'Sign-in was cancelled');
      } else {
        const method = request.query.get('code_challenge_method') ?? 'plain';
        returnUrl.searchParams.set('code', accounts.createSignInCode(email, challenge, method));
      }
      return { status: 303, headers: { location: returnUrl.href } };
    },
  };
}

/**
 * Accepts only addresses of this computer, where the launcher receives the code. The sign-in code must never
 * be sent anywhere else.
 */
function parseLoopbackUrl(address: string | null): URL | undefined {
  if (!address || !URL.canParse(address)) return undefined;
  const url = new URL(address);
  return url.protocol === 'http:' && ['127.0.0.1', 'localhost'].includes(url.hostname) ? url : undefined;
}

const createErrorReply = ({ status, code, message }: Extract<Result<unknown>, { ok: false }>): Reply => ({
  status,
  json: { code, message, ...(code === 'weak_password' && { weak_password: { reasons: ['length'] } }) },
  headers: { 'x-supabase-api-version': '2024-01-01' },
});

const toSessionJson = (issuedTokens: IssuedTokens) => ({
  access_token: issuedTokens.accessToken,
  token_type: 'bearer',
  expires_in: issuedTokens.lifetimeS,
  expires_at: issuedTokens.expiresAtS,
  refresh_token: issuedTokens.refreshToken,
  user: toUserJson(issuedTokens.account),
});

function toUserJson(account: Account) {
  const { id, email, provider, createdAt, updatedAt, lastSignInAt, metadata } = account;
  return {
    id,
    aud: 'authenticated',
    role: 'authenticated',
    email,
    email_confirmed_at: createdAt,
    confirmed_at: createdAt,
    last_sign_in_at: lastSignInAt,
    app_metadata: { provider, providers: [provider] },
    user_metadata: metadata,
    identities: [
      {
        id,
        identity_id: id,
        user_id: id,
        provider,
        identity_data: { email, sub: id },
        created_at: createdAt,
      },
    ],
    created_at: createdAt,
    updated_at: updatedAt,
    is_anonymous: false,
  };
}

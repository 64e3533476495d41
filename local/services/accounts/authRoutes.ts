import { fieldsOf } from '../../../src/shared/fields.ts';
import { asText } from '../http/asText.ts';
import type { Call, Reply, Routes } from '../http/route.ts';
import type { Account, Accounts, Grant, Outcome } from './accounts.ts';
import { googlePage } from './googlePage.ts';

/** The account service's HTTP interface, as `@supabase/supabase-js` speaks it. */
export function authRoutes(accounts: Accounts): Routes {
  const signedIn = async (
    call: Call,
    answer: (account: Account) => Promise<Reply> | Reply,
  ): Promise<Reply> => {
    const checked = accounts.check(call.token);
    return checked.ok ? answer(checked.value) : refusal(checked);
  };

  const grants: Record<string, (body: Record<string, unknown>) => Outcome<Grant> | Promise<Outcome<Grant>>> =
    {
      password: (body) => accounts.signInWithPassword(asText(body.email), asText(body.password)),
      refresh_token: (body) => accounts.refresh(asText(body.refresh_token)),
      pkce: (body) => accounts.exchangeCode(asText(body.auth_code), asText(body.code_verifier)),
    };

  return {
    'GET /auth/v1/health': () => ({ json: { name: 'Zanderloop local accounts' } }),

    /** The account can sign in at once; as with an e-mail to confirm, there is no session yet. */
    'POST /auth/v1/signup': async (call) => {
      const body = fieldsOf(call.json);
      const made = await accounts.signUp(asText(body.email), asText(body.password), fieldsOf(body.data));
      if (!made.ok) return refusal(made);
      const { account, isMadeUp } = made.value;
      return { json: { ...userOf(account), ...(isMadeUp && { identities: [] }) } };
    },

    'POST /auth/v1/token': async (call) => {
      const answer = new Map(Object.entries(grants)).get(call.query.get('grant_type') ?? '');
      if (!answer)
        return { status: 400, json: { code: 'validation_failed', message: 'unsupported_grant_type' } };
      const granted = await answer(fieldsOf(call.json));
      return granted.ok ? { json: sessionOf(granted.value) } : refusal(granted);
    },

    'GET /auth/v1/user': (call) => signedIn(call, (account) => ({ json: userOf(account) })),

    'PUT /auth/v1/user': (call) =>
      signedIn(call, async (account) => {
        const body = fieldsOf(call.json);
        const updated = await accounts.update(account, {
          ...(typeof body.email === 'string' && { email: body.email }),
          ...(typeof body.password === 'string' && { password: body.password }),
          ...(body.data !== undefined && { metadata: fieldsOf(body.data) }),
        });
        return updated.ok ? { json: userOf(updated.value) } : refusal(updated);
      }),

    'POST /auth/v1/logout': (call) => {
      accounts.signOut(call.token, call.query.get('scope') ?? 'global');
      return { status: 204 };
    },

    /** No mail leaves this machine; the answer never tells whether the address has an account. */
    'POST /auth/v1/recover': () => ({ json: {} }),

    'GET /auth/v1/authorize': (call) => {
      const back = loopbackAddress(call.query.get('redirect_to'));
      const challenge = call.query.get('code_challenge');
      if (call.query.get('provider') !== 'google' || !back || !challenge) {
        return { status: 400, json: { code: 'validation_failed', message: 'Unsupported sign-in request' } };
      }
      const email = call.query.get('email');
      if (email === null) return { html: googlePage(call.query) };
      if (email === '') {
        back.searchParams.set('error', 'access_denied');
        back.searchParams.set('error_description', 'Sign-in was cancelled');
      } else {
        const method = call.query.get('code_challenge_method') ?? 'plain';
        back.searchParams.set('code', accounts.codeFor(email, challenge, method));
      }
      return { status: 303, headers: { location: back.href } };
    },
  };
}

/** The launcher catches its code on this machine; a code must never travel anywhere else. */
function loopbackAddress(address: string | null): URL | undefined {
  if (!address || !URL.canParse(address)) return undefined;
  const url = new URL(address);
  return url.protocol === 'http:' && ['127.0.0.1', 'localhost'].includes(url.hostname) ? url : undefined;
}

const refusal = ({ status, code, message }: Extract<Outcome<unknown>, { ok: false }>): Reply => ({
  status,
  json: { code, message, ...(code === 'weak_password' && { weak_password: { reasons: ['length'] } }) },
  headers: { 'x-supabase-api-version': '2024-01-01' },
});

const sessionOf = (grant: Grant) => ({
  access_token: grant.accessToken,
  token_type: 'bearer',
  expires_in: grant.expiresIn,
  expires_at: grant.expiresAt,
  refresh_token: grant.refreshToken,
  user: userOf(grant.account),
});

function userOf(account: Account) {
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

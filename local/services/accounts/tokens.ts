import { createHmac, timingSafeEqual } from 'node:crypto';

export interface Claims {
  sub: string;
  role: 'authenticated' | 'anon';
  exp: number;
  [claim: string]: unknown;
}

const encodeBase64 = (value: unknown) => Buffer.from(JSON.stringify(value)).toString('base64url');

const createSignature = (content: string, secret: string) =>
  createHmac('sha256', secret).update(content).digest();

export function signToken(claims: Claims, secret: string): string {
  const content = `${encodeBase64({ alg: 'HS256', typ: 'JWT' })}.${encodeBase64(claims)}`;
  return `${content}.${createSignature(content, secret).toString('base64url')}`;
}

/** Returns the token's claims if it was signed with this secret, even if it has expired. */
export function verifyToken(token: string, secret: string): Claims | undefined {
  const [header, payload, givenSignature] = token.split('.');
  if (!header || !payload || !givenSignature) return undefined;
  const expectedBytes = createSignature(`${header}.${payload}`, secret);
  const givenBytes = Buffer.from(givenSignature, 'base64url');
  if (givenBytes.length !== expectedBytes.length || !timingSafeEqual(givenBytes, expectedBytes))
    return undefined;
  return JSON.parse(Buffer.from(payload, 'base64url').toString('utf8')) as Claims;
}

import { createHmac, timingSafeEqual } from 'node:crypto';

export interface Claims {
  sub: string;
  role: 'authenticated' | 'anon';
  exp: number;
  [claim: string]: unknown;
}

const encode = (value: unknown) => Buffer.from(JSON.stringify(value)).toString('base64url');

const signature = (content: string, secret: string) => createHmac('sha256', secret).update(content).digest();

export function signToken(claims: Claims, secret: string): string {
  const content = `${encode({ alg: 'HS256', typ: 'JWT' })}.${encode(claims)}`;
  return `${content}.${signature(content, secret).toString('base64url')}`;
}

/** The claims of a token that this secret signed, expired or not. */
export function readToken(token: string, secret: string): Claims | undefined {
  const [header, payload, given] = token.split('.');
  if (!header || !payload || !given) return undefined;
  const wanted = signature(`${header}.${payload}`, secret);
  const bytes = Buffer.from(given, 'base64url');
  if (bytes.length !== wanted.length || !timingSafeEqual(bytes, wanted)) return undefined;
  return JSON.parse(Buffer.from(payload, 'base64url').toString('utf8')) as Claims;
}

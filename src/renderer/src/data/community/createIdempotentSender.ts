import { toRequestFailure, type RequestResult } from './chatSending.ts';
import type { CommunityClient } from './communityClient.ts';

export type RequestFailure = Extract<RequestResult, { ok: false }>;

export const newRequestNonce = (): string =>
  `${Date.now().toString(36)}-${Math.random().toString(36).slice(2, 8).padEnd(6, '0')}`;

/**
 * For what must not be posted twice: the same request sent again after a failure carries the same nonce. Another text
 * is another request.
 */
export function createIdempotentSender({ boardCall }: Pick<CommunityClient, 'boardCall'>) {
  let last: { request: string; nonce: string } | null = null;
  return async function send<Taken>(
    name: string,
    payload: object,
    read: (answer: Record<string, unknown>) => Taken | null,
  ): Promise<{ taken: Taken } | RequestFailure> {
    const request = JSON.stringify([name, payload]);
    if (last?.request !== request) last = { request, nonce: newRequestNonce() };
    const answer = await boardCall(name, { ...payload, nonce: last.nonce });
    const taken = answer.ok ? read(answer) : null;
    if (taken === null) return answer.ok ? { ok: false, code: 'generic' } : toRequestFailure(answer);
    last = null;
    return { taken };
  };
}

import { toRequestFailure, type RequestResult } from './chatSending.ts';
import type { CommunityClient } from './communityClient.ts';

export type RequestFailure = Extract<RequestResult, { ok: false }>;

/** A new id for a request, e.g. "mfx2k1a7-4kq0zb". */
export const newRequestNonce = (): string =>
  `${Date.now().toString(36)}-${Math.random().toString(36).slice(2, 8).padEnd(6, '0')}`;

/**
 * Sends requests that must not be executed twice, such as a new post. If the streamer sends the same text
 * again after a failure, the request has the same nonce. The server then recognises that it has already
 * created the post. `readCreatedEntry` reads the created entry from the response.
 */
export function createSenderPreventingDuplicates({ boardCall }: Pick<CommunityClient, 'boardCall'>) {
  let lastRequest: { request: string; nonce: string } | null = null;
  return async function send<Created>(
    name: string,
    payload: object,
    readCreatedEntry: (response: Record<string, unknown>) => Created | null,
  ): Promise<{ created: Created } | RequestFailure> {
    const request = JSON.stringify([name, payload]);
    if (lastRequest?.request !== request) lastRequest = { request, nonce: newRequestNonce() };
    const response = await boardCall(name, { ...payload, nonce: lastRequest.nonce });
    const created = response.ok ? readCreatedEntry(response) : null;
    if (created === null) return response.ok ? { ok: false, code: 'generic' } : toRequestFailure(response);
    lastRequest = null;
    return { created };
  };
}

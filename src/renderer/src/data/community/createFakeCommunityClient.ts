import type { AckResult } from './chatProtocol.ts';
import type { PostOrTicketEvent } from './postAndTicketConnection.ts';
import type { CommunityClient } from './communityClient.ts';

/** A community client for tests. Requests stay open until the test responds to them. */
export function createFakeCommunityClient(signedInUser = { admin: false }) {
  const requests: { name: string; payload: Record<string, unknown>; reply(response: AckResult): void }[] = [];
  let boardListener: Parameters<CommunityClient['onBoardEvent']>[0] = () => {};
  let state = { conn: 'online', me: { id: 'u1', ...signedInUser } } as ReturnType<
    CommunityClient['getState']
  >;
  const stateListeners = new Set<Parameters<CommunityClient['subscribe']>[0]>();
  const fakeClient: Pick<CommunityClient, 'boardCall' | 'onBoardEvent' | 'subscribe' | 'getState'> = {
    boardCall: (name, payload) =>
      new Promise((reply) => void requests.push({ name, payload: { ...payload }, reply })),
    onBoardEvent(listener) {
      boardListener = listener;
      return () => {};
    },
    subscribe(listener) {
      stateListeners.add(listener);
      return () => stateListeners.delete(listener);
    },
    getState: () => state,
  };
  return {
    client: fakeClient as CommunityClient,
    requests,
    setConnection(conn: 'online' | 'reconnecting') {
      state = { ...state, conn };
      for (const listener of stateListeners) listener(state);
    },
    sendEvent: (event: PostOrTicketEvent, payload: unknown) => boardListener(event, payload),
    /** Responds to the oldest request of this name. Returns the request's payload. */
    async respond(name: string, response: AckResult): Promise<Record<string, unknown>> {
      // Wait until the request has been sent: the code under test may first wait for some promises.
      for (let attempt = 0; attempt < 20 && !requests.some((request) => request.name === name); attempt++) {
        await Promise.resolve();
      }
      const index = requests.findIndex((request) => request.name === name);
      const [request] = requests.splice(index, 1);
      if (index < 0 || !request) throw new Error(`Nobody has asked for ${name}`);
      request.reply(response);
      await new Promise((done) => void setTimeout(done));
      return request.payload;
    },
  };
}

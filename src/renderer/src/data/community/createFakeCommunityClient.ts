import type { AckResult } from './chatProtocol.ts';
import type { BoardEvent } from './boardConnection.ts';
import type { CommunityClient } from './communityClient.ts';

/** For tests: a community whose answers come when the test gives them. */
export function createFakeCommunityClient(me = { admin: false }) {
  const requests: { name: string; payload: Record<string, unknown>; reply(answer: AckResult): void }[] = [];
  let hear: Parameters<CommunityClient['onBoardEvent']>[0] = () => {};
  const part: Pick<CommunityClient, 'boardCall' | 'onBoardEvent' | 'subscribe' | 'getState'> = {
    boardCall: (name, payload) =>
      new Promise((reply) => void requests.push({ name, payload: { ...payload }, reply })),
    onBoardEvent(listener) {
      hear = listener;
      return () => {};
    },
    subscribe: () => () => {},
    getState: () => ({ conn: 'online', me: { id: 'u1', ...me } }) as ReturnType<CommunityClient['getState']>,
  };
  return {
    client: part as CommunityClient,
    requests,
    tell: (event: BoardEvent, payload: unknown) => hear(event, payload),
    /** To the oldest request of this name; answers what was sent. */
    async answer(name: string, answer: AckResult): Promise<Record<string, unknown>> {
      // What leads to the request may still be on its way.
      for (let turn = 0; turn < 20 && !requests.some((request) => request.name === name); turn++) {
        await Promise.resolve();
      }
      const at = requests.findIndex((request) => request.name === name);
      const [request] = requests.splice(at, 1);
      if (at < 0 || !request) throw new Error(`Nobody has asked for ${name}`);
      request.reply(answer);
      await new Promise((done) => void setTimeout(done));
      return request.payload;
    },
  };
}

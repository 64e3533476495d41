/** A room inside the launcher: a test or a benchmark says itself what happens there, and when. */
export const createConnection = () => {
  const handlers = new Map();
  globalThis.happen = (event, record) => handlers.get(event)?.(record);
  // `last`: the gifts that a new connection gets once more; `refusal`: why nobody comes in.
  const room = (globalThis.room ??= { id: '1', last: [], refusal: null });
  return {
    async connect() {
      if (room.refusal) throw new Error(room.refusal);
      for (const record of room.last) handlers.get('gift')?.(record);
      return { roomId: room.id };
    },
    fetchAvailableGifts: async () => [],
    on: (event, handler) => void handlers.set(event, handler),
    removeAllListeners: () => handlers.clear(),
    disconnect() {},
  };
};

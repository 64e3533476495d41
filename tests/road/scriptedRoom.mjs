/** A room inside the launcher: a test or a benchmark says itself what happens there, and when. */
export const createConnection = () => {
  const handlers = new Map();
  globalThis.happen = (event, record) => handlers.get(event)?.(record);
  return {
    connect: async () => ({ roomId: '1' }),
    fetchAvailableGifts: async () => [],
    on: (event, handler) => void handlers.set(event, handler),
    removeAllListeners: () => handlers.clear(),
    disconnect() {},
  };
};

/**
 * Replaces the launcher's TikTok client. Tests and benchmarks emit the room's events themselves, with the
 * global function `happen`.
 */
export const createConnection = () => {
  const handlers = new Map();
  globalThis.happen = (event, record) => handlers.get(event)?.(record);
  // `last`: the gifts that the room repeats to each new connection. `refusal`: the error with which
  // connecting fails.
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

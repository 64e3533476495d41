/**
 * Replaces the launcher's TikTok client. Tests and benchmarks emit the room's events themselves, with the
 * global function `emitRoomEvent`.
 */
const createScriptedConnection = () => {
  const handlers = new Map();
  globalThis.emitRoomEvent = (event, record) => handlers.get(event)?.(record);
  // `latestGifts`: the gifts that the room repeats to each new connection. `connectError`: the error with
  // which connecting fails, or null.
  const room = (globalThis.room ??= { id: '1', latestGifts: [], connectError: null });
  return {
    async connect() {
      if (room.connectError) throw new Error(room.connectError);
      for (const record of room.latestGifts) handlers.get('gift')?.(record);
      return { roomId: room.id };
    },
    fetchAvailableGifts: async () => [],
    on: (event, handler) => void handlers.set(event, handler),
    removeAllListeners: () => handlers.clear(),
    disconnect() {},
  };
};

/** The launcher calls the client's function by this name. */
export { createScriptedConnection as createConnection };

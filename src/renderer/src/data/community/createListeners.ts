/** Whoever wants to hear of something. One that fails keeps no other from hearing it. */
export function createListeners<Args extends unknown[]>() {
  const listeners = new Set<(...args: Args) => void>();
  return {
    add(listener: (...args: Args) => void) {
      const own = (...args: Args) => listener(...args);
      listeners.add(own);
      return () => void listeners.delete(own);
    },
    notify(...args: Args) {
      for (const listener of listeners) {
        try {
          listener(...args);
        } catch (error) {
          console.error('A listener to the community failed', error);
        }
      }
    },
  };
}

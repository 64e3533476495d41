/** Creates a list of event listeners. If one of them throws an error, the others are still called. */
export function createListeners<Args extends unknown[]>() {
  const listeners = new Set<(...args: Args) => void>();
  return {
    add(listener: (...args: Args) => void) {
      const subscription = (...args: Args) => listener(...args);
      listeners.add(subscription);
      return () => void listeners.delete(subscription);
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

/** Creates an event with the given details. Listeners can cancel what it announces with `preventDefault`. */
export const createCancellableEvent = <Details extends object>(details: Details) => {
  const event = {
    ...details,
    defaultPrevented: false,
    preventDefault() {
      event.defaultPrevented = true;
    },
  };
  return event;
};

/**
 * Runs a listener of the app for a message from the browser. If it throws, the error is thrown again in the
 * next tick: the process's handlers get it, and the other messages are still read.
 */
export const runWithDeferredErrors = (callListener: () => void): void => {
  try {
    callListener();
  } catch (error) {
    process.nextTick(() => {
      throw error;
    });
  }
};

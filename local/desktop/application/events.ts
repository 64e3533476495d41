/** An event that its listeners can call off, with whatever details it carries. */
export const cancellable = <Details extends object>(details: Details) => {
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
 * Runs app code on behalf of a message. What it throws reaches the process's own handlers, but doesn't keep the
 * messages behind it from being read.
 */
export const runListener = (listener: () => void): void => {
  try {
    listener();
  } catch (error) {
    process.nextTick(() => {
      throw error;
    });
  }
};

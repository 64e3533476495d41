type Change<Value> = (value: Value) => Value;

/**
 * Loads data that the server also changes by events, such as a list of posts. Solves two problems:
 * - If a newer request is started, the response to the older one is ignored.
 * - Changes that arrive while a request is running may be missing in its response. `applyNewerChanges`
 *   applies them to the loaded data.
 */
export function createLoaderKeepingNewerChanges<Value>() {
  let changesDuringRequest: Change<Value>[] | null = null;
  return {
    /** Returns null if a newer request has been started or this one was cancelled. */
    async load<Reply>(
      request: Promise<Reply>,
    ): Promise<{ response: Reply; applyNewerChanges: Change<Value> } | null> {
      const changes: Change<Value>[] = (changesDuringRequest = []);
      const response = await request;
      if (changesDuringRequest !== changes) return null;
      changesDuringRequest = null;
      return {
        response,
        applyNewerChanges: (value) => changes.reduce((changed, change) => change(changed), value),
      };
    },
    /** Call this for each change to the data, so that `applyNewerChanges` can repeat the change. */
    recordChange: (change: Change<Value>) => void changesDuringRequest?.push(change),
    cancel: () => void (changesDuringRequest = null),
  };
}

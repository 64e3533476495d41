type Change<Value> = (value: Value) => Value;

/**
 * Loads data that the server also changes by events, such as a list of posts. Solves two problems:
 * - If a newer request is started, the response to the older one is ignored.
 * - Changes that arrive while a request is running may be missing in its response. `reapplyChanges`
 *   applies them to the loaded data.
 */
export function createLoaderReapplyingChanges<Value>() {
  let changesWhileLoading: Change<Value>[] | null = null;
  return {
    /** Returns null if a newer request has been started or this one was cancelled. */
    async load<Reply>(
      request: Promise<Reply>,
    ): Promise<{ response: Reply; reapplyChanges: Change<Value> } | null> {
      const changes: Change<Value>[] = (changesWhileLoading = []);
      const response = await request;
      if (changesWhileLoading !== changes) return null;
      changesWhileLoading = null;
      return {
        response,
        reapplyChanges: (value) => changes.reduce((changed, change) => change(changed), value),
      };
    },
    /** Call this for each change to the data, so that `reapplyChanges` can repeat the change. */
    recordChange: (change: Change<Value>) => void changesWhileLoading?.push(change),
    cancel: () => void (changesWhileLoading = null),
  };
}

export type AnyFunction = (...args: unknown[]) => unknown;
type ProxyOfOtherScriptsFunction = AnyFunction;

/**
 * A value that can be sent to the other end of the bridge: a copy without functions and promises.
 * `references` lists where these were, with their ids.
 */
interface SerializedValue {
  value: unknown;
  references?: { path: (string | number)[]; functionId?: number; promiseId?: number }[];
}

/**
 * What the two ends send each other:
 * - `call` runs a shared function, and `answer` is its result
 * - `settle` means that a shared promise has settled
 * - `drop` means that a function is no longer used, so the other end can forget it
 */
type BridgeMessage =
  | { kind: 'call'; id: number; args: SerializedValue }
  | { kind: 'answer'; result?: SerializedValue; error?: unknown }
  | { kind: 'settle'; id: number; ok: boolean; result: SerializedValue }
  | { kind: 'drop'; id: number };

/**
 * Connects the page's own code with its preload script. Both share the document but not their JavaScript
 * objects: they run in separate execution contexts. The two ends of the bridge send each other events on a
 * hidden node. The browser copies an event's `detail` from one context to the other.
 *
 * Functions and promises can't be copied, so they are sent as ids. Example: the preload script exposes an
 * object with a function `send`. The page gets a copy of the object, whose `send` is a proxy. When the page
 * calls the proxy, the function's id and the arguments are sent to the preload script. It calls the real
 * `send` and sends back the result.
 *
 * An end only accepts ids that it has sent itself. So page code that finds the node can only call the
 * functions that it was given. At the start, each end shares one function, `functionForOtherScript`.
 * Returns the proxy for the function that the other end has shared.
 *
 * This function is sent to pages as source code, so it can't use anything from outside itself.
 */
export const shareFunctionsWithOtherScript = (
  messageNode: EventTarget,
  receivedEventName: string,
  sentEventName: string,
  functionForOtherScript: AnyFunction,
): ProxyOfOtherScriptsFunction => {
  const FIRST_FUNCTION_ID = 1;
  const sharedFunctions = new Map<number, AnyFunction>([[FIRST_FUNCTION_ID, functionForOtherScript]]);
  const pendingPromises = new Map<number, { resolve(value: unknown): void; reject(error: unknown): void }>();
  /**
   * Functions of the other end are called through proxies. This map holds the id that each function has at
   * the other end. If a proxy is sent back, the other end gets its original function.
   */
  const originalIdByProxy = new WeakMap<AnyFunction, number>();
  let nextId = FIRST_FUNCTION_ID + 1;
  let callResult: { result?: SerializedValue; error?: unknown } | null = null;

  const send = (message: BridgeMessage) =>
    messageNode.dispatchEvent(new CustomEvent(sentEventName, { detail: message }));
  const unusedProxyRegistry = new FinalizationRegistry<number>((id) => send({ kind: 'drop', id }));

  const isFunctionOrPromise = (value: unknown): value is AnyFunction | Promise<unknown> =>
    typeof value === 'function' || value instanceof Promise;

  const isPlainObjectOrArray = (value: unknown): value is Record<string, unknown> | unknown[] => {
    if (typeof value !== 'object' || value === null) return false;
    if (Array.isArray(value)) return true;
    const prototype: unknown = Object.getPrototypeOf(value);
    return prototype === null || prototype === Object.prototype;
  };

  const shareFunctionOrPromise = (
    value: AnyFunction | Promise<unknown>,
  ): { functionId?: number; promiseId?: number } => {
    if (typeof value === 'function') {
      const originalId = originalIdByProxy.get(value);
      // If this function is a proxy for one of the receiver's own functions, send its id as a negative
      // number. The receiver then uses the original function.
      if (originalId !== undefined) return { functionId: -originalId };
      sharedFunctions.set(nextId, value);
      return { functionId: nextId++ };
    }
    const id = nextId++;
    value.then(
      (result) => send({ kind: 'settle', id, ok: true, result: serializeValue(result) }),
      (error: unknown) => send({ kind: 'settle', id, ok: false, result: serializeValue(error) }),
    );
    return { promiseId: id };
  };

  const serializeValue = (value: unknown): SerializedValue => {
    const references: NonNullable<SerializedValue['references']> = [];
    const copyPart = (part: unknown, path: (string | number)[]): unknown => {
      if (isFunctionOrPromise(part)) {
        references.push({ path, ...shareFunctionOrPromise(part) });
        return undefined;
      }
      if (!isPlainObjectOrArray(part)) return part;
      if (Array.isArray(part)) return part.map((item, index) => copyPart(item, [...path, index]));
      return Object.fromEntries(
        Object.entries(part).map(([key, item]) => [key, copyPart(item, [...path, key])]),
      );
    };
    const containsFunctionOrPromise = (part: unknown): boolean =>
      isFunctionOrPromise(part) ||
      (isPlainObjectOrArray(part) && Object.values(part).some(containsFunctionOrPromise));
    return containsFunctionOrPromise(value) ? { value: copyPart(value, []), references } : { value };
  };

  const createProxy = (id: number): AnyFunction => {
    const proxy = (...args: unknown[]) => {
      callResult = null;
      send({ kind: 'call', id, args: serializeValue(args) });
      const result = callResult as { result?: SerializedValue; error?: unknown } | null;
      callResult = null;
      if (result && 'error' in result) throw result.error;
      return result?.result ? deserializeValue(result.result) : undefined;
    };
    originalIdByProxy.set(proxy, id);
    unusedProxyRegistry.register(proxy, id);
    return proxy;
  };

  const deserializeValue = ({ value, references = [] }: SerializedValue): unknown => {
    const root = { value };
    for (const { path, functionId, promiseId } of references) {
      const keys = ['value', ...path];
      const lastKey = keys.pop()!;
      const parent = keys.reduce<Record<string, unknown>>(
        (part, key) => part[key] as Record<string, unknown>,
        root,
      );
      if (promiseId !== undefined) {
        parent[lastKey] = new Promise((resolve, reject) =>
          pendingPromises.set(promiseId, { resolve, reject }),
        );
      } else if (functionId !== undefined) {
        parent[lastKey] = functionId < 0 ? sharedFunctions.get(-functionId) : createProxy(functionId);
      }
    }
    return root.value;
  };

  const callSharedFunction = (id: number, args: SerializedValue) => {
    const sharedFunction = sharedFunctions.get(id);
    if (!sharedFunction) return;
    try {
      const result = sharedFunction(...(deserializeValue(args) as unknown[]));
      if (result !== undefined) send({ kind: 'answer', result: serializeValue(result) });
    } catch (error) {
      send({ kind: 'answer', error: error instanceof Error ? error : new Error(String(error)) });
    }
  };

  messageNode.addEventListener(receivedEventName, (event) => {
    const message = (event as CustomEvent<BridgeMessage | null>).detail;
    switch (message?.kind) {
      case 'call':
        return callSharedFunction(message.id, message.args);
      case 'answer':
        callResult = message;
        return;
      case 'settle': {
        const promise = pendingPromises.get(message.id);
        pendingPromises.delete(message.id);
        const result = deserializeValue(message.result);
        return message.ok ? promise?.resolve(result) : promise?.reject(result);
      }
      case 'drop':
        sharedFunctions.delete(message.id);
    }
  });

  return createProxy(FIRST_FUNCTION_ID);
};

export type Callable = (...args: unknown[]) => unknown;

/**
 * A value that can be sent to the other world: a copy without functions and promises. `references` lists
 * where these were, with their ids.
 */
interface PackedValue {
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
  | { kind: 'call'; id: number; args: PackedValue }
  | { kind: 'answer'; result?: PackedValue; error?: unknown }
  | { kind: 'settle'; id: number; ok: boolean; result: PackedValue }
  | { kind: 'drop'; id: number };

/**
 * Connects the page's own code with its preload script. Both share the document but not their JavaScript
 * objects: they run in separate _worlds_. The two ends send each other events on a hidden node. The browser
 * copies an event's `detail` from one world to the other.
 *
 * Functions and promises can't be copied, so they are sent as ids. Example: the preload script exposes an
 * object with a function `send`. The page gets a copy of the object, whose `send` is a proxy. When the page
 * calls the proxy, the function's id and the arguments are sent to the preload script. It calls the real
 * `send` and sends back the result.
 *
 * An end only accepts ids that it has sent itself. So page code that finds the node can call no other
 * functions than those that it was given. In the beginning, each end shares one function, `ownFunction`.
 * Returns the proxy for the other end's function.
 *
 * This function is sent to pages as source code, so it can't use anything from outside itself.
 */
export const createWorldBridge = (
  node: EventTarget,
  receivedEvent: string,
  sentEvent: string,
  ownFunction: Callable,
): Callable => {
  const FIRST_FUNCTION_ID = 1;
  const sharedFunctions = new Map<number, Callable>([[FIRST_FUNCTION_ID, ownFunction]]);
  const pendingPromises = new Map<number, { resolve(value: unknown): void; reject(error: unknown): void }>();
  /**
   * The ids of the proxies for the other world's functions. If a proxy is sent back, the other world gets its
   * original function.
   */
  const proxyIds = new WeakMap<Callable, number>();
  let nextId = FIRST_FUNCTION_ID + 1;
  let callResult: { result?: PackedValue; error?: unknown } | null = null;

  const send = (message: BridgeMessage) =>
    node.dispatchEvent(new CustomEvent(sentEvent, { detail: message }));
  const collectedProxies = new FinalizationRegistry<number>((id) => send({ kind: 'drop', id }));

  const isSentById = (value: unknown): value is Callable | Promise<unknown> =>
    typeof value === 'function' || value instanceof Promise;

  const isPlain = (value: unknown): value is Record<string, unknown> | unknown[] => {
    if (typeof value !== 'object' || value === null) return false;
    if (Array.isArray(value)) return true;
    const prototype: unknown = Object.getPrototypeOf(value);
    return prototype === null || prototype === Object.prototype;
  };

  const createReference = (
    value: Callable | Promise<unknown>,
  ): { functionId?: number; promiseId?: number } => {
    if (typeof value === 'function') {
      const originalId = proxyIds.get(value);
      // This is a proxy for a function of the receiver. A negative id tells the receiver to use the original.
      if (originalId !== undefined) return { functionId: -originalId };
      sharedFunctions.set(nextId, value);
      return { functionId: nextId++ };
    }
    const id = nextId++;
    value.then(
      (result) => send({ kind: 'settle', id, ok: true, result: packValue(result) }),
      (error: unknown) => send({ kind: 'settle', id, ok: false, result: packValue(error) }),
    );
    return { promiseId: id };
  };

  const packValue = (value: unknown): PackedValue => {
    const references: NonNullable<PackedValue['references']> = [];
    const copyPart = (part: unknown, path: (string | number)[]): unknown => {
      if (isSentById(part)) {
        references.push({ path, ...createReference(part) });
        return undefined;
      }
      if (!isPlain(part)) return part;
      if (Array.isArray(part)) return part.map((item, index) => copyPart(item, [...path, index]));
      return Object.fromEntries(
        Object.entries(part).map(([key, item]) => [key, copyPart(item, [...path, key])]),
      );
    };
    const hasReferences = (part: unknown): boolean =>
      isSentById(part) || (isPlain(part) && Object.values(part).some(hasReferences));
    return hasReferences(value) ? { value: copyPart(value, []), references } : { value };
  };

  const createProxy = (id: number): Callable => {
    const proxy = (...args: unknown[]) => {
      callResult = null;
      send({ kind: 'call', id, args: packValue(args) });
      const result = callResult as { result?: PackedValue; error?: unknown } | null;
      callResult = null;
      if (result && 'error' in result) throw result.error;
      return result?.result ? unpackValue(result.result) : undefined;
    };
    proxyIds.set(proxy, id);
    collectedProxies.register(proxy, id);
    return proxy;
  };

  const unpackValue = ({ value, references = [] }: PackedValue): unknown => {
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

  const callSharedFunction = (id: number, args: PackedValue) => {
    const sharedFunction = sharedFunctions.get(id);
    if (!sharedFunction) return;
    try {
      const result = sharedFunction(...(unpackValue(args) as unknown[]));
      if (result !== undefined) send({ kind: 'answer', result: packValue(result) });
    } catch (error) {
      send({ kind: 'answer', error: error instanceof Error ? error : new Error(String(error)) });
    }
  };

  node.addEventListener(receivedEvent, (event) => {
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
        const result = unpackValue(message.result);
        return message.ok ? promise?.resolve(result) : promise?.reject(result);
      }
      case 'drop':
        sharedFunctions.delete(message.id);
    }
  });

  return createProxy(FIRST_FUNCTION_ID);
};

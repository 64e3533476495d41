export type Callable = (...args: unknown[]) => unknown;

/** A value on its way: a plain copy, and where in it the functions and promises stood. */
interface Parcel {
  value: unknown;
  holes?: { at: (string | number)[]; call?: number; settle?: number }[];
}

type Note =
  | { kind: 'call'; id: number; args: Parcel }
  | { kind: 'answer'; result?: Parcel; error?: unknown }
  | { kind: 'settle'; id: number; ok: boolean; result: Parcel }
  | { kind: 'drop'; id: number };

/**
 * One end of the passage between a page's own code and its preload, which live in separate worlds over the same
 * document. Both hold a hidden node; an event's detail is copied by the browser on its way to the other world.
 *
 * Functions and promises cross as numbers. An end answers only for numbers that it has handed over itself, so
 * page code that gets hold of the node can do no more than call what it was given. Each end starts with one
 * function on offer; the answer is a stand-in for the other end's.
 *
 * Sent to pages as source: it may use nothing from outside itself.
 */
export const createCrossing = (
  node: EventTarget,
  hears: string,
  tells: string,
  offer: Callable,
): Callable => {
  const OFFER = 1;
  const handedOver = new Map<number, Callable>([[OFFER, offer]]);
  const unsettled = new Map<number, { resolve(value: unknown): void; reject(error: unknown): void }>();
  /** Stand-ins for the other world's functions: one that goes back becomes the original again. */
  const standIns = new WeakMap<Callable, number>();
  let next = OFFER + 1;
  let answer: { result?: Parcel; error?: unknown } | null = null;

  const tell = (note: Note) => node.dispatchEvent(new CustomEvent(tells, { detail: note }));
  const forgotten = new FinalizationRegistry<number>((id) => tell({ kind: 'drop', id }));

  const crossesAsNumber = (value: unknown): value is Callable | Promise<unknown> =>
    typeof value === 'function' || value instanceof Promise;

  const isPlain = (value: unknown): value is Record<string, unknown> | unknown[] => {
    if (typeof value !== 'object' || value === null) return false;
    if (Array.isArray(value)) return true;
    const prototype: unknown = Object.getPrototypeOf(value);
    return prototype === null || prototype === Object.prototype;
  };

  const numberOf = (value: Callable | Promise<unknown>): { call?: number; settle?: number } => {
    if (typeof value === 'function') {
      const original = standIns.get(value);
      // Negative: the receiver's own function comes home.
      if (original !== undefined) return { call: -original };
      handedOver.set(next, value);
      return { call: next++ };
    }
    const id = next++;
    value.then(
      (result) => tell({ kind: 'settle', id, ok: true, result: wrap(result) }),
      (error: unknown) => tell({ kind: 'settle', id, ok: false, result: wrap(error) }),
    );
    return { settle: id };
  };

  const wrap = (value: unknown): Parcel => {
    const holes: NonNullable<Parcel['holes']> = [];
    const copy = (part: unknown, at: (string | number)[]): unknown => {
      if (crossesAsNumber(part)) {
        holes.push({ at, ...numberOf(part) });
        return undefined;
      }
      if (!isPlain(part)) return part;
      if (Array.isArray(part)) return part.map((each, index) => copy(each, [...at, index]));
      return Object.fromEntries(Object.entries(part).map(([key, each]) => [key, copy(each, [...at, key])]));
    };
    const holdsNumbers = (part: unknown): boolean =>
      crossesAsNumber(part) || (isPlain(part) && Object.values(part).some(holdsNumbers));
    return holdsNumbers(value) ? { value: copy(value, []), holes } : { value };
  };

  const standInFor = (id: number): Callable => {
    const standIn = (...args: unknown[]) => {
      answer = null;
      tell({ kind: 'call', id, args: wrap(args) });
      const given = answer as { result?: Parcel; error?: unknown } | null;
      answer = null;
      if (given && 'error' in given) throw given.error;
      return given?.result ? unwrap(given.result) : undefined;
    };
    standIns.set(standIn, id);
    forgotten.register(standIn, id);
    return standIn;
  };

  const unwrap = ({ value, holes = [] }: Parcel): unknown => {
    const root = { value };
    for (const { at, call, settle } of holes) {
      const path = ['value', ...at];
      const last = path.pop()!;
      const holder = path.reduce<Record<string, unknown>>(
        (part, key) => part[key] as Record<string, unknown>,
        root,
      );
      if (settle !== undefined) {
        holder[last] = new Promise((resolve, reject) => unsettled.set(settle, { resolve, reject }));
      } else if (call !== undefined) {
        holder[last] = call < 0 ? handedOver.get(-call) : standInFor(call);
      }
    }
    return root.value;
  };

  const call = (id: number, args: Parcel) => {
    const wanted = handedOver.get(id);
    if (!wanted) return;
    try {
      const result = wanted(...(unwrap(args) as unknown[]));
      if (result !== undefined) tell({ kind: 'answer', result: wrap(result) });
    } catch (error) {
      tell({ kind: 'answer', error: error instanceof Error ? error : new Error(String(error)) });
    }
  };

  node.addEventListener(hears, (event) => {
    const note = (event as CustomEvent<Note | null>).detail;
    switch (note?.kind) {
      case 'call':
        return call(note.id, note.args);
      case 'answer':
        answer = note;
        return;
      case 'settle': {
        const promise = unsettled.get(note.id);
        unsettled.delete(note.id);
        const result = unwrap(note.result);
        return note.ok ? promise?.resolve(result) : promise?.reject(result);
      }
      case 'drop':
        handedOver.delete(note.id);
    }
  });

  return standInFor(OFFER);
};

/** Changes to a widget's address: null takes a parameter out of it. */
export type ParamChanges = Record<string, string | null>;

/** A widget's settings, as its address holds them. */
export interface WidgetParams {
  /** Null: the address says nothing. */
  get(name: string): string | null;
  /** An emptied text stays empty. */
  text(name: string, fallback?: string): string;
  whole(name: string, fallback: number, min?: number, max?: number): number;
}

export function readWidgetParams(address: string): WidgetParams {
  const query = URL.canParse(address) ? new URL(address).searchParams : new URLSearchParams();
  return {
    get: (name) => query.get(name),
    text: (name, fallback = '') => query.get(name) ?? fallback,
    whole(name, fallback, min = 0, max = Number.MAX_SAFE_INTEGER) {
      const read = Number.parseInt(query.get(name) ?? '', 10);
      return Math.min(max, Math.max(min, Number.isNaN(read) ? fallback : read));
    },
  };
}

/**
 * Takes one of `count` numbered entries out: those behind it move up, each with what `valueOf` says that it shows, and
 * the last one's parameters go.
 */
export function withoutEntry(
  names: readonly string[],
  { entry, count }: { entry: number; count: number },
  valueOf: (name: string, entry: number) => string | null,
): ParamChanges {
  const changes: ParamChanges = {};
  for (const name of names) {
    for (let place = entry; place < count; place++) changes[name + place] = valueOf(name, place + 1);
    changes[name + count] = null;
  }
  return changes;
}

import { reportBug } from './reportBug.ts';

/** A fact that several concerns follow: each watches it, and whoever changes it knows none of them. */
export interface Watched<T> {
  readonly value: T;
  /**
   * Hears the current value at once, and then each change in turn, with the value before it. What the listener
   * throws is reported and never stops the others. The answer stops it.
   */
  watch(listener: (value: T, before?: T) => void): () => void;
}

export interface Watchable<T> extends Watched<T> {
  set(value: T): void;
}

export function createWatched<T>(first: T, report: (error: unknown) => void = reportBug): Watchable<T> {
  let value = first;
  type Listener = { hear(value: T, before?: T): void };
  const listeners = new Set<Listener>();
  /** A listener may change the value while the others still hear of the last change: they hear both, in order. */
  const changes: { to: Listener[]; value: T; before: T }[] = [];
  let isTelling = false;

  const tell = (listener: Listener, ...news: [value: T, before?: T]) => {
    try {
      listener.hear(...news);
    } catch (error) {
      report(error);
    }
  };

  return {
    get value() {
      return value;
    },
    set(next) {
      if (Object.is(next, value)) return;
      changes.push({ to: [...listeners], value: next, before: value });
      value = next;
      if (isTelling) return;
      isTelling = true;
      for (let change = changes.shift(); change; change = changes.shift()) {
        for (const listener of change.to) {
          if (listeners.has(listener)) tell(listener, change.value, change.before);
        }
      }
      isTelling = false;
    },
    watch(hear) {
      const listener = { hear };
      listeners.add(listener);
      tell(listener, value);
      return () => void listeners.delete(listener);
    },
  };
}

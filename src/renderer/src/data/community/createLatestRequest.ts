type Change<Value> = (value: Value) => Value;

/**
 * Questions to a service that also tells what changes by itself: only the newest question's answer counts, and what
 * was told while it was on its way is applied to it.
 */
export function createLatestRequest<Value>() {
  let open: Change<Value>[] | null = null;
  return {
    /** Null once another question has taken its place. */
    async ask<Answer>(question: Promise<Answer>): Promise<{ answer: Answer; catchUp: Change<Value> } | null> {
      const changes: Change<Value>[] = (open = []);
      const answer = await question;
      if (open !== changes) return null;
      open = null;
      return { answer, catchUp: (value) => changes.reduce((now, change) => change(now), value) };
    },
    note: (change: Change<Value>) => void open?.push(change),
    drop: () => void (open = null),
  };
}

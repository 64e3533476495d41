import { readdirSync, readFileSync } from 'node:fs';

/** Null once it has ended, also where nobody has collected it, as in some containers. */
const parentOf = (pid: number): number | null => {
  try {
    // Its name comes first, and may hold anything.
    const [, state, parent] = /.*\) (\S) (\d+)/s.exec(readFileSync(`/proc/${pid}/stat`, 'utf8')) ?? [];
    return state === 'Z' ? null : Number(parent);
  } catch {
    return null;
  }
};

export const isAlive = (pid: number): boolean => parentOf(pid) !== null;

/** Every process that this one has started, and all that those have. */
export const startedBy = (pid: number): number[] =>
  readdirSync('/proc')
    .map(Number)
    .filter((each) => parentOf(each) === pid)
    .flatMap((child) => [child, ...startedBy(child)]);

import { readdirSync, readFileSync } from 'node:fs';

/**
 * Returns the parent's process id, or null if the process has ended. It also counts as ended if its parent
 * hasn't collected the exit code (a zombie), as happens in some containers.
 */
const getParentPid = (pid: number): number | null => {
  try {
    // `stat` contains "id (name) state parent …". The name may itself contain ")", so search from the last
    // ")".
    const [, state, parent] = /.*\) (\S) (\d+)/s.exec(readFileSync(`/proc/${pid}/stat`, 'utf8')) ?? [];
    return state === 'Z' ? null : Number(parent);
  } catch {
    return null;
  }
};

export const isAlive = (pid: number): boolean => getParentPid(pid) !== null;

/** Returns the process ids of all children, grandchildren and so on. */
export const listDescendants = (pid: number): number[] =>
  readdirSync('/proc')
    .map(Number)
    .filter((otherPid) => getParentPid(otherPid) === pid)
    .flatMap((child) => [child, ...listDescendants(child)]);

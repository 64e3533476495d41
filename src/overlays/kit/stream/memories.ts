/** What this page knows of open streaks. Another page of the same widget makes the same memories, in the same order. */
const memories: object[] = [];

/** Keeps what tells one gift from the next, so that a streak goes on where it is when a setting changes. */
export const remembered = <M extends object>(memory: M): M => {
  memories.push(memory);
  return memory;
};

export const tellMemories = (): readonly object[] => memories;

export const takeMemories = (told: readonly object[]): void => {
  for (const [i, memory] of memories.entries()) Object.assign(memory, told[i]);
};

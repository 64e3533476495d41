import { useMemo } from 'react';

/** What isn't always there: a page, a tab, an entry. */
export interface Conditional {
  /** Without it, it is always there. */
  useIsThere?: () => boolean;
}

const useAlways = () => true;
const useAnswer = ({ useIsThere = useAlways }: Conditional) => useIsThere();

/** Those of a list that are there now. Give it the same list each time: each one's hook has its fixed turn. */
export function usePresent<One extends Conditional>(all: readonly One[]): readonly One[] {
  const answers = all.map(useAnswer).join();
  return useMemo(() => {
    const isThere = answers.split(',');
    return all.filter((_, index) => isThere[index] === 'true');
  }, [all, answers]);
}

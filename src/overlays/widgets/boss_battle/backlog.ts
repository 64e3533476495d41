import type { FightRecord } from './fight.ts';

/** Each takes about three seconds, and who watches has long forgotten the ninth. */
const KNOCKOUTS_MOST = 8;

/**
 * What the fight has decided and nobody has seen yet. When too many knockouts wait, the boss who has waited longest is
 * left out with everything that happened to him; the fight and what it fired stay as they are.
 */
export const backlog = () => {
  let records: FightRecord[] = [];
  const knockouts = (): FightRecord[] => records.filter(({ type }) => type === 'knockout');

  return {
    /** `onStage`: the boss who is in view, or on his way there */
    add(record: FightRecord, onStage: number): void {
      records.push(record);
      if (record.type !== 'knockout') return;
      const waiting = knockouts();
      const oldest = waiting.find(({ level }) => level !== onStage);
      if (waiting.length > KNOCKOUTS_MOST && oldest) {
        records = records.filter(({ level }) => level !== oldest.level);
      }
    },
    take: (): FightRecord | undefined => records.shift(),
    knockouts: () => knockouts().length,
    /** The boss to come in after this one */
    levelAfter: (level: number): number => records[0]?.level ?? level + 1,
  };
};

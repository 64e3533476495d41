import type { FightEvent } from './fight.ts';

/**
 * How many knockouts may wait. Each is shown for about three seconds. If more waited, viewers would have
 * forgotten the gift that caused the last one.
 */
const MAX_KNOCKOUTS = 8;

/**
 * Keeps the events of the fight until they can be shown. If too many knockouts wait, all events of the boss
 * that has waited longest are dropped. Viewers then don't see this boss, but its knockout counts, and its
 * action has run.
 */
export const createFightEventQueue = () => {
  let events: FightEvent[] = [];
  const getKnockouts = (): FightEvent[] => events.filter(({ type }) => type === 'knockout');

  return {
    /**
     * Adds an event. If too many knockouts are waiting, drops the boss that has waited longest.
     * `shownBossLevel`: the level of the boss that is on screen or just arriving, which is never dropped.
     */
    add(event: FightEvent, shownBossLevel: number): void {
      events.push(event);
      if (event.type !== 'knockout') return;
      const knockouts = getKnockouts();
      const oldestWaitingKnockout = knockouts.find(({ level }) => level !== shownBossLevel);
      if (knockouts.length > MAX_KNOCKOUTS && oldestWaitingKnockout) {
        events = events.filter(({ level }) => level !== oldestWaitingKnockout.level);
      }
    },
    takeNext: (): FightEvent | undefined => events.shift(),
    countKnockouts: () => getKnockouts().length,
    /** Returns the level of the boss that is shown after this one. */
    getNextBossLevel: (level: number): number => events[0]?.level ?? level + 1,
  };
};

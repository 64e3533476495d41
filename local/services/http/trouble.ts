import type { Ground, Subject } from '../ground.ts';

/** Makes the world misbehave, and looks at what the launcher did. */
export const trouble = ({ faults, journal }: Ground) =>
  ({
    control: {
      /** A delay, a refusal or a lost answer for the next request or socket event that fits. */
      addFault: faults.add,
      clearFaults: faults.clear,
      /** What was asked, under names like "POST /api/gifts/ingest" or "/web-live live:connect". */
      entries: journal.entries,
      /** The first such request whose body has these fields: waits for it when there is none yet. */
      until: journal.until,
    },
  }) satisfies Subject;

/**
 * Launches may overlap, because each has something to prepare. The last one that can be played counts: one that is
 * refused leaves those before it alone.
 */
export interface LaunchTurn {
  /** Waits until every later launch is known to take this one's place or to leave it alone. */
  isLast(): Promise<boolean>;
  /** From now on it takes the place of all before it. */
  stand(): void;
  /** It comes to nothing; without effect once it stands. */
  giveUp(): void;
}

interface Link {
  stands: Promise<boolean>;
  next: Link | null;
}

export function createLaunchTurns(): () => LaunchTurn {
  let newest: Link | null = null;
  return () => {
    let settle: (stands: boolean) => void = () => {};
    const own: Link = { stands: new Promise((resolve) => (settle = resolve)), next: null };
    if (newest) newest.next = own;
    newest = own;
    return {
      async isLast() {
        for (let later = own.next; later; later = later.next) if (await later.stands) return false;
        return true;
      },
      stand: () => settle(true),
      giveUp: () => settle(false),
    };
  };
}

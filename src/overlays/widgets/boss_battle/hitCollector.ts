import { type Attacker, type Hit, getMinCritDamage } from './fight.ts';

const MAX_NUMBERS = 4;

/** The damage that a viewer has dealt in a short time. */
export interface ViewerHit extends Attacker {
  isLike: boolean;
  damage: number;
  isCrit: boolean;
  isOverkill: boolean;
}

/** The hits that are shown at the same time. */
export interface HitBatch {
  /** One hit for each viewer, the largest first. At most four, because each is shown as a number. */
  hits: readonly ViewerHit[];
  /** The boss's health after the last hit. */
  hp: number;
  /** One of the hits is critical or an overkill. */
  isBig: boolean;
  isOnlyLikes: boolean;
}

/**
 * Adds up the hits of a short time for each viewer. Viewers couldn't read a separate number for each gift of
 * a combo.
 */
export const createHitCollector = () => {
  const hitsByViewer = new Map<string, ViewerHit>();
  let hp = 0;

  return {
    add(hit: Hit): void {
      const key = `${hit.isLike ? 'likes' : 'gifts'} ${hit.who}`;
      const { who, nick, avatar, isLike } = hit;
      const viewerHit = hitsByViewer.get(key) ?? {
        who,
        nick,
        avatar,
        isLike,
        damage: 0,
        isCrit: false,
        isOverkill: false,
      };
      hitsByViewer.set(key, viewerHit);
      viewerHit.damage += hit.damage;
      viewerHit.avatar = avatar || viewerHit.avatar;
      viewerHit.isCrit ||= hit.isCrit;
      viewerHit.isOverkill ||= hit.isOverkill;
      hp = hit.hp;
    },
    /**
     * Returns the hits since the last call, or undefined if there were none. `maxHp` is the boss's full
     * health.
     */
    takeBatch(maxHp: number): HitBatch | undefined {
      if (hitsByViewer.size === 0) return undefined;
      const largestHits = [...hitsByViewer.values()]
        .sort((a, b) => b.damage - a.damage)
        .slice(0, MAX_NUMBERS);
      hitsByViewer.clear();
      // Several small hits can add up to a critical one.
      for (const viewerHit of largestHits)
        viewerHit.isCrit ||= !viewerHit.isLike && viewerHit.damage >= getMinCritDamage(maxHp);
      return {
        hits: largestHits,
        hp,
        isBig: largestHits.some(({ isCrit, isOverkill }) => isCrit || isOverkill),
        isOnlyLikes: largestHits.every(({ isLike }) => isLike),
      };
    },
  };
};

import { type Fighter, type Hit, critFrom } from './fight.ts';

const NUMBERS_MOST = 4;

export interface Blow extends Fighter {
  isLike: boolean;
  damage: number;
  isCrit: boolean;
  isOverkill: boolean;
}

export interface Beat {
  /** Those that get a number, the largest first */
  blows: readonly Blow[];
  /** After the last hit */
  hp: number;
  isBig: boolean;
  isOnlyLikes: boolean;
}

/** Gathers the hits of one beat for each viewer: a combo reads as a rhythm, not as a strobe. */
export const blowsOfABeat = () => {
  const blows = new Map<string, Blow>();
  let hp = 0;

  return {
    add(hit: Hit): void {
      const key = `${hit.isLike ? 'likes' : 'gifts'} ${hit.who}`;
      const { who, nick, avatar, isLike } = hit;
      const blow = blows.get(key) ?? {
        who,
        nick,
        avatar,
        isLike,
        damage: 0,
        isCrit: false,
        isOverkill: false,
      };
      blows.set(key, blow);
      blow.damage += hit.damage;
      blow.avatar = avatar || blow.avatar;
      blow.isCrit ||= hit.isCrit;
      blow.isOverkill ||= hit.isOverkill;
      hp = hit.hp;
    },
    /** What has gathered, and begins anew; nothing when nobody has hit */
    take(max: number): Beat | undefined {
      if (blows.size === 0) return undefined;
      const shown = [...blows.values()].sort((a, b) => b.damage - a.damage).slice(0, NUMBERS_MOST);
      blows.clear();
      // The slices of a combo can add up to a critical hit.
      for (const blow of shown) blow.isCrit ||= !blow.isLike && blow.damage >= critFrom(max);
      return {
        blows: shown,
        hp,
        isBig: shown.some(({ isCrit, isOverkill }) => isCrit || isOverkill),
        isOnlyLikes: shown.every(({ isLike }) => isLike),
      };
    },
  };
};

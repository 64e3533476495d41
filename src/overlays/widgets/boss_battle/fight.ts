import type { GiftEvent, LikeEvent } from '../../../shared/records/live.ts';
import { type RankedEntry, type SavedRankedEntry, coinsOf, pickForViewers, createRanking } from '../../kit/kit.ts';

export interface FightRules {
  /** The first boss's health */
  hp: number;
  /** Each next boss's, as a percentage of the last */
  grow: number;
  /** `gifts`: each deals 1; otherwise what it is worth */
  dmg: string;
  /** Damage of 100 likes */
  likes: number;
}

export interface Fighter {
  /** "" for a gift or likes that came without a name */
  who: string;
  nick: string;
  avatar: string;
}

export interface Hit extends Fighter {
  type: 'hit';
  level: number;
  isLike: boolean;
  /** All of it, also what went past the boss's last point */
  damage: number;
  /** Afterwards */
  hp: number;
  max: number;
  isCrit: boolean;
  isOverkill: boolean;
}

export interface Dealer extends Fighter {
  damage: number;
}

export interface Knockout extends Fighter {
  type: 'knockout';
  level: number;
  isLike: boolean;
  isTest: boolean;
  /** The event that struck the final blow */
  source: GiftEvent | LikeEvent;
  /** The three who dealt most */
  top: readonly Dealer[];
}

export type FightRecord = Hit | Knockout;

/** How a fight stands, for another page that goes on with it. */
export interface Standoff {
  level: number;
  /** What this boss has taken */
  damage: number;
  dealers: readonly SavedRankedEntry<string>[];
  faces: Map<string, Fighter>;
  likes: number;
}

const HP_MOST = 999_999_999;

/** Three figures are enough for a health bar, and keep it growing by more than the rounding takes. */
const rounded = (hp: number): number => Math.max(1, hp < 100 ? Math.round(hp) : Number(hp.toPrecision(3)));

export const healthOf = ({ hp, grow }: Pick<FightRules, 'hp' | 'grow'>, level: number): number =>
  level === 1 || grow === 100
    ? hp
    : Math.min(HP_MOST, rounded(Math.min(HP_MOST, hp * (grow / 100) ** (level - 1))));

/** From this much on, a gift's hit is a critical one. */
export const critFrom = (max: number): number => Math.max(10, max * 0.1);

/**
 * The fight itself. It knows no clock and no chance: every surface hears the same events and must agree on who knocked
 * out which boss. What happens is handed over in order, and may be shown later.
 */
export const bossFight = (rules: FightRules, happened: (record: FightRecord) => void, startShare = 1) => {
  const dealers = createRanking({ places: 3 });
  let faces = new Map<string, Fighter>();
  let likes = 0;
  let level = 1;
  let max = healthOf(rules, level);
  let hp = Math.max(1, Math.round(max * startShare));

  const credit = (fighter: Fighter, damage: number): void => {
    if (!fighter.who) return;
    dealers.add(fighter.who, damage);
    const known = faces.get(fighter.who) ?? fighter;
    faces.set(fighter.who, { ...known, avatar: fighter.avatar || known.avatar });
  };
  const dealerOf = ({ who, score }: RankedEntry<string>): Dealer => ({
    ...(faces.get(who) ?? { who, nick: '', avatar: '' }),
    damage: score,
  });

  const strike = (fighter: Fighter, damage: number, source: GiftEvent | LikeEvent, isLike: boolean): void => {
    if (!(damage > 0)) return;
    const before = hp;
    hp = Math.max(0, before - damage);
    credit(fighter, damage);
    happened({
      type: 'hit',
      ...fighter,
      level,
      isLike,
      damage,
      hp,
      max,
      isCrit: !isLike && damage >= critFrom(max),
      isOverkill: !isLike && hp === 0 && damage >= 3 * before && damage >= 0.25 * max,
    });
    if (hp > 0) return;
    const knockout: Knockout = {
      type: 'knockout',
      ...fighter,
      level,
      isLike,
      isTest: 'test' in source && source.test === true,
      source,
      top: dealers.top().map(dealerOf),
    };
    next();
    happened(knockout);
  };
  /** The next boss stands there at once, at full health: what was too much never reaches him. */
  const next = (): void => {
    level++;
    max = healthOf(rules, level);
    hp = max;
    dealers.clear();
    faces.clear();
  };

  return {
    tell(isCopy?: boolean): Standoff {
      const all = dealers.save(isCopy);
      return { level, damage: max - hp, dealers: all, faces: pickForViewers(faces, all), likes };
    },
    /** A boss who has less health by now than he has lost makes way in silence. */
    goOn(told: Standoff): void {
      ({ level, faces, likes } = told);
      dealers.restore(told.dealers);
      max = healthOf(rules, level);
      hp = max - told.damage;
      if (hp <= 0) next();
    },
    level: () => level,
    max: () => max,
    hp: () => hp,
    /** `count` gifts that are new in this event */
    gift(gift: GiftEvent, count: number): void {
      const damage = rules.dmg === 'gifts' ? count : Math.max(count, coinsOf(gift, count));
      const { sender, nickname, profilePicture } = gift;
      strike({ who: sender || nickname || '', nick: nickname, avatar: profilePicture }, damage, gift, false);
    },
    like(like: LikeEvent): void {
      likes += Math.max(1, Number(like.count) || 1);
      const hundreds = Math.floor(likes / 100);
      likes -= 100 * hundreds;
      const who = like.sender ?? '';
      strike({ who, nick: who, avatar: '' }, hundreds * rules.likes, like, true);
    },
  };
};

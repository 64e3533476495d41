import type { GiftEvent, LikeEvent } from '../../../shared/records/live.ts';
import {
  type RankedEntry,
  type SavedRankedEntry,
  coinsOf,
  filterByViewers,
  createRanking,
} from '../../kit/kit.ts';

type FirstBossHealth = number;
type HealthPercentageOfPreviousBoss = number;
type DamagePer100Likes = number;
/** `gifts`: 1 for each gift. Otherwise as much as the gift costs in coins. */
type GiftDamageRule = string;

/** The streamer's settings. */
export interface FightRules {
  hp: FirstBossHealth;
  /** The health of each further boss. */
  grow: HealthPercentageOfPreviousBoss;
  dmg: GiftDamageRule;
  likes: DamagePer100Likes;
}

/** A viewer who has dealt damage. */
export interface Attacker {
  /** The viewer's handle; "" if the event has none. */
  who: string;
  nick: string;
  avatar: string;
}

/** The damage of one gift event, or of some hundreds of likes. */
export interface Hit extends Attacker {
  type: 'hit';
  level: number;
  isLike: boolean;
  /** The full damage, even if the boss had less health left. */
  damage: number;
  /** The boss's health after this hit. */
  hp: number;
  max: number;
  isCrit: boolean;
  /** The hit has knocked the boss out, with much more damage than was needed. */
  isOverkill: boolean;
}

export interface TopAttacker extends Attacker {
  damage: number;
}

export interface Knockout extends Attacker {
  type: 'knockout';
  level: number;
  isLike: boolean;
  isTest: boolean;
  /** The gift or like event with the final hit. */
  source: GiftEvent | LikeEvent;
  /** The three viewers who have dealt the most damage to this boss. */
  topAttackers: readonly TopAttacker[];
}

export type FightEvent = Hit | Knockout;

type AttackersByHandle = Map<string, Attacker>;
/** The attackers' handles, ranked by the damage that each has dealt. */
type DamageRanking = readonly SavedRankedEntry<string>[];

/** What the widget needs to continue the fight when its page is reloaded. */
export interface SavedFight {
  level: number;
  /** How much health the boss has lost. */
  damage: number;
  faces: AttackersByHandle;
  dealers: DamageRanking;
  /** The likes that don't make a full hundred yet. */
  likes: number;
}

const MAX_HP = 999_999_999;

/** Rounds health from 100 on to three digits, so that the numbers are easy to read: 3,375 becomes 3,380. */
const roundHp = (hp: number): number => Math.max(1, hp < 100 ? Math.round(hp) : Number(hp.toPrecision(3)));

/** Returns the health of the boss at this level. */
export const getBossHp = (
  { hp: firstBossHp, grow: growthPercent }: Pick<FightRules, 'hp' | 'grow'>,
  level: number,
): number =>
  level === 1 || growthPercent === 100
    ? firstBossHp
    : Math.min(MAX_HP, roundHp(Math.min(MAX_HP, firstBossHp * (growthPercent / 100) ** (level - 1))));

/** A gift that deals at least this much damage is a critical hit. */
export const getMinCritDamage = (maxHp: number): number => Math.max(10, maxHp * 0.1);

/**
 * The rules of the fight. They use neither a clock nor random numbers: every copy of the widget receives the
 * same gifts, and must reach the same result.
 *
 * `onEvent` receives each hit and knockout in order. They may be shown later. `startHealthShare` is the first
 * boss's health at the start, from 0 to 1.
 */
export const createFight = (
  rules: FightRules,
  onEvent: (event: FightEvent) => void,
  startHealthShare = 1,
) => {
  const ranking = createRanking({ topCount: 3 });
  let attackers: AttackersByHandle = new Map();
  let likes = 0;
  let level = 1;
  let maxHp = getBossHp(rules, level);
  let hp = Math.max(1, Math.round(maxHp * startHealthShare));

  const creditDamage = (attacker: Attacker, damage: number): void => {
    if (!attacker.who) return;
    ranking.add(attacker.who, damage);
    const knownAttacker = attackers.get(attacker.who) ?? attacker;
    attackers.set(attacker.who, { ...knownAttacker, avatar: attacker.avatar || knownAttacker.avatar });
  };
  const createTopAttacker = ({ who, score }: RankedEntry<string>): TopAttacker => ({
    ...(attackers.get(who) ?? { who, nick: '', avatar: '' }),
    damage: score,
  });

  const applyHit = (
    attacker: Attacker,
    damage: number,
    source: GiftEvent | LikeEvent,
    isLike: boolean,
  ): void => {
    if (!(damage > 0)) return;
    const previousHp = hp;
    hp = Math.max(0, previousHp - damage);
    creditDamage(attacker, damage);
    onEvent({
      type: 'hit',
      ...attacker,
      level,
      isLike,
      damage,
      hp,
      max: maxHp,
      isCrit: !isLike && damage >= getMinCritDamage(maxHp),
      isOverkill: !isLike && hp === 0 && damage >= 3 * previousHp && damage >= 0.25 * maxHp,
    });
    if (hp > 0) return;
    const knockout: Knockout = {
      type: 'knockout',
      ...attacker,
      level,
      isLike,
      isTest: 'test' in source && source.test === true,
      source,
      topAttackers: ranking.top().map(createTopAttacker),
    };
    startNextBoss();
    onEvent(knockout);
  };
  /** The next boss appears at once, with full health. Damage that the last boss didn't need is lost. */
  const startNextBoss = (): void => {
    level++;
    maxHp = getBossHp(rules, level);
    hp = maxHp;
    ranking.clear();
    attackers.clear();
  };

  return {
    save(isBackup?: boolean): SavedFight {
      const savedAttackers = ranking.save(isBackup);
      return {
        level,
        damage: maxHp - hp,
        dealers: savedAttackers,
        faces: filterByViewers(attackers, savedAttackers),
        likes,
      };
    },
    /**
     * Continues a saved fight. If the streamer has lowered the boss's health since, the saved damage may
     * exceed it. Then the next boss appears, without a knockout.
     */
    restore(saved: SavedFight): void {
      ({ level, faces: attackers, likes } = saved);
      ranking.restore(saved.dealers);
      maxHp = getBossHp(rules, level);
      hp = maxHp - saved.damage;
      if (hp <= 0) startNextBoss();
    },
    level: () => level,
    max: () => maxHp,
    hp: () => hp,
    /** `count`: how many gifts this event adds. */
    addGift(gift: GiftEvent, count: number): void {
      const damage = rules.dmg === 'gifts' ? count : Math.max(count, coinsOf(gift, count));
      const { sender, nickname, profilePicture } = gift;
      applyHit(
        { who: sender || nickname || '', nick: nickname, avatar: profilePicture },
        damage,
        gift,
        false,
      );
    },
    addLikes(like: LikeEvent): void {
      likes += Math.max(1, Number(like.count) || 1);
      const hundreds = Math.floor(likes / 100);
      likes -= 100 * hundreds;
      const who = like.sender ?? '';
      applyHit({ who, nick: who, avatar: '' }, hundreds * rules.likes, like, true);
    },
  };
};

import type { CountedTrigger } from '../../../src/shared/actions/triggerTypes.ts';
import type { CustomAction } from '../../../src/shared/records/actions.ts';

type GiftId = number;
/** For example how many blocks the action adds or removes. */
type EffectAmount = number;
type HasTwoTeams = boolean;

export interface GameAction {
  id: string;
  label: string;
  effect: CustomAction['effect'];
  /** The id of the gift that fires the action. */
  gift?: GiftId;
  /** Fires the action instead of a gift. The launcher counts it, and then tells the game to run the action. */
  trigger?: CountedTrigger;
  amount?: EffectAmount;
  /** The streamer has chosen what fires the action. */
  isBoundByStreamer?: boolean;
}

export interface GameGift {
  id: number;
  name: string;
  /** An SVG document. */
  picture: string;
}

/** The content of `game.json`. All practice games have the same page and differ only in this file. */
export interface GameConfig {
  id: string;
  title: string;
  /** Whether two teams of viewers play against each other. */
  teams: HasTwoTeams;
  actions: GameAction[];
  gifts: GameGift[];
}

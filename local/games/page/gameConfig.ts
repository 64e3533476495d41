import type { CountTrigger, FollowTrigger } from '../../../src/shared/records/bindings.ts';
import type { CustomAction } from '../../../src/shared/records/actions.ts';

export interface GameAction {
  id: string;
  label: string;
  effect: CustomAction['effect'];
  /** The id of the gift that fires the action. */
  gift?: number;
  /**
   * The likes or follows that fire the action. The launcher counts them, and then tells the game to run the
   * action.
   */
  trigger?: CountTrigger | FollowTrigger;
  amount?: number;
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
  teams: boolean;
  actions: GameAction[];
  gifts: GameGift[];
}

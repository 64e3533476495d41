import type { CountBinding, FollowBinding } from '../../../src/shared/records/bindings.ts';
import type { CustomAction } from '../../../src/shared/records/actions.ts';

export interface GameAction {
  id: string;
  label: string;
  effect: CustomAction['effect'];
  /** The gift that fires it until the streamer binds another. */
  gift?: number;
  /** Counted by the launcher, which then fires the action. */
  trigger?: CountBinding | FollowBinding;
  amount?: number;
  /** What fires it is the streamer's choice. */
  isChosen?: boolean;
}

export interface GameGift {
  id: number;
  name: string;
  /** An SVG drawing. */
  picture: string;
}

/** What makes one game out of the common page: the package's `game.json`. */
export interface GameFacts {
  id: string;
  title: string;
  teams: boolean;
  actions: GameAction[];
  gifts: GameGift[];
}

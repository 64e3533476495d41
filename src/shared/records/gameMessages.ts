/** The state of the school's principal, a character of the game Chalk Chaos: "angry" or "away". */
export interface ChalkChaosSchoolPrincipalState {
  state: UncheckedAngryOrAway;
}

/** The launcher passes this value on without checking it. */
type UncheckedAngryOrAway = unknown;

/** The round timer has started or stopped its countdown. */
export interface RoundCountdownState {
  /** True if the countdown has started, false if it has stopped. */
  armed: IsCountdownRunning;
}

type IsCountdownRunning = boolean;

/** In the unit of the game that reports it. */
type TowerHeight = number;
type RestoredTowerHeight = TowerHeight;
type TeamIndex = 0 | 1;
type TeamIndexOrBoth = number;

/** In a duel of two towers, one was destroyed. Viewers can restore it with the rescue gift. */
export interface DuelTowerDestroyed {
  side: TeamIndex;
  /** The tower's height before. At least 1. */
  height: TowerHeight;
  /** The names of the two teams. */
  teams: string[];
  /** The id of the rescue gift. 0 if this team has none. */
  gift?: number;
  giftImage?: string;
  /** A test from Studio. */
  demo?: true;
}

/** A viewer has sent the rescue gift: the game must restore this team's tower. */
export interface DuelTowerRescueGiftSent {
  side: TeamIndex;
}

/** The game's response to `DuelTowerRescueGiftSent`. */
export interface DuelTowerRescueResult {
  side: TeamIndex;
  /**
   * The restored height. 0 if the game has restored nothing, for instance because the tower was already
   * rescued.
   */
  restored: RestoredTowerHeight;
}

/** The tower can no longer be rescued. */
export interface DuelTowerRescueOfferExpired {
  /** The team, 0 or 1. Any other value stands for both teams. */
  side: TeamIndexOrBoth;
}

export interface SpanScrambleTeam {
  name: string;
  color: string;
}

/** In Span Scramble, a team has finished its bridge and won the round. */
export interface SpanScrambleRoundWon {
  /** The team that has won. */
  side: TeamIndex;
  /** Both teams, team 1 first. */
  teams: SpanScrambleTeam[];
}

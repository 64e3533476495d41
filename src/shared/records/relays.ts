export interface PrincipalState {
  state: unknown;
}

export interface TowerTimer {
  /** True when a countdown starts, false when it stops */
  armed: boolean;
}

export interface DuelNuked {
  side: 0 | 1;
  /** Tower height before the nuke; at least 1 */
  height: number;
  /** The two team names */
  teams: string[];
  /** The rescue gift the game will honour; 0 = this side's rescue is switched off */
  gift?: number;
  giftImage?: string;
  /** Studio's test rescue */
  demo?: true;
}

export interface DuelSave {
  side: 0 | 1;
}

export interface DuelSaved {
  side: 0 | 1;
  /** Above 0: the tower came back; 0: the slot was already spent or the game refused; at least 0 */
  restored: number;
}

export interface DuelSaveOff {
  /** 0 or 1; -1 or anything else = both sides */
  side: number;
}

export interface BridgeTeam {
  name: string;
  color: string;
}

export interface BridgeWin {
  /** The winning team */
  side: 0 | 1;
  /** Two records, team 1 first */
  teams: BridgeTeam[];
}

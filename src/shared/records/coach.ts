export interface EncoreCue {
  /** At most 64 characters */
  id: string;
  /** At most 32 characters */
  kind: string;
  /** Names of at most 20 characters */
  vars: Record<string, number>;
  /** 5,000 to 60,000; in ms; default 25000 */
  ttlMs: number;
}

export interface CoachAnswer {
  /** At most 64 characters */
  id: string;
  accepted: boolean;
}

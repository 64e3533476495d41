/** What makes one person's head another's. Lengths in cm, everything else 1 for the plain canonical face. */
export interface Features {
  jaw: number;
  chin: number;
  cheeks: number;
  nose: number;
  neck: number;
  lips: number;
  /** How far the eyes are open, and how large they are */
  eyes: number;
  /** The outer corners, up */
  tilt: number;
  skin: string;
  lipColour: string;
  blush: number;
  /** Shadow of a beard, 0 to 1 */
  beard: number;
  iris: string;
  brow: { colour: string; weight: number };
  lashes: number;
}

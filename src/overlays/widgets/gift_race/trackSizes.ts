/** Design pixels: the whole widget, and its track within */
export const TRACK = { left: 7, top: 61, width: 746, height: 370 } as const;
/** Where the first nose wins */
export const FINISH_X = 699;

export interface TrackSizes {
  /** How high a lane is */
  lane: number;
  /** A racer's square */
  size: number;
  /** Where the noses stand at the start: the names need the room behind */
  startX: number;
}

export const trackSizes = (lanes: number): TrackSizes => {
  const lane = TRACK.height / lanes;
  const size = Math.round(Math.min(lane * 1.12, 118));
  return { lane, size, startX: Math.round(size * 0.82 + 140) };
};

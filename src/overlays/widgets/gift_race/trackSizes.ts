/** The track's position and size in the widget. All lengths in this file are design pixels. */
export const TRACK = { left: 7, top: 61, width: 746, height: 370 } as const;
/** A racer wins when its nose reaches this position. */
export const FINISH_X = 699;

export interface TrackSizes {
  laneHeight: number;
  /** The width and height of a racer. */
  racerSize: number;
  /** The position of the noses at the start. The names need space behind the animals. */
  startX: number;
}

export const getTrackSizes = (lanes: number): TrackSizes => {
  const laneHeight = TRACK.height / lanes;
  const racerSize = Math.round(Math.min(laneHeight * 1.12, 118));
  return { laneHeight, racerSize, startX: Math.round(racerSize * 0.82 + 140) };
};

import type { GiftEvent } from '../../../shared/records/live.ts';
import {
  type Burst,
  type ScaledBox,
  type ParticleField,
  createRateLimit,
  burstPresets,
  compact,
  find,
  createAnimationLoop,
  popText,
  sfx,
  t,
  createElement,
} from '../../kit/kit.ts';
import type { MoveResult, RaceRules, Race } from './race.ts';
import { createRacerView } from './racerView.ts';
import { TRACK, getTrackSizes } from './trackSizes.ts';

/**
 * How long a racer keeps running after reaching its position, in ms. The next like may follow at once, and
 * the animal shouldn't stop in between.
 */
const RUN_ON_MS = 180;
const HEART_COLORS = ['#ff5a8a', '#ff8fb3', '#ff3d6e', '#ffc2d6'] as const;

const formatDistance = (value: number): string =>
  value >= 100 ? compact(value) : String(Math.round(value * 10) / 10);

/**
 * The track with its lanes and racers. The rules in `race.ts` move racers in jumps. Here the animals run to
 * their new positions.
 */
export const createRaceTrack = (
  race: Race,
  { lanes, goal: trackLength, cap: maxMoveDistance }: RaceRules,
  box: ScaledBox,
  particleField: ParticleField,
) => {
  const sizes = getTrackSizes(lanes);
  const popupLayer = find('.pops');
  const racerViews = Array.from({ length: lanes }, (_, lane) => createRacerView(lane, trackLength, sizes));
  const laneElements = racerViews.map((_, lane) =>
    createElement(
      'div',
      'lane',
      createElement('b', '', String(lane + 1)),
      createElement('span', 'call', t('gift_race.laneJoin')),
    ),
  );
  const canShowHeart = racerViews.map(() => createRateLimit(140));
  /** Until when each animal is shown running. See `RUN_ON_MS`. */
  const runsUntil = racerViews.map(() => -Infinity);
  const root = find('.race');
  for (const [name, value] of Object.entries({
    lane: sizes.laneHeight,
    size: sizes.racerSize,
    start: sizes.startX,
  }))
    root.style.setProperty(`--${name}`, `${value}px`);
  find('.lanes').append(...laneElements);
  find('.racers').append(...racerViews.map(({ element }) => element));

  /**
   * Returns a point near a racer, in design pixels. `shareX` is a share of the racer's width, `shareY` of the
   * lane's height.
   */
  const getPoint = (lane: number, shareX: number, shareY: number) => ({
    x: TRACK.left + (racerViews[lane]?.getX() ?? 0) + sizes.racerSize * shareX,
    y: TRACK.top + sizes.laneHeight * (lane + shareY),
  });
  const showBurst = (point: { x: number; y: number }, burst: Burst): void => {
    const { x, y } = box.toScreen(point.x, point.y);
    particleField.burst(x, y, burst);
  };

  const showPlaces = (): void => {
    const phase = race.phase();
    const placesByLane = new Map(race.order().map((lane, i) => [lane, i + 1]));
    for (const [lane, view] of racerViews.entries()) {
      const hasPlace = phase === 'done' || (phase === 'race' && (race.racers()[lane]?.at ?? 0) > 0);
      view.showPlace(hasPlace ? (placesByLane.get(lane) ?? 0) : 0);
    }
  };

  const loop = createAnimationLoop((seconds, now) => {
    let [isRunning, isMoving] = [false, false];
    for (const [lane, view] of racerViews.entries()) {
      const target = race.racers()[lane]?.at ?? 0;
      const distance = target - view.position;
      if (Math.abs(distance) > 0.01) {
        const step = Math.max(5 * Math.abs(distance), 0.05 * trackLength) * seconds;
        view.moveTo(step >= Math.abs(distance) ? target : view.position + Math.sign(distance) * step);
        runsUntil[lane] = now + RUN_ON_MS;
        isRunning = true;
      }
      const isRunningNow = now < (runsUntil[lane] ?? 0);
      view.setGait(isRunningNow ? (Math.abs(distance) > 0.06 * trackLength ? 'sprint' : 'run') : '');
      isMoving ||= isRunningNow;
    }
    if (isRunning) sfx('race_step', { vol: 0.2, rate: 0.9 + 0.25 * Math.random(), gap: 300 });
    showPlaces();
    return isMoving;
  });

  /** Shows dust behind a racer. */
  const showDust = (lane: number, isBig = false): void =>
    showBurst(getPoint(lane, 0.12, 0.82), {
      ...burstPresets.dust,
      count: isBig ? 12 : 6,
      angle: Math.PI,
      spread: 1.2,
      speed: [90, 230],
      size: [6, 12],
      gravity: -40,
      life: [380, 640],
    });

  /** Shows the viewer who has this lane, or that it is free. */
  const showLaneOwner = (lane: number, hasJustJoined = false): void => {
    const racer = race.racers()[lane];
    racerViews[lane]?.setRacer(racer, hasJustJoined);
    laneElements[lane]?.classList.toggle('taken', racer !== undefined);
  };

  return {
    showDust,
    wake: loop.wake,
    /** Shows a viewer's like or gift: the racer appears, runs or jumps. */
    showMove({ lane, hasJustJoined, effect }: MoveResult): void {
      const view = racerViews[lane];
      if (hasJustJoined) {
        showLaneOwner(lane, true);
        view?.moveTo(0);
        sfx('bubble_pop', { vol: 0.35, rate: 0.95 + 0.2 * Math.random() });
      } else view?.updateAvatar(race.racers()[lane]);
      if (effect === 'moved' || hasJustJoined) loop.wake();
      else if (race.phase() !== 'done') view?.wobble();
    },
    showHearts(lane: number, likes: number): void {
      if (!canShowHeart[lane]?.()) return;
      showBurst(getPoint(lane, 0.3, 0.3), {
        kind: 'heart',
        count: Math.min(5, 1 + Math.floor(likes / 4)),
        colors: HEART_COLORS,
        spread: 1.3,
        speed: [110, 220],
        size: [11, 18],
        gravity: -60,
        life: [700, 1100],
        spin: 2,
        wobble: 0.8,
      });
    },
    showGiftText({ lane, distance, effect }: MoveResult, { image }: GiftEvent): void {
      const suffix =
        effect === 'headStart'
          ? t('gift_race.headStart')
          : effect === 'savedForNextRace'
            ? t('gift_race.banked')
            : '';
      const text = distance > 0 ? `+${formatDistance(distance)} ${suffix}`.trim() : '♥';
      const { x, y } = getPoint(lane, 0.7, 0.05);
      const picture = new Image();
      picture.alt = '';
      picture.onerror = () => picture.remove();
      if (image) picture.src = image;
      const popup = popText(popupLayer, image ? [picture, text] : text, {
        x,
        y: Math.max(104, y),
        size: Math.min(34, Math.max(22, 0.42 * sizes.laneHeight)),
        rise: 46,
        drift: 32 * Math.random() - 16,
        dur: 1200,
        maxTexts: 12,
        cls: 'gain',
      });
      // Keep long texts inside the frame, even at the finish line. The text also swings and drifts, so it
      // needs more than its own width.
      const halfWidth = (popup?.offsetWidth ?? 0) * 0.6 + 16;
      if (popup)
        popup.style.left = `${Math.max(halfWidth, Math.min(popupLayer.clientWidth - halfWidth, x))}px`;
      if (distance <= 0) return;
      showDust(lane, distance >= 0.6 * maxMoveDistance);
      sfx('combo_up', { vol: 0.42, rate: 0.95 + 0.15 * Math.random(), gap: 260 });
    },
    celebrateWinner(lane: number): void {
      racerViews[lane]?.element.classList.add('won');
      loop.wake();
    },
    /** Moves the racer to its position at once. */
    jumpToPosition: (lane: number): void => racerViews[lane]?.moveTo(race.racers()[lane]?.at ?? 0),
    /** Shows all racers at their positions, for instance in a new race. */
    showAllRacers(gait: 'run' | '' = ''): void {
      for (const [lane, view] of racerViews.entries()) {
        view.element.classList.remove('won');
        showLaneOwner(lane);
        view.moveTo(race.racers()[lane]?.at ?? 0);
        view.setGait(gait);
      }
      showPlaces();
    },
  };
};

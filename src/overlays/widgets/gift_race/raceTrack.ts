import type { GiftEvent } from '../../../shared/records/live.ts';
import {
  type Burst,
  type DesignBox,
  type ParticleField,
  createRateLimit,
  burstPresets,
  compact,
  find,
  createFrameLoop,
  popText,
  sfx,
  t,
  createElement,
} from '../../kit/kit.ts';
import type { Push, RaceRules, ViewersRace } from './race.ts';
import { racerView } from './racerView.ts';
import { TRACK, trackSizes } from './trackSizes.ts';

/** A racer goes on running for so long after it got there, ms: the next like may be on its way */
const STRIDE_MS = 180;
const HEARTS = ['#ff5a8a', '#ff8fb3', '#ff3d6e', '#ffc2d6'] as const;

const units = (value: number): string =>
  value >= 100 ? compact(value) : String(Math.round(value * 10) / 10);

/** The lanes and who runs in them. It follows the race at the animals' own pace, and never feeds back into it. */
export const raceTrack = (
  race: ViewersRace,
  { lanes, goal, cap }: RaceRules,
  box: DesignBox,
  field: ParticleField,
) => {
  const sizes = trackSizes(lanes);
  const pops = find('.pops');
  const views = Array.from({ length: lanes }, (_, lane) => racerView(lane, goal, sizes));
  const laneTags = views.map((_, lane) =>
    createElement('div', 'lane', createElement('b', '', String(lane + 1)), createElement('span', 'call', t('gift_race.laneJoin'))),
  );
  const mayPuff = views.map(() => createRateLimit(140));
  const stopsAt = views.map(() => -Infinity);
  const root = find('.race');
  for (const [name, value] of Object.entries({ lane: sizes.lane, size: sizes.size, start: sizes.startX }))
    root.style.setProperty(`--${name}`, `${value}px`);
  find('.lanes').append(...laneTags);
  find('.racers').append(...views.map(({ element }) => element));

  /** A spot of a racer, as shares of its own width and its lane's height, in design pixels. */
  const spotOf = (lane: number, across: number, down: number) => ({
    x: TRACK.left + (views[lane]?.x() ?? 0) + sizes.size * across,
    y: TRACK.top + sizes.lane * (lane + down),
  });
  const burstAt = (spot: { x: number; y: number }, burst: Burst): void => {
    const { x, y } = box.toScreen(spot.x, spot.y);
    field.burst(x, y, burst);
  };

  const rank = (): void => {
    const phase = race.phase();
    const places = new Map(race.order().map((lane, i) => [lane, i + 1]));
    for (const [lane, view] of views.entries()) {
      const isPlaced = phase === 'done' || (phase === 'race' && (race.racers()[lane]?.at ?? 0) > 0);
      view.rank(isPlaced ? (places.get(lane) ?? 0) : 0);
    }
  };

  const loop = createFrameLoop((seconds, now) => {
    let [isRunning, moves] = [false, false];
    for (const [lane, view] of views.entries()) {
      const target = race.racers()[lane]?.at ?? 0;
      const gap = target - view.at;
      if (Math.abs(gap) > 0.01) {
        const step = Math.max(5 * Math.abs(gap), 0.05 * goal) * seconds;
        view.place(step >= Math.abs(gap) ? target : view.at + Math.sign(gap) * step);
        stopsAt[lane] = now + STRIDE_MS;
        isRunning = true;
      }
      const goesOn = now < (stopsAt[lane] ?? 0);
      view.run(goesOn ? (Math.abs(gap) > 0.06 * goal ? 'sprint' : 'run') : '');
      moves ||= goesOn;
    }
    if (isRunning) sfx('race_step', { vol: 0.2, rate: 0.9 + 0.25 * Math.random(), gap: 300 });
    rank();
    return moves;
  });

  const dust = (lane: number, isBig = false): void =>
    burstAt(spotOf(lane, 0.12, 0.82), {
      ...burstPresets.dust,
      count: isBig ? 12 : 6,
      angle: Math.PI,
      spread: 1.2,
      speed: [90, 230],
      size: [6, 12],
      gravity: -40,
      life: [380, 640],
    });

  const dress = (lane: number, isNew = false): void => {
    const racer = race.racers()[lane];
    views[lane]?.dress(racer, isNew);
    laneTags[lane]?.classList.toggle('taken', racer !== undefined);
  };

  return {
    dust,
    wake: loop.wake,
    /** Somebody likes or gives, and may have just come */
    take({ lane, isNew, result }: Push): void {
      const view = views[lane];
      if (isNew) {
        dress(lane, true);
        view?.place(0);
        sfx('bubble_pop', { vol: 0.35, rate: 0.95 + 0.2 * Math.random() });
      } else view?.face(race.racers()[lane]);
      if (result === 'moved' || isNew) loop.wake();
      else if (race.phase() !== 'done') view?.rev();
    },
    puffHearts(lane: number, likes: number): void {
      if (!mayPuff[lane]?.()) return;
      burstAt(spotOf(lane, 0.3, 0.3), {
        kind: 'heart',
        count: Math.min(5, 1 + Math.floor(likes / 4)),
        colors: HEARTS,
        spread: 1.3,
        speed: [110, 220],
        size: [11, 18],
        gravity: -60,
        life: [700, 1100],
        spin: 2,
        wobble: 0.8,
      });
    },
    popGift({ lane, by, result }: Push, { image }: GiftEvent): void {
      const when =
        result === 'headStart' ? t('gift_race.headStart') : result === 'banked' ? t('gift_race.banked') : '';
      const words = by > 0 ? `+${units(by)} ${when}`.trim() : '♥';
      const { x, y } = spotOf(lane, 0.7, 0.05);
      const picture = new Image();
      picture.alt = '';
      picture.onerror = () => picture.remove();
      if (image) picture.src = image;
      const pop = popText(pops, image ? [picture, words] : words, {
        x,
        y: Math.max(104, y),
        size: Math.min(34, Math.max(22, 0.42 * sizes.lane)),
        rise: 46,
        drift: 32 * Math.random() - 16,
        dur: 1200,
        maxTexts: 12,
        cls: 'gain',
      });
      // With its swing and its drift: long words stay in the frame at the finish too.
      const room = (pop?.offsetWidth ?? 0) * 0.6 + 16;
      if (pop) pop.style.left = `${Math.max(room, Math.min(pops.clientWidth - room, x))}px`;
      if (by <= 0) return;
      dust(lane, by >= 0.6 * cap);
      sfx('combo_up', { vol: 0.42, rate: 0.95 + 0.15 * Math.random(), gap: 260 });
    },
    cheer(lane: number): void {
      views[lane]?.element.classList.add('won');
      loop.wake();
    },
    /** Is there at once */
    place: (lane: number): void => views[lane]?.place(race.racers()[lane]?.at ?? 0),
    /** All of them where the race has them, with nobody left of the last one */
    line(how: 'run' | '' = ''): void {
      for (const [lane, view] of views.entries()) {
        view.element.classList.remove('won');
        dress(lane);
        view.place(race.racers()[lane]?.at ?? 0);
        view.run(how);
      }
      rank();
    },
  };
};

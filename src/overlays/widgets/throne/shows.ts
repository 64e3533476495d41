import {
  type DesignBox,
  type Outcome,
  type ParticleField,
  burstPresets,
  ease,
  find,
  fitText,
  fmtTime,
  createGoldStarBurst,
  handle,
  isDark,
  replay,
  setAvatar,
  sfx,
  shake,
  shot,
  createShowTimers,
  shrinkToFit,
  t,
  tInto,
  createElement,
} from '../../kit/kit.ts';
import { HOVERING, SEATED, throneCrown } from './crown.ts';
import type { King, ReignWin, Takeover } from './hill.ts';
import type { View } from './readouts.ts';

const LEAVE_MS = 320;

export interface ShowStage {
  field: ParticleField;
  box: DesignBox;
  color: string;
  view: View;
  /** The picture has changed hands: whose name and price it shows from here */
  crowned: (king: King | undefined, price: number) => void;
  done: () => void;
}

/** The two scenes on the hill. Every time in them is multiplied by their pace. */
export const throneShows = ({ field, box, color, view, crowned, done }: ShowStage) => {
  const root = find('.box');
  const stage = find('.stage');
  const throne = find('.throne');
  const rays = find('.rays');
  const ribbon = find('.ribbon');
  const card = find('.card');
  const portraits = [...stage.querySelectorAll<HTMLElement>('.portrait')] as [HTMLElement, HTMLElement];
  const crown = throneCrown();
  const stars = createGoldStarBurst(field);
  const steps = createShowTimers();
  const ribbonSteps = createShowTimers();
  let current = 0;

  for (const plate of root.querySelectorAll('.wk-plate')) plate.classList.toggle('dark', isDark(color));

  const portrait = (): HTMLElement => portraits[current] as HTMLElement;
  const seat = (element: HTMLElement, { who, nick, avatar }: King): void => {
    setAvatar(find<HTMLImageElement>('img', element), avatar, who || nick || '?');
  };
  const clear = (element: HTMLElement, ...moves: string[]): void => element.classList.remove(...moves);

  /** The title makes room while something is announced. */
  const announce = (): void => {
    const isUp = [ribbon, card].some((each) => !each.hidden && !each.classList.contains('leaving'));
    root.classList.toggle('announcing', isUp);
  };

  const raiseRibbon = (king: King, old: King | undefined, holdMs: number, outcome?: Outcome): void => {
    const plate = find('.wk-plate', ribbon);
    ribbonSteps.clear();
    ribbon.hidden = false;
    ribbon.classList.remove('leaving');
    announce();
    find('bdi', plate).textContent = handle(king.who, king.nick);
    const line = find('small', plate);
    line.textContent = '';
    if (old) tInto(line, 'throne.dethroned', { who: createElement('bdi', '', handle(old.who, old.nick)) });
    else line.textContent = t('throne.claims');
    shrinkToFit(plate, { start: 29, floor: 14, overflows: ({ offsetWidth }) => offsetWidth > 448 });
    replay(plate, 'wk-slam');
    outcome?.attachChip(find('.wk-ingame', ribbon));
    ribbonSteps.schedule(holdMs, () => {
      ribbon.classList.add('leaving');
      announce();
      outcome?.detachChip();
      ribbonSteps.schedule(LEAVE_MS, () => {
        ribbon.hidden = true;
      });
    });
  };

  const land = (): void => {
    const at = box.toScreen(230, 150);
    const above = box.toScreen(230, 120);
    stars(at.x, at.y, {
      count: 18,
      colors: ['#ffd84a', '#fff1a8', '#ffffff', color],
      speed: [240, 560],
      size: [18, 36],
      gravity: 620,
      life: [700, 1200],
      spin: 7,
    });
    field.burst(at.x, at.y, {
      ...burstPresets.ring,
      color: '#fff3c0',
      size: 40,
      grow: 380,
      life: 420,
      lineWidth: 7,
    });
    field.burst(above.x, above.y, {
      ...burstPresets.confetti,
      count: 46,
      speed: [320, 700],
      size: [7, 12],
      life: [1400, 2200],
    });
    shot(rays, 'flare', 1300);
  };

  return {
    /** Without a show: how the page begins */
    begin(): void {
      if (view.king) {
        seat(portrait(), view.king);
        portrait().classList.add('on');
      }
      crown.put(view.king ? SEATED : HOVERING);
      crown.hover(!view.king);
    },

    takeover({ king, price, at }: Takeover, pace: number, outcome?: Outcome): void {
      const old = view.king;
      const leaving = portrait();
      const coming = portraits[1 - current] as HTMLElement;
      const later = (ms: number, step: () => void): void => steps.schedule(ms * pace, step);

      sfx('throne_take', { vol: 0.9 });
      shake(stage);
      crown.hover(false);
      if (old) crown.fly({ x: -120, y: -150, turn: -380, scale: 0.82 }, 520 * pace, { isThrown: true });
      else crown.fly({ x: 0, y: -140, turn: -20, scale: 0.95 }, 480 * pace, { ease: ease.outBack });
      if (old) {
        later(60, () => {
          leaving.style.setProperty('--pk', `${Math.round(720 * pace)}ms`);
          clear(leaving, 'drop', 'ascend');
          replay(leaving, 'knock');
        });
      }
      later(160, () => raiseRibbon(king, old, 2400 * pace, outcome));
      later(380, () => {
        seat(coming, king);
        coming.style.setProperty('--pd', `${Math.round(520 * pace)}ms`);
        clear(coming, 'knock', 'ascend', 'on');
        replay(coming, 'drop');
        coming.classList.add('on');
        current = 1 - current;
      });
      later(700, () => {
        crown.put({ x: 0, y: -170, turn: -14, scale: 1.05 });
        crown.fly(SEATED, 440 * pace, { ease: ease.outBounce });
      });
      later(860, () => {
        land();
        view.king = king;
        view.since = at;
        crowned(king, price);
        shot(throne, 'wk-jelly', 520);
      });
      later(1150, () => clear(leaving, 'on', 'drop', 'knock'));
      later(1700, done);
    },

    win({ ms, price, at }: ReignWin, pace: number, outcome?: Outcome): void {
      const leaving = portrait();
      const plate = find('.wk-plate', card);
      const reigned = find('.reigned', card);
      const later = (after: number, step: () => void): void => steps.schedule(after * pace, step);

      sfx('prize_win', { vol: 0.95 });
      reigned.textContent = t('throne.reigned', { t: fmtTime(ms) });
      card.hidden = false;
      card.classList.remove('leaving');
      root.classList.add('winning');
      announce();
      fitText(plate, 0.5);
      replay(plate, 'wk-slam');
      rays.classList.add('flare');
      shot(throne, 'wk-jelly', 520);
      const above = box.toScreen(230, 120);
      const at180 = box.toScreen(230, 180);
      field.burst(above.x, above.y, {
        ...burstPresets.confetti,
        count: 80,
        spread: 2.6,
        speed: [380, 820],
        size: [8, 14],
        gravity: 950,
        life: [1700, 2600],
      });
      stars(at180.x, at180.y, {
        count: 22,
        speed: [260, 620],
        size: [20, 40],
        gravity: 600,
        life: [900, 1500],
        spin: 7,
      });
      later(260, () => replay(reigned, 'wk-in'));
      later(600, () => outcome?.attachChip(find('.wk-ingame', card)));
      later(3300, () => {
        card.classList.add('leaving');
        announce();
        root.classList.remove('winning');
        rays.classList.remove('flare');
        outcome?.detachChip();
        clear(leaving, 'drop', 'knock');
        replay(leaving, 'ascend');
        crown.fly(HOVERING, 700 * pace, { ease: ease.outBack, done: () => crown.hover(true) });
        view.king = undefined;
        view.since = at;
        crowned(undefined, price);
      });
      later(4300, () => {
        card.hidden = true;
        clear(leaving, 'on', 'ascend');
        done();
      });
    },
  };
};

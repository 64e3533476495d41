import { type ScaledBox, type ParticleField, find, replay, sfx, createTimerGroup } from '../../kit/kit.ts';

const UP = -Math.PI / 2;
const STARS = ['#ffe27a', '#ffffff', '#ffc94a'];
/**
 * Positions in design pixels of the machine: the frame around the reels, the cabinet, and the centers of the
 * reels.
 */
const BEZEL = { left: 27, top: 131, width: 422, height: 236 };
const CABINET = { left: 0, top: 104, width: 476, height: 420 };
const REEL_CENTERS_X = [105, 238, 371];

export interface WinEffects {
  /** Throws confetti: the rarer the prize, the more. */
  showWin(rarity: number): void;
  showJackpot(): void;
  sparkle(reel: number, count: number): void;
  /** Hides the jackpot's sign and rays, and throws no more coins. */
  end(): void;
}

/**
 * Effects around the machine when a viewer wins. They cover neither the payline nor the prize. `machineLeft`:
 * the position of the machine in the design box.
 */
export const createWinEffects = (
  machine: HTMLElement,
  particleField: ParticleField,
  designBox: ScaledBox,
  machineLeft: number,
): WinEffects => {
  const rays = find('.wk-sunburst', machine);
  const sign = find('.slam', machine);
  const timers = createTimerGroup();
  const toScreen = (area: typeof CABINET, x: number, y: number): [number, number] => {
    const point = designBox.toScreen(machineLeft + area.left + x * area.width, area.top + y * area.height);
    return [point.x, point.y];
  };

  const sparkle = (reel: number, count: number): void => {
    const { x, y } = designBox.toScreen(machineLeft + (REEL_CENTERS_X[reel] ?? 0), 249);
    particleField.burst(x, y, {
      kind: 'star',
      count,
      speed: [140, 300],
      gravity: 260,
      size: [5, 9],
      life: [500, 800],
      colors: STARS,
    });
  };

  const throwCoins = (): void => {
    const coinOptions = { kind: 'coin', gravity: 1300, spin: [3, 9] } as const;
    for (const side of [-1, 1]) {
      particleField.burst(...toScreen(CABINET, 0.5 + side * 0.44, 0.96), {
        ...coinOptions,
        count: 9,
        angle: UP + side * 0.4,
        spread: 0.55,
        speed: [520, 820],
        size: [17, 29],
        life: [1600, 2300],
      });
    }
    particleField.burst(...toScreen(CABINET, 0.5, 1), {
      ...coinOptions,
      count: 5,
      spread: 1.6,
      speed: [180, 330],
      size: [16, 26],
      life: [1200, 1700],
    });
  };

  return {
    sparkle,
    showWin(rarity) {
      for (const side of [-1, 1]) {
        particleField.burst(...toScreen(BEZEL, 0.5 + side * 0.4, 0.02), {
          count: 18 + 8 * Math.min(rarity, 4),
          angle: UP + side * 0.55,
          spread: 0.9,
          speed: [300, 620],
          gravity: 760,
          size: [8, 13],
          life: [1400, 2100],
        });
      }
      sfx('prize_win', { vol: rarity >= 2 ? 1 : 0.85 });
    },
    showJackpot() {
      sfx('slot_jackpot');
      machine.classList.remove('bump');
      replay(machine, 'shake');
      sign.classList.add('on');
      rays.classList.add('on');
      for (let wave = 0; wave < 5; wave++) timers.schedule(180 * wave, throwCoins);
      for (const reel of REEL_CENTERS_X.keys()) sparkle(reel, 10);
    },
    end() {
      timers.clear();
      sign.classList.remove('on');
      rays.classList.remove('on');
    },
  };
};

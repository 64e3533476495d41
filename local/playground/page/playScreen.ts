import type { Round, Steering } from '../play/round.ts';
import { find, make } from './elements.ts';
import type { Workshop } from './workshop.ts';

const KEYS: Readonly<Record<string, readonly [x: number, y: number]>> = {
  ArrowUp: [0, 1],
  KeyW: [0, 1],
  ArrowDown: [0, -1],
  KeyS: [0, -1],
  ArrowLeft: [-1, 0],
  KeyA: [-1, 0],
  ArrowRight: [1, 0],
  KeyD: [1, 0],
};

/** What the streamer steers by, and what the screen tells while a game is played. */
export function createPlayScreen(workshop: Workshop) {
  const held = new Set<string>();
  let jumps = false;
  addEventListener('keydown', (event) => {
    if (workshop.place !== 'play' || event.target instanceof HTMLInputElement) return;
    if (event.code === 'Escape') return workshop.stopTest();
    if (event.code === 'Space' && !event.repeat) jumps = true;
    held.add(event.code);
    if (event.code === 'Space' || event.code in KEYS) event.preventDefault();
  });
  addEventListener('keyup', ({ code }) => held.delete(code));
  addEventListener('blur', () => held.clear());

  const score = make('b', {});
  const goal = make('span', {});
  const facts = make('div', { className: 'facts' });
  const meters = make('div', { className: 'meters' });
  find('play').append(
    make('button', { className: 'back', onclick: () => workshop.stopTest() }, 'Back to the editor'),
    make('div', { className: 'score' }, score, goal),
    facts,
    meters,
    make('p', { className: 'keys' }, 'Arrows or WASD to move, space to jump'),
  );
  const write = (element: HTMLElement, text: string) => {
    if (element.textContent !== text) element.textContent = text;
  };

  return {
    steering(): Steering {
      let [x, y] = [0, 0];
      for (const code of held) {
        const [right, up] = KEYS[code] ?? [0, 0];
        x += right;
        y += up;
      }
      const jump = jumps;
      jumps = false;
      const far = Math.max(1, Math.hypot(x, y));
      // From behind, +X lies on the left; from the side the level runs to the right.
      return workshop.history.game.player.view === 'side'
        ? { x: y / far, z: x / far, jump }
        : { x: -x / far, z: y / far, jump };
    },
    show(round: Round) {
      const { score: rules, hud, meters: all } = workshop.history.game;
      write(score, String(round.score));
      write(goal, `${rules.label ?? 'POINTS'}${round.goal > 0 ? ` / ${round.goal}` : ''}`);
      const lines = [
        hud.timer && round.secondsLeft !== null && `${Math.ceil(round.secondsLeft)} s`,
        rules.levels && `LEVEL ${round.level}`,
        hud.wins !== false && round.wins > 0 && `WINS ${round.wins}`,
        Number.isFinite(round.lives) && `LIVES ${round.lives}`,
      ];
      write(facts, lines.filter(Boolean).join('  ·  '));
      meters.replaceChildren(
        ...all
          .filter(({ bar }) => bar)
          .map(({ id, name, max, color }) =>
            make(
              'div',
              { style: { '--share': String((round.meters.get(id) ?? 0) / max), '--colour': color } },
              make('span', {}, name || id),
            ),
          ),
      );
    },
  };
}

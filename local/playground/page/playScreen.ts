/*
 * Collects keyboard input for a running game and displays the game's state. The key listeners only
 * record what is pressed; `readSteering` turns that into a direction when it is called, and uses
 * up a pending jump. `update` works the other way, writing the run's values into elements that are
 * created once.
 */
import type { GameRun, Steering } from '../play/gameRun.ts';
import { getElement, createElement } from './elements.ts';
import type { GameEditorSession } from './gameEditorSession.ts';

const KEY_DIRECTIONS: Readonly<Record<string, readonly [x: number, y: number]>> = {
  ArrowUp: [0, 1],
  KeyW: [0, 1],
  ArrowDown: [0, -1],
  KeyS: [0, -1],
  ArrowLeft: [-1, 0],
  KeyA: [-1, 0],
  ArrowRight: [1, 0],
  KeyD: [1, 0],
};

/** Reads the keyboard while a game is being played, and shows its score and meters. */
export function createPlayScreen(session: GameEditorSession) {
  const pressedKeys = new Set<string>();
  // Remembers a tap until the next `readSteering`, even if the key is released before then.
  // Repeated events of a held key don't count, so each jump needs a new press.
  let isJumpPressed = false;
  addEventListener('keydown', (event) => {
    if (session.screen !== 'play' || event.target instanceof HTMLInputElement) return;
    if (event.code === 'Escape') return session.stopTest();
    if (event.code === 'Space' && !event.repeat) isJumpPressed = true;
    pressedKeys.add(event.code);
    if (event.code === 'Space' || event.code in KEY_DIRECTIONS) event.preventDefault();
  });
  addEventListener('keyup', ({ code }) => pressedKeys.delete(code));
  // When the window loses the focus, the release of a key may go unnoticed, and the player would
  // keep moving.
  addEventListener('blur', () => pressedKeys.clear());

  const scoreElement = createElement('b', {});
  const goalElement = createElement('span', {});
  const factsElement = createElement('div', { className: 'facts' });
  const metersElement = createElement('div', { className: 'meters' });
  getElement('play').append(
    createElement('button', { className: 'back', onclick: () => session.stopTest() }, 'Back to the editor'),
    createElement('div', { className: 'score' }, scoreElement, goalElement),
    factsElement,
    metersElement,
    createElement('p', { className: 'keys' }, 'Arrows or WASD to move, space to jump'),
  );
  const setText = (element: HTMLElement, text: string) => {
    if (element.textContent !== text) element.textContent = text;
  };

  return {
    readSteering(): Steering {
      // Opposite keys cancel out. Up and right give [1, 1], which is divided by 1.41, so diagonal
      // movement isn't faster. The minimum of 1 avoids dividing by zero when no key is pressed.
      let [x, y] = [0, 0];
      for (const code of pressedKeys) {
        const [right, up] = KEY_DIRECTIONS[code] ?? [0, 0];
        x += right;
        y += up;
      }
      const jump = isJumpPressed;
      isJumpPressed = false;
      const length = Math.max(1, Math.hypot(x, y));
      // The camera looks along +Z, so +X is on the left. In the side view, +Z is on the right.
      return session.history.game.player.view === 'side'
        ? { x: y / length, z: x / length, jump }
        : { x: -x / length, z: y / length, jump };
    },
    update(gameRun: GameRun) {
      const { score: scoreSettings, hud, meters } = session.history.game;
      setText(scoreElement, String(gameRun.score));
      setText(
        goalElement,
        `${scoreSettings.label ?? 'POINTS'}${gameRun.goalScore > 0 ? ` / ${gameRun.goalScore}` : ''}`,
      );
      // Entries that don't apply become false and are filtered out. The seconds are rounded up, so
      // 0.2 still shows as 1, and infinite lives aren't shown.
      const facts = [
        hud.timer && gameRun.remainingSeconds !== null && `${Math.ceil(gameRun.remainingSeconds)} s`,
        scoreSettings.levels && `LEVEL ${gameRun.level}`,
        hud.wins !== false && gameRun.wins > 0 && `WINS ${gameRun.wins}`,
        Number.isFinite(gameRun.lives) && `LIVES ${gameRun.lives}`,
      ];
      setText(factsElement, facts.filter(Boolean).join('  ·  '));
      metersElement.replaceChildren(
        ...meters
          .filter(({ bar }) => bar)
          .map(({ id, name, max, color }) =>
            createElement(
              'div',
              { style: { '--share': String((gameRun.meters.get(id) ?? 0) / max), '--colour': color } },
              createElement('span', {}, name || id),
            ),
          ),
      );
    },
  };
}

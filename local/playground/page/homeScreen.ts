/*
 * Fills the home screen with cards that start a new game, or open a template or a saved game. The
 * cards call the session, which changes the screen. `load` runs whenever the home screen appears:
 * it fetches the saved games again and continues drawing the template pictures in the same world
 * that the editor uses.
 */
import { createGameFromTemplate, TEMPLATES } from '../model/templates.ts';
import type { GameStorage, SavedGame } from './gameStorage.ts';
import { getElement, createElement } from './elements.ts';
import type { GameEditorSession } from './gameEditorSession.ts';
import type { WorldView } from './worldView.ts';

/** The home screen: the streamer starts a new game, or opens a template or a saved game. */
export function createHomeScreen(
  session: GameEditorSession,
  storage: GameStorage,
  world: WorldView,
  showMessage: (message: string) => void,
) {
  const savedGameCards = createElement('div', { className: 'cards' });
  const showSavedGames = (games: readonly SavedGame[]) => {
    const cards = games.map(({ id, title }) =>
      createElement(
        'button',
        {
          className: 'card own',
          // Rejects if unsaved changes can't be saved or the game can't be loaded.
          onclick: () => void session.openSavedGame(id).catch((error: Error) => showMessage(error.message)),
        },
        createElement('strong', {}, title),
      ),
    );
    savedGameCards.replaceChildren(
      ...(cards.length > 0 ? cards : [createElement('p', {}, 'What you save is waiting for you here.')]),
    );
  };
  const newGameButton = createElement(
    'button',
    { className: 'card new', onclick: () => void session.openNewGame() },
    createElement('strong', {}, 'New game'),
    createElement('span', {}, 'An empty world'),
  );
  // Stays in the order of `TEMPLATES`, because `drawNextTemplate` uses one index for both lists.
  const templates = TEMPLATES.map(({ id, title, blurb, cardColors: [from, to] }) =>
    createElement(
      'button',
      {
        className: 'card',
        style: { '--from': from, '--to': to },
        onclick: () => void session.openTemplate(id),
      },
      createElement('strong', {}, title),
      createElement('span', {}, blurb),
    ),
  );
  getElement('home').append(
    createElement('h1', {}, 'Make a game of it'),
    createElement('div', { className: 'cards' }, newGameButton, ...templates),
    createElement('h2', {}, 'Your games'),
    savedGameCards,
  );
  // Kept between calls of `load`. If the streamer leaves after three pictures, drawing continues
  // with the fourth on return.
  let drawnTemplateCount = 0;
  /** Draws the picture of one template in each frame, so that the page stays responsive. */
  const drawNextTemplate = () => {
    const template = TEMPLATES[drawnTemplateCount];
    // Must be checked before each picture: after a game has opened, `setGame` would replace it in
    // the world with a template.
    if (!template || session.screen !== 'home') return;
    world.setGame(createGameFromTemplate(template), []);
    const { mimeType, data } = world.takeScreenshot(template.pictureCamera, 640);
    templates[drawnTemplateCount]?.style.setProperty('--picture', `url(data:${mimeType};base64,${data})`);
    drawnTemplateCount++;
    requestAnimationFrame(drawNextTemplate);
  };
  return {
    load() {
      // Waits for the next frame, because the update that calls `load` puts the session's game
      // into the world afterwards.
      requestAnimationFrame(drawNextTemplate);
      // If the list can't be loaded, the message takes the place of the cards, and the templates
      // still work.
      void storage
        .list()
        .then(showSavedGames, (error: Error) =>
          savedGameCards.replaceChildren(createElement('p', {}, error.message)),
        );
    },
  };
}

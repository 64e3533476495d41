import { gameFromTemplate, TEMPLATES } from '../model/templates.ts';
import type { Cloud, SavedGame } from './cloud.ts';
import { find, make } from './elements.ts';
import type { Workshop } from './workshop.ts';
import type { World } from './world3d.ts';

/** Where a game begins: blank, from a template, or one of the streamer's own. */
export function createHomeScreen(
  workshop: Workshop,
  cloud: Cloud,
  world: World,
  say: (words: string) => void,
) {
  const own = make('div', { className: 'cards' });
  const list = (games: readonly SavedGame[]) => {
    const cards = games.map(({ id, title }) =>
      make(
        'button',
        {
          className: 'card own',
          onclick: () => void workshop.openSaved(id).catch((error: Error) => say(error.message)),
        },
        make('strong', {}, title),
      ),
    );
    own.replaceChildren(
      ...(cards.length > 0 ? cards : [make('p', {}, 'What you save is waiting for you here.')]),
    );
  };
  const begin = make(
    'button',
    { className: 'card new', onclick: () => void workshop.openNew() },
    make('strong', {}, 'New game'),
    make('span', {}, 'An empty world'),
  );
  const templates = TEMPLATES.map(({ id, title, blurb, colours: [from, to] }) =>
    make(
      'button',
      {
        className: 'card',
        style: { '--from': from, '--to': to },
        onclick: () => void workshop.openTemplate(id),
      },
      make('strong', {}, title),
      make('span', {}, blurb),
    ),
  );
  find('home').append(
    make('h1', {}, 'Make a game of it'),
    make('div', { className: 'cards' }, begin, ...templates),
    make('h2', {}, 'Your games'),
    own,
  );
  let drawn = 0;
  /** One a frame, so that the page answers all the while. */
  const drawNext = () => {
    const template = TEMPLATES[drawn];
    if (!template || workshop.place !== 'home') return;
    world.show(gameFromTemplate(template), []);
    const { mimeType, data } = world.shoot(template.picture, 640);
    templates[drawn]?.style.setProperty('--picture', `url(data:${mimeType};base64,${data})`);
    drawn++;
    requestAnimationFrame(drawNext);
  };
  return {
    load() {
      requestAnimationFrame(drawNext);
      void cloud.list().then(list, (error: Error) => own.replaceChildren(make('p', {}, error.message)));
    },
  };
}

import {
  bulbs,
  bursts,
  clockFace,
  crownOf,
  find,
  gleam,
  goldStars,
  on,
  particles,
  popText,
  shake,
  showWaiting,
} from '../../kit/kit.ts';

// Every class of the kit's stylesheet on one page, for the eye: npm run film -- _kit
const [calm, urgent] = document.querySelectorAll<HTMLElement>('.wk-clock');
if (calm && urgent) {
  clockFace(calm)(75);
  clockFace(urgent)(9);
}
const viewers = ['mia', 'lou', 'kayla', 'comet', 'bramble'].map((who) => ({ who }));
showWaiting(find('.wk-waiting'), viewers);
bulbs(find('.wk-bulbs'), 12);
gleam(find('.wk-shine'), 4200);
const crown = crownOf();
crown.crown(find('.head'), { isStill: true });

const field = particles(find<HTMLCanvasElement>('.wk-particles'));
const stars = goldStars(field);
on('gift', () => {
  for (const [i, burst] of Object.values(bursts).entries()) field.burst(500 + i * 90, 400, burst);
  stars(420, 400);
  popText(find('.head'), ['+500 ', Object.assign(document.createElement('i'), { className: 'wk-gem' })]);
  shake(find('main'));
});

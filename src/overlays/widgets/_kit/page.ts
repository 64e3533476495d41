import {
  addBulbs,
  burstPresets,
  createClockDisplay,
  createCrown,
  find,
  repeatShine,
  createGoldStarBurst,
  on,
  particles,
  popText,
  shake,
  showWaitingViewers,
} from '../../kit/kit.ts';

// Every class of the kit's stylesheet on one page, for the eye: npm run film -- _kit
const [calm, urgent] = document.querySelectorAll<HTMLElement>('.wk-clock');
if (calm && urgent) {
  createClockDisplay(calm)(75);
  createClockDisplay(urgent)(9);
}
const viewers = ['mia', 'lou', 'kayla', 'comet', 'bramble'].map((who) => ({ who }));
showWaitingViewers(find('.wk-waiting'), viewers);
addBulbs(find('.wk-bulbs'), 12);
repeatShine(find('.wk-shine'), 4200);
const crown = createCrown();
crown.placeOn(find('.head'), { isStill: true });

const field = particles(find<HTMLCanvasElement>('.wk-particles'));
const stars = createGoldStarBurst(field);
on('gift', () => {
  for (const [i, burst] of Object.values(burstPresets).entries()) field.burst(500 + i * 90, 400, burst);
  stars(420, 400);
  popText(find('.head'), ['+500 ', Object.assign(document.createElement('i'), { className: 'wk-gem' })]);
  shake(find('main'));
});

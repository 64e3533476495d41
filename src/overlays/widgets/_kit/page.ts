import {
  addBlinkingLights,
  burstPresets,
  createCountdownDisplay,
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

// Shows every class of the kit's stylesheet on one page, so that a developer can see how they look: npm run
// film -- _kit
const [calmClock, urgentClock] = document.querySelectorAll<HTMLElement>('.wk-clock');
if (calmClock && urgentClock) {
  createCountdownDisplay(calmClock)(75);
  createCountdownDisplay(urgentClock)(9);
}
const viewers = ['mia', 'lou', 'kayla', 'comet', 'bramble'].map((who) => ({ who }));
showWaitingViewers(find('.wk-waiting'), viewers);
addBlinkingLights(find('.wk-bulbs'), 12);
repeatShine(find('.wk-shine'), 4200);
const crown = createCrown();
crown.placeOn(find('.head'), { skipsFall: true });

const particleField = particles(find<HTMLCanvasElement>('.wk-particles'));
const throwStars = createGoldStarBurst(particleField);
on('gift', () => {
  for (const [i, burst] of Object.values(burstPresets).entries())
    particleField.burst(500 + i * 90, 400, burst);
  throwStars(420, 400);
  popText(find('.head'), ['+500 ', Object.assign(document.createElement('i'), { className: 'wk-gem' })]);
  shake(find('main'));
});

/*
 * Draws the meter's face, bar and number from one value, which arrives from the launcher and is
 * limited to 0 to 100.
 */
import type {} from '../../../../src/shared/pageBridge.ts';

const plate = document.querySelector<HTMLElement>('.plate');
const face = document.querySelector('#face');
const mouth = document.querySelector('#mouth');
const value = document.querySelector('#value');

/** `anger`: in percent. */
const showAnger = (anger: number) => {
  if (value) value.textContent = `${Math.round(anger)} %`;
  plate?.style.setProperty('--share', String(anger / 100));
  plate?.classList.toggle('full', anger >= 100);
  // From hsl(24 80% 82%) at 0 to hsl(2 90% 58%) at 100.
  face?.setAttribute('fill', `hsl(${24 - anger * 0.22} ${80 + anger * 0.1}% ${82 - anger * 0.24}%)`);
  // The curve's middle point rises from y 74 to 44, past the ends at 64: the smile becomes a
  // frown.
  mouth?.setAttribute('d', `M30 64Q46 ${74 - anger * 0.3} 62 64`);
};

window.gameAPI?.onMeter((anger) => {
  if (typeof anger === 'number') showAnger(Math.min(100, Math.max(0, anger)));
});
showAnger(new URLSearchParams(location.search).has('frame') ? 70 : 0);

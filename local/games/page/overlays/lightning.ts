import type {} from '../../../../src/shared/pageBridge.ts';

const plate = document.querySelector<HTMLElement>('.plate');
const count = document.querySelector('#count');
/** Likes for one strike; 0 while a gift brings it. */
let needed = 100;
let likes = 0;

const show = () => {
  const isCounted = needed > 0;
  if (count) count.textContent = isCounted ? `${likes} / ${needed} likes` : 'Gift it!';
  plate?.style.setProperty('--share', String(isCounted ? likes / needed : 1));
};

const api = window.gameAPI;
api?.onLightningMode((mode) => {
  // It is told anew whenever some page asks for the scene.
  if (mode.likes === needed) return;
  needed = mode.likes;
  likes = 0;
  show();
});
api?.onTiktokLike((like) => {
  if (needed > 0) likes = (likes + like.count) % needed;
  show();
});
api?.onLightningStrike(() => {
  plate?.classList.remove('struck');
  // The flash begins anew for each strike.
  requestAnimationFrame(() => plate?.classList.add('struck'));
});
// On Studio's canvas the bar shows what it looks like.
if (new URLSearchParams(location.search).has('frame')) likes = 60;
show();

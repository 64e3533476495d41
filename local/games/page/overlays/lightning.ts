import type {} from '../../../../src/shared/pageBridge.ts';

const plate = document.querySelector<HTMLElement>('.plate');
const count = document.querySelector('#count');
/** How many likes cause one strike. 0 if a gift causes it. */
let likesPerStrike = 100;
let likes = 0;

const update = () => {
  const countsLikes = likesPerStrike > 0;
  if (count) count.textContent = countsLikes ? `${likes} / ${likesPerStrike} likes` : 'Gift it!';
  plate?.style.setProperty('--share', String(countsLikes ? likes / likesPerStrike : 1));
};

const api = window.gameAPI;
api?.onLightningMode((mode) => {
  // The launcher repeats this message whenever a page opens. Don't reset the count if nothing has changed.
  if (mode.likes === likesPerStrike) return;
  likesPerStrike = mode.likes;
  likes = 0;
  update();
});
api?.onTiktokLike((like) => {
  if (likesPerStrike > 0) likes = (likes + like.count) % likesPerStrike;
  update();
});
api?.onLightningStrike(() => {
  plate?.classList.remove('struck');
  // Add the class in the next frame. This restarts the animation, even if the last flash hasn't ended.
  requestAnimationFrame(() => plate?.classList.add('struck'));
});
// Studio's preview adds the parameter `frame`. Show a partly filled bar there.
if (new URLSearchParams(location.search).has('frame')) likes = 60;
update();

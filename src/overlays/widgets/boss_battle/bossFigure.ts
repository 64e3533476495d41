import {
  animate,
  createRateLimit,
  find,
  loadImage,
  prefersReducedMotion,
  replay,
  shot,
} from '../../kit/kit.ts';
import { type Boss, getBossHeight } from './bosses.ts';

/** Creates the figure of the boss, with its pictures and movements. */
export const createBossFigure = () => {
  const figure = find('.rig');
  const bossElement = find('.boss');
  const shadow = find('.shadow');
  const canFlash = createRateLimit(260);
  const canFlinch = createRateLimit(190);
  let flinchAnimation: Animation | undefined;

  const playFlinch = (isBig: boolean): void => {
    const side = Math.random() < 0.5 ? -1 : 1;
    const createKeyframe = (
      x: number,
      degrees: number,
      scaleX: number,
      scaleY: number,
      offset?: number,
    ): Keyframe => ({
      transform: `translateX(${x * side}%) rotate(${degrees * side}deg) scale(${scaleX}, ${scaleY})`,
      ...(offset !== undefined && { offset }),
    });
    const restKeyframe = createKeyframe(0, 0, 1, 1);
    flinchAnimation?.cancel();
    flinchAnimation = animate(
      bossElement,
      isBig
        ? [
            restKeyframe,
            createKeyframe(5, 5, 0.86, 1.14, 0.14),
            createKeyframe(-2, -2, 1.14, 0.88, 0.34),
            createKeyframe(0.6, 0.6, 0.97, 1.03, 0.62),
            restKeyframe,
          ]
        : [
            restKeyframe,
            createKeyframe(2.4, 2.4, 0.95, 1.05, 0.2),
            createKeyframe(-0.8, -0.8, 1.03, 0.98, 0.5),
            restKeyframe,
          ],
      { duration: isBig ? 520 : 340, easing: 'ease-out' },
    );
  };

  const setPicture = (selector: string, url: string, fallbackColor: string): void => {
    const element = find(selector, bossElement);
    element.style.backgroundImage = '';
    element.classList.remove('plain');
    element.dataset['picture'] = url;
    void loadImage(url).then((image) => {
      // While the picture was loading, another boss may have replaced this one.
      if (element.dataset['picture'] !== url) return;
      if (image) element.style.backgroundImage = `url("${url}")`;
      element.style.setProperty('--skin', fallbackColor);
      element.classList.toggle('plain', !image);
    });
  };

  return {
    setBoss(boss: Boss): void {
      figure.style.setProperty('--tall', `${getBossHeight(boss)}px`);
      setPicture('.fit', `art/boss/${boss.picture}.png`, boss.debris.colors[0]);
      setPicture('.dazed', `art/boss/${boss.picture}_hurt.png`, boss.debris.colors[0]);
    },
    /** Switches between the normal and the dazed picture, without a transition. */
    setDazed: (isDazed: boolean): void => void figure.classList.toggle('low', isDazed),
    flash(isBig: boolean): void {
      if (canFlash(isBig ? 0 : undefined)) shot(bossElement, 'flash', 240);
    },
    flinch(isBig: boolean): void {
      if (canFlinch(isBig ? 0 : undefined)) playFlinch(isBig);
    },
    /** Lets the boss fly up and then out of the frame. */
    flyOff(ms: number): void {
      figure.style.setProperty('--fly', `${ms}ms`);
      for (const element of [figure, shadow]) {
        element.classList.remove('in');
        replay(element, 'out');
      }
    },
    /** Lets the boss drop in. Returns after how many ms it lands. */
    dropIn(): number {
      for (const element of [figure, shadow]) {
        element.classList.remove('out');
        replay(element, 'in');
      }
      return prefersReducedMotion() ? 0 : 425;
    },
    /** Removes the entrance animation, so that the boss and its shadow can start their idle animations. */
    endEntrance(): void {
      figure.classList.remove('in');
      shadow.classList.remove('in');
    },
  };
};

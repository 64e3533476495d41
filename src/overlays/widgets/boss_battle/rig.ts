/*
 * Dresses the boss figure in the page with pictures and animates his body and shadow. Entrance and
 * exit are the classes `in` and `out`, which replace each other on both rig and shadow, while the
 * flinch is built here from keyframes. A caller sets the boss, lets him arrive, and calls settle
 * when the entrance is over.
 */
import { animate, createRateLimit, find, loadImage, prefersReducedMotion, replay, shot } from '../../kit/kit.ts';
import { type Boss, heightOf } from './bosses.ts';

/** The boss on his feet: who it is, and how he moves. */
export const bossRig = () => {
  const rig = find('.rig');
  const boss = find('.boss');
  const shadow = find('.shadow');
  const mayFlash = createRateLimit(260);
  const mayFlinch = createRateLimit(190);
  let flinching: Animation | undefined;

  const flinch = (isBig: boolean): void => {
    // Drawn anew for each flinch, this mirrors the whole movement: with -1, a shift of 5% and a
    // turn of 5 degrees become -5% and -5 degrees.
    const side = Math.random() < 0.5 ? -1 : 1;
    const move = (x: number, degrees: number, wide: number, high: number, offset?: number): Keyframe => ({
      transform: `translateX(${x * side}%) rotate(${degrees * side}deg) scale(${wide}, ${high})`,
      ...(offset !== undefined && { offset }),
    });
    const still = move(0, 0, 1, 1);
    // Stops a flinch that is still running, so that two don't compete for the boss's transform.
    flinching?.cancel();
    flinching = animate(
      boss,
      isBig
        ? [
            still,
            move(5, 5, 0.86, 1.14, 0.14),
            move(-2, -2, 1.14, 0.88, 0.34),
            move(0.6, 0.6, 0.97, 1.03, 0.62),
            still,
          ]
        : [still, move(2.4, 2.4, 0.95, 1.05, 0.2), move(-0.8, -0.8, 1.03, 0.98, 0.5), still],
      { duration: isBig ? 520 : 340, easing: 'ease-out' },
    );
  };

  const put = (selector: string, file: string, skin: string): void => {
    const element = find(selector, boss);
    element.style.backgroundImage = '';
    element.classList.remove('plain');
    // Records which picture is wanted now. A slower load of an earlier picture finds another name
    // here and gives up.
    element.dataset['picture'] = file;
    void loadImage(file).then((image) => {
      // The next boss may stand there by now.
      if (element.dataset['picture'] !== file) return;
      if (image) element.style.backgroundImage = `url("${file}")`;
      element.style.setProperty('--skin', skin);
      element.classList.toggle('plain', !image);
    });
  };

  return {
    set(next: Boss): void {
      rig.style.setProperty('--tall', `${heightOf(next)}px`);
      // Both pictures are requested together, so that daze just has to switch a class.
      put('.fit', `art/boss/${next.picture}.png`, next.bits.colors[0]);
      put('.dazed', `art/boss/${next.picture}_hurt.png`, next.bits.colors[0]);
    },
    /** Shows on the spot, never as a crossfade */
    daze: (isDazed: boolean): void => void rig.classList.toggle('low', isDazed),
    flash(isBig: boolean): void {
      // Small hits are held to the limit of 260 ms. A big one hands the limiter 0 instead, so that
      // it isn't swallowed after a small one.
      if (mayFlash(isBig ? 0 : undefined)) shot(boss, 'flash', 240);
    },
    flinch(isBig: boolean): void {
      if (mayFlinch(isBig ? 0 : undefined)) flinch(isBig);
    },
    fall(ms: number): void {
      rig.style.setProperty('--fly', `${ms}ms`);
      for (const element of [rig, shadow]) {
        element.classList.remove('in');
        replay(element, 'out');
      }
    },
    /** Drops in, and answers after how many ms he lands */
    arrive(): number {
      for (const element of [rig, shadow]) {
        element.classList.remove('out');
        replay(element, 'in');
      }
      // With reduced motion there is no drop to wait for, so the landing counts as immediate.
      return prefersReducedMotion() ? 0 : 425;
    },
    /** On his feet: from here the shadow breathes with him */
    settle(): void {
      rig.classList.remove('in');
      shadow.classList.remove('in');
    },
  };
};

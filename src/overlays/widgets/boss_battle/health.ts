/*
 * Keeps two bars, a running number and the boss's texts in step with the health values it is
 * given. It stores no health itself: each call brings the values it needs, and only the timers and
 * CSS classes carry over between calls. One timer group belongs to the delayed second bar, the
 * other to the refill, whose steps run over about a second.
 */
import {
  createRateLimit,
  counter,
  find,
  fmtN,
  repeatShine,
  onLayout,
  prefersReducedMotion,
  replay,
  shake,
  createShowTimers,
  shrinkToFit,
} from '../../kit/kit.ts';

/** His name, his level and what is left of his health. */
export const healthHud = () => {
  const hud = find('.hud');
  const fill = find('.fill');
  const ghost = find('.ghost');
  const name = find('.name');
  const badge = find('.badge');
  const number = find('b', badge);
  const climb = counter(find('.hp b'), { duration: 420, format: fmtN });
  const draining = createShowTimers();
  const filling = createShowTimers();
  const mayShake = createRateLimit(300);

  // `left` is the missing percentage: at 300 of 400 health, the bar moves 25 % to the left.
  // Clamping keeps it between full and just out of sight.
  const move = (bar: HTMLElement, share: number): void => {
    const left = 100 * (1 - Math.min(1, Math.max(0, share)));
    bar.style.transform = `translateX(-${left.toFixed(2)}%)`;
  };
  const fit = (): void => {
    shrinkToFit(name, { start: 36, floor: 14, steps: 24 });
  };
  onLayout(fit);
  repeatShine(fill, 4200);

  return {
    boss(title: string, level: number, max: number): void {
      name.textContent = title;
      // The size depends on the text, so a new name must be fitted again, not only a new layout.
      fit();
      number.textContent = String(level);
      shrinkToFit(number, { start: 38, floor: 18, overflows: (text) => text.scrollWidth > 66 });
      find('.hp span').textContent = fmtN(max);
    },
    /** As it stands, without news */
    set(hp: number, max: number): void {
      // Steps still pending from a hit or a refill would otherwise change the bars after this
      // call.
      draining.clear();
      filling.clear();
      hud.classList.remove('empty', 'refill');
      climb(hp, true);
      for (const bar of [fill, ghost]) move(bar, hp / max);
    },
    /** What a hit took stays pale for a moment: a rush keeps the whole piece, then it goes at once. */
    take(hp: number, max: number, waitMs = 480): void {
      climb(hp);
      move(fill, hp / max);
      // Only the latest hit may move `ghost`; an older step would show outdated health.
      draining.clear();
      draining.schedule(waitMs, () => move(ghost, hp / max));
    },
    low: (isLow: boolean): void => void hud.classList.toggle('low', isLow),
    refill(max: number): void {
      draining.clear();
      filling.clear();
      hud.classList.remove('refill');
      hud.classList.add('empty');
      climb(0, true);
      for (const bar of [fill, ghost]) move(bar, 0);
      filling.schedule(prefersReducedMotion() ? 0 : 260, () => {
        // Forces a layout while the bars are empty. Without it, the browser could merge both
        // states and skip the animation.
        hud.getBoundingClientRect();
        hud.classList.replace('empty', 'refill');
        climb(max);
        for (const bar of [fill, ghost]) move(bar, 1);
        filling.schedule(800, () => hud.classList.remove('refill'));
      });
    },
    out: (): void => hud.classList.add('out'),
    enter(): void {
      hud.classList.remove('out');
      replay(name, 'wk-flipin');
      replay(badge, 'in');
    },
    shake(strength = 1): void {
      // A strength above 1 asks the limiter with 0 instead of its default. The strength also
      // scales the movement: 2 gives 1.4.
      if (mayShake(strength > 1 ? 0 : undefined)) shake(hud, 0.7 * strength);
    },
  };
};

/*
 * Shows health as a main bar, a trail bar behind the news, and a counted number. A hit moves the
 * main bar at once and the trail bar later, while a refill empties both and then fills them again.
 * Delayed steps sit in two timer groups, so that a later call can cancel what is still pending.
 * Name, level and full health are set apart from the bars, so a new boss needs both kinds of call.
 */
import {
  createRateLimit,
  counter,
  find,
  fmtN,
  repeatShine,
  runNowAndOnResize,
  prefersReducedMotion,
  replay,
  shake,
  createTimerGroup,
  shrinkToFit,
} from '../../kit/kit.ts';

/** Creates the display of the boss's name, level and health. */
export const createBossHud = () => {
  const hud = find('.hud');
  const fill = find('.fill');
  const damageTrail = find('.ghost');
  const name = find('.name');
  const badge = find('.badge');
  const number = find('b', badge);
  const showHp = counter(find('.hp b'), { duration: 420, format: fmtN });
  const trailTimers = createTimerGroup();
  const refillTimers = createTimerGroup();
  const canShake = createRateLimit(300);

  const setBarShare = (bar: HTMLElement, share: number): void => {
    // The bar is pushed left by the missing part: 250 of 1000 health gives `translateX(-75.00%)`.
    // Shares outside 0 to 1 are clamped.
    const missingPercent = 100 * (1 - Math.min(1, Math.max(0, share)));
    bar.style.transform = `translateX(-${missingPercent.toFixed(2)}%)`;
  };
  const fitName = (): void => {
    shrinkToFit(name, { start: 36, floor: 14, steps: 24 });
  };
  runNowAndOnResize(fitName);
  repeatShine(fill, 4200);

  return {
    showBoss(bossName: string, level: number, maxHp: number): void {
      name.textContent = bossName;
      fitName();
      number.textContent = String(level);
      shrinkToFit(number, { start: 38, floor: 18, overflows: (text) => text.scrollWidth > 66 });
      find('.hp span').textContent = fmtN(maxHp);
    },
    /** Shows the health without animations. */
    showHealth(hp: number, maxHp: number): void {
      // Without this, a pending trail step or refill would later overwrite the state set here.
      trailTimers.clear();
      refillTimers.clear();
      hud.classList.remove('empty', 'refill');
      showHp(hp, true);
      for (const bar of [fill, damageTrail]) setBarShare(bar, hp / maxHp);
    },
    /**
     * Shows a hit. The lost part of the bar stays visible for a moment, in a paler color. In a rush of hits,
     * it stays until the last one.
     */
    showDamage(hp: number, maxHp: number, waitMs = 480): void {
      showHp(hp);
      setBarShare(fill, hp / maxHp);
      // Each hit restarts the wait. With hits at 0, 300 and 600 ms, the trail moves once, at 1080
      // ms.
      trailTimers.clear();
      trailTimers.schedule(waitMs, () => setBarShare(damageTrail, hp / maxHp));
    },
    setLow: (isLow: boolean): void => void hud.classList.toggle('low', isLow),
    refill(maxHp: number): void {
      trailTimers.clear();
      refillTimers.clear();
      hud.classList.remove('refill');
      hud.classList.add('empty');
      showHp(0, true);
      for (const bar of [fill, damageTrail]) setBarShare(bar, 0);
      refillTimers.schedule(prefersReducedMotion() ? 0 : 260, () => {
        // Reading the layout makes the browser apply the empty bars first, so that the change to
        // full can animate from there.
        hud.getBoundingClientRect();
        hud.classList.replace('empty', 'refill');
        showHp(maxHp);
        for (const bar of [fill, damageTrail]) setBarShare(bar, 1);
        // It is in the same group, so clearing that group cancels this step too.
        refillTimers.schedule(800, () => hud.classList.remove('refill'));
      });
    },
    startExit: (): void => hud.classList.add('out'),
    enter(): void {
      hud.classList.remove('out');
      replay(name, 'wk-flipin');
      replay(badge, 'in');
    },
    shake(strength = 1): void {
      if (canShake(strength > 1 ? 0 : undefined)) shake(hud, 0.7 * strength);
    },
  };
};

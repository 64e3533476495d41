/**
 * For windows that nobody looks at, on a machine whose processor draws them: `gap` ms or more from one frame to the
 * next, and no blur behind dialogs, which takes a third of a second from each.
 *
 * Sent to pages as source: it may use nothing from outside itself.
 */
export const drawLittle = (gap: number): void => {
  const ask = window.requestAnimationFrame.bind(window);
  const drop = window.cancelAnimationFrame.bind(window);
  const wait = window.setTimeout.bind(window);
  const now = performance.now.bind(performance);
  const waiting = new Map<number, () => void>();
  let asked = 0;
  let last = -gap;
  window.requestAnimationFrame = (step) => {
    const id = ++asked;
    const draw = () => {
      const frame = ask((time) => {
        waiting.delete(id);
        last = now();
        step(time);
      });
      waiting.set(id, () => drop(frame));
    };
    const early = last + gap - now();
    if (early > 0) {
      const timer = wait(draw, early);
      waiting.set(id, () => clearTimeout(timer));
    } else draw();
    return id;
  };
  window.cancelAnimationFrame = (id) => {
    waiting.get(id)?.();
    waiting.delete(id);
  };
  const look = new CSSStyleSheet();
  look.replaceSync('* { backdrop-filter: none !important }');
  document.adoptedStyleSheets = [look];
};

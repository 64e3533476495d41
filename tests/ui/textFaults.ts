import type { Page } from 'playwright-core';

/** Texts that are cut, leave their control or lie on each other, and controls that do. Scrolling up and down is no fault. */
export const textFaults = (page: Page, within = 'body'): Promise<string[]> => page.evaluate(find, within);

/** Runs in the page, so it may use nothing from outside. */
function find(within: string): string[] {
  const root = [...document.querySelectorAll(within)].at(-1)!;
  const CONTROL = 'button, a, input, textarea, [role=tab], [role=option], [role=switch], [role=combobox]';
  /** Texts and borders end between pixels. */
  const SLACK = 1.5;
  interface Box {
    left: number;
    top: number;
    right: number;
    bottom: number;
  }
  const faults = new Set<string>();

  const isShown = (element: Element) =>
    element.checkVisibility({ opacityProperty: true, visibilityProperty: true });
  /** What scrolls or opens over the rest lies on it without harm. */
  const layerOf = (element: Element) => {
    let around: Element | null = element;
    while (around && !around.matches('[role=listbox], [aria-modal=true]')) {
      if (/auto|scroll/.test(getComputedStyle(around).overflowY)) break;
      around = around.parentElement;
    }
    return around;
  };
  const overlap = (a: Box, b: Box) =>
    Math.min(a.right, b.right) - Math.max(a.left, b.left) > SLACK &&
    Math.min(a.bottom, b.bottom) - Math.max(a.top, b.top) > SLACK;

  /** What hides a part of the box, if anything does. */
  const cutterOf = (owner: Element, box: Box) => {
    let scrollsDown = false;
    for (
      let around: Element | null = owner;
      around && around !== document.body;
      around = around.parentElement
    ) {
      const { overflowX, overflowY, position, scrollSnapType, flexWrap } = getComputedStyle(around);
      // A row of cards scrolls sideways.
      if (scrollSnapType.startsWith('x')) return null;
      const clip = around.getBoundingClientRect();
      // Of a single line, what has no room wraps away whole.
      if (flexWrap === 'wrap-reverse' && box.top > clip.bottom) return null;
      const isWide = box.left < clip.left - SLACK || box.right > clip.right + SLACK;
      const isTall = box.top < clip.top - SLACK || box.bottom > clip.bottom + SLACK;
      if (overflowX !== 'visible' && isWide) return around;
      if (overflowY === 'auto' || overflowY === 'scroll') scrollsDown = true;
      else if (overflowY !== 'visible' && isTall && !scrollsDown) return around;
      if (position === 'fixed') break;
    }
    return box.left < -SLACK || box.right > innerWidth + SLACK ? document.body : null;
  };

  const texts: { text: string; layer: Element | null; boxes: Box[] }[] = [];
  const nodes = document.createTreeWalker(root, NodeFilter.SHOW_TEXT);
  while (nodes.nextNode()) {
    const text = nodes.currentNode.textContent?.trim();
    const owner = nodes.currentNode.parentElement;
    if (!text || !owner || !isShown(owner)) continue;
    const range = document.createRange();
    range.selectNodeContents(nodes.currentNode);
    // Letters don't reach the edges of their line's box.
    // A text that is kept short on purpose is told whole to the pointer.
    const isShort = owner.title !== '' && getComputedStyle(owner).webkitLineClamp !== 'none';
    const end = isShort ? owner.getBoundingClientRect().bottom : Infinity;
    const boxes = [...range.getClientRects()]
      .map(({ left, right, top, bottom, height }) => ({
        left,
        right,
        top: top + height * 0.2,
        bottom: bottom - height * 0.2,
      }))
      .filter(({ bottom }) => bottom <= end);
    texts.push({ text, layer: layerOf(owner), boxes });
    if (boxes.some((box) => cutterOf(owner, box))) faults.add(`cut: ${text}`);
    const control = owner.closest(CONTROL)?.getBoundingClientRect();
    if (
      control &&
      boxes.some(
        (box) =>
          box.left < control.left ||
          box.right > control.right + SLACK ||
          box.top < control.top ||
          box.bottom > control.bottom,
      )
    ) {
      faults.add(`leaves its control: ${text}`);
    }
  }
  texts.forEach((one, index) => {
    for (const other of texts.slice(index + 1)) {
      if (one.layer !== other.layer) continue;
      if (one.boxes.some((box) => other.boxes.some((next) => overlap(box, next)))) {
        faults.add(`lies on "${other.text}": ${one.text}`);
      }
    }
  });

  const controls = [...root.querySelectorAll(CONTROL)].filter(isShown).map((element) => ({
    element,
    name: element.ariaLabel ?? element.textContent?.trim() ?? element.tagName,
    layer: layerOf(element),
    box: element.getBoundingClientRect(),
  }));
  controls.forEach((one, index) => {
    if (cutterOf(one.element.parentElement ?? one.element, one.box)) faults.add(`cut control: ${one.name}`);
    for (const other of controls.slice(index + 1)) {
      if (one.layer !== other.layer || one.element.contains(other.element)) continue;
      if (overlap(one.box, other.box)) faults.add(`control on "${other.name}": ${one.name}`);
    }
  });
  return [...faults];
}

import type { Page } from 'playwright-core';

/**
 * Finds texts and controls that are cut off or overlap, and texts that extend beyond their control. Content
 * that can be scrolled vertically isn't a fault.
 */
export const findTextLayoutFaults = (page: Page, selector = 'body'): Promise<string[]> =>
  page.evaluate(findFaultsInPage, selector);

/** Runs in the page, so it can't use anything from outside this function. */
function findFaultsInPage(rootSelector: string): string[] {
  const root = [...document.querySelectorAll(rootSelector)].at(-1)!;
  const CONTROL = 'button, a, input, textarea, [role=tab], [role=option], [role=switch], [role=combobox]';
  /** Positions can be fractions of a pixel. */
  const TOLERANCE_PX = 1.5;
  interface Box {
    left: number;
    top: number;
    right: number;
    bottom: number;
  }
  const faults = new Set<string>();

  const isShown = (element: Element) =>
    element.checkVisibility({ opacityProperty: true, visibilityProperty: true });
  /**
   * Returns the scrolling area, list or dialog that contains the element. Elements in different layers may
   * overlap.
   */
  const findLayer = (element: Element) => {
    let ancestor: Element | null = element;
    while (ancestor && !ancestor.matches('[role=listbox], [aria-modal=true]')) {
      if (/auto|scroll/.test(getComputedStyle(ancestor).overflowY)) break;
      ancestor = ancestor.parentElement;
    }
    return ancestor;
  };
  const doOverlap = (a: Box, b: Box) =>
    Math.min(a.right, b.right) - Math.max(a.left, b.left) > TOLERANCE_PX &&
    Math.min(a.bottom, b.bottom) - Math.max(a.top, b.top) > TOLERANCE_PX;

  /** Returns the element that cuts off a part of the box, or null. */
  const findClippingElement = (textElement: Element, box: Box) => {
    let hasScrolling = false;
    for (
      let ancestor: Element | null = textElement;
      ancestor && ancestor !== document.body;
      ancestor = ancestor.parentElement
    ) {
      const { overflowX, overflowY, position, scrollSnapType, flexWrap } = getComputedStyle(ancestor);
      // Ignore rows of cards, which can be scrolled sideways.
      if (scrollSnapType.startsWith('x')) return null;
      const clip = ancestor.getBoundingClientRect();
      // Ignore lines with `wrap-reverse`: they hide whole items that don't fit, which is intended.
      if (flexWrap === 'wrap-reverse' && box.top > clip.bottom) return null;
      const isCutSideways = box.left < clip.left - TOLERANCE_PX || box.right > clip.right + TOLERANCE_PX;
      const isCutVertically = box.top < clip.top - TOLERANCE_PX || box.bottom > clip.bottom + TOLERANCE_PX;
      if (overflowX !== 'visible' && isCutSideways) return ancestor;
      if (overflowY === 'auto' || overflowY === 'scroll') hasScrolling = true;
      else if (overflowY !== 'visible' && isCutVertically && !hasScrolling) return ancestor;
      if (position === 'fixed') break;
    }
    return box.left < -TOLERANCE_PX || box.right > innerWidth + TOLERANCE_PX ? document.body : null;
  };

  const texts: { text: string; layer: Element | null; boxes: Box[] }[] = [];
  const nodes = document.createTreeWalker(root, NodeFilter.SHOW_TEXT);
  while (nodes.nextNode()) {
    const text = nodes.currentNode.textContent?.trim();
    const textElement = nodes.currentNode.parentElement;
    if (!text || !textElement || !isShown(textElement)) continue;
    const range = document.createRange();
    range.selectNodeContents(nodes.currentNode);
    // A text that is shortened on purpose has a tooltip with the whole text. Ignore its hidden lines.
    const isShortened = textElement.title !== '' && getComputedStyle(textElement).webkitLineClamp !== 'none';
    const visibleBottom = isShortened ? textElement.getBoundingClientRect().bottom : Infinity;
    // Letters are smaller than their line, so ignore a fifth of the height at the top and at the bottom.
    const boxes = [...range.getClientRects()]
      .map(({ left, right, top, bottom, height }) => ({
        left,
        right,
        top: top + height * 0.2,
        bottom: bottom - height * 0.2,
      }))
      .filter(({ bottom }) => bottom <= visibleBottom);
    texts.push({ text, layer: findLayer(textElement), boxes });
    if (boxes.some((box) => findClippingElement(textElement, box))) faults.add(`cut: ${text}`);
    const control = textElement.closest(CONTROL)?.getBoundingClientRect();
    if (
      control &&
      boxes.some(
        (box) =>
          box.left < control.left ||
          box.right > control.right + TOLERANCE_PX ||
          box.top < control.top ||
          box.bottom > control.bottom,
      )
    ) {
      faults.add(`leaves its control: ${text}`);
    }
  }
  texts.forEach((first, index) => {
    for (const second of texts.slice(index + 1)) {
      if (first.layer !== second.layer) continue;
      if (first.boxes.some((box) => second.boxes.some((otherBox) => doOverlap(box, otherBox)))) {
        faults.add(`lies on "${second.text}": ${first.text}`);
      }
    }
  });

  const controls = [...root.querySelectorAll(CONTROL)].filter(isShown).map((element) => ({
    element,
    name: element.ariaLabel ?? element.textContent?.trim() ?? element.tagName,
    layer: findLayer(element),
    box: element.getBoundingClientRect(),
  }));
  controls.forEach((first, index) => {
    if (findClippingElement(first.element.parentElement ?? first.element, first.box))
      faults.add(`cut control: ${first.name}`);
    for (const second of controls.slice(index + 1)) {
      if (first.layer !== second.layer || first.element.contains(second.element)) continue;
      if (doOverlap(first.box, second.box)) faults.add(`control on "${second.name}": ${first.name}`);
    }
  });
  return [...faults];
}

import type { Page } from 'playwright-core';

export interface TextContrast {
  text: string;
  /** WCAG contrast ratio, 1 to 21. */
  ratio: number;
}

/**
 * Measures every text and placeholder in view, disabled ones excepted, against the pixels behind it: a picture of the
 * page without its texts tells what lies there, whichever element drew it.
 */
export async function textContrasts(page: Page): Promise<TextContrast[]> {
  const hiding = await page.addStyleTag({
    content: `*, ::before, ::after, ::placeholder { transition: none !important }
      .texts-hidden *, .texts-hidden ::placeholder { color: transparent !important }`,
  });
  const setHidden = (isHidden: boolean) =>
    page.evaluate((hidden) => document.documentElement.classList.toggle('texts-hidden', hidden), isHidden);
  await setHidden(true);
  const picture = (await page.screenshot()).toString('base64');
  await setHidden(false);
  const measured = await page.evaluate(measure, picture);
  await hiding.evaluate((style) => (style as Element).remove());
  return measured;
}

/** Runs in the page, so it may use nothing from outside. */
async function measure(picture: string): Promise<TextContrast[]> {
  const image = new Image();
  image.src = `data:image/png;base64,${picture}`;
  await image.decode();
  const context = (width: number, height: number) => {
    const canvas = Object.assign(document.createElement('canvas'), { width, height });
    const drawing = canvas.getContext('2d', { willReadFrequently: true });
    if (!drawing) throw new Error('No canvas to measure on');
    return drawing;
  };
  const ground = context(image.width, image.height);
  ground.drawImage(image, 0, 0);
  const dot = context(1, 1);

  const luminance = (pixel: ArrayLike<number>) =>
    [0.2126, 0.7152, 0.0722].reduce((sum, weight, channel) => {
      const value = (pixel[channel] ?? 0) / 255;
      return sum + weight * (value <= 0.04045 ? value / 12.92 : ((value + 0.055) / 1.055) ** 2.4);
    }, 0);

  const ratioAt = (x: number, y: number, colour: string, opacity: number) => {
    const behind = ground.getImageData(x, y, 1, 1);
    dot.globalAlpha = 1;
    dot.putImageData(behind, 0, 0);
    dot.globalAlpha = opacity;
    dot.fillStyle = colour;
    dot.fillRect(0, 0, 1, 1);
    const [low = 0, high = 0] = [
      luminance(behind.data),
      luminance(dot.getImageData(0, 0, 1, 1).data),
    ].toSorted((a, b) => a - b);
    return (high + 0.05) / (low + 0.05);
  };

  /** A card in the corner may lie over the page for some seconds. */
  const isCovered = (owner: Element, x: number, y: number): boolean => {
    const card = document.elementFromPoint(x, y)?.closest('[role=status], [role=region]');
    return card ? !card.contains(owner) : false;
  };

  const found: TextContrast[] = [];
  const add = (text: string, owner: Element, box: DOMRect, colour: string) => {
    if (owner.closest(':disabled, [aria-disabled="true"]')) return;
    let opacity = 1;
    // What overflows an ancestor is not in view.
    let [left, top, right, bottom] = [box.left, box.top, box.right, box.bottom];
    for (let element: Element | null = owner; element; element = element.parentElement) {
      const style = getComputedStyle(element);
      opacity *= Number(style.opacity);
      if (style.overflow === 'visible') continue;
      const clip = element.getBoundingClientRect();
      [left, top] = [Math.max(left, clip.left), Math.max(top, clip.top)];
      [right, bottom] = [Math.min(right, clip.right), Math.min(bottom, clip.bottom)];
    }
    right = Math.min(right, image.width);
    bottom = Math.min(bottom, image.height);
    if (right - left < 2 || bottom - top < 2 || opacity === 0) return;
    const y = (top + bottom) / 2;
    const ratios = [0.1, 0.5, 0.9]
      .map((part) => left + (right - left) * part)
      .filter((x) => !isCovered(owner, x, y))
      .map((x) => ratioAt(x, y, colour, opacity));
    if (ratios.length > 0) found.push({ text, ratio: Math.min(...ratios) });
  };

  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  while (texts.nextNode()) {
    const text = texts.currentNode.textContent?.trim();
    const owner = texts.currentNode.parentElement;
    if (!text || !owner) continue;
    const range = document.createRange();
    range.selectNodeContents(texts.currentNode);
    add(text, owner, range.getBoundingClientRect(), getComputedStyle(owner).color);
  }
  for (const field of document.querySelectorAll('input, textarea')) {
    const placeholder = field.getAttribute('placeholder');
    if (!placeholder) continue;
    add(placeholder, field, field.getBoundingClientRect(), getComputedStyle(field, '::placeholder').color);
  }
  return found;
}

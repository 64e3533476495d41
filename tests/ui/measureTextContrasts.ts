/*
 * Finds out how well texts stand out by comparing their colours with a screenshot taken while they
 * are transparent. The test process adds a style, hides the texts, takes the picture, shows the
 * texts again and hands the picture to a function that runs in the page. There, each text's box is
 * clipped, sampled at up to three points and reduced to its lowest ratio. Positions in the window
 * are used directly as pixels of the picture, so the page must not scroll in between and needs a
 * device scale factor of 1.
 */
import type { Page } from 'playwright-core';

export interface TextContrast {
  text: string;
  /** The WCAG contrast ratio, from 1 to 21. */
  ratio: number;
}

/**
 * Measures the contrast of every visible text and placeholder, except disabled ones. It takes a screenshot
 * with hidden texts, and compares each text's colour with the pixels behind it.
 */
export async function measureTextContrasts(page: Page): Promise<TextContrast[]> {
  // Without transitions, the texts vanish at once instead of being caught half faded in the
  // screenshot.
  const styleTag = await page.addStyleTag({
    // In journeys, pages are transparent to save time. Make this page visible for the screenshot.
    content: `:root:root { opacity: 1 !important }
      *, ::before, ::after, ::placeholder { transition: none !important }
      .texts-hidden *, .texts-hidden ::placeholder {
        color: transparent !important;
        /* Some texts have an important colour of their own. */
        -webkit-text-fill-color: transparent !important;
      }`,
  });
  const setHidden = (isHidden: boolean) =>
    page.evaluate((hidden) => document.documentElement.classList.toggle('texts-hidden', hidden), isHidden);
  await setHidden(true);
  // Creating a JPEG takes half as long as a PNG.
  const screenshotBase64 = (await page.screenshot({ type: 'jpeg', quality: 90 })).toString('base64');
  // The measurement reads the text colours from the computed style, so they have to be back before
  // it starts.
  await setHidden(false);
  const contrasts = await page.evaluate(measureContrastsInPage, screenshotBase64);
  await styleTag.evaluate((style) => (style as Element).remove());
  // An empty result would look like a page without dim texts, so it counts as a failure.
  if (contrasts.length === 0) throw new Error('The page shows no text whose contrast could be measured');
  return contrasts;
}

/** Runs in the page, so it can't use anything from outside this function. */
async function measureContrastsInPage(screenshotBase64: string): Promise<TextContrast[]> {
  const image = new Image();
  image.src = `data:image/jpeg;base64,${screenshotBase64}`;
  await image.decode();
  const createContext = (width: number, height: number) => {
    const canvas = Object.assign(document.createElement('canvas'), { width, height });
    const drawing = canvas.getContext('2d', { willReadFrequently: true });
    if (!drawing) throw new Error('No canvas to measure on');
    return drawing;
  };
  const backgroundContext = createContext(image.width, image.height);
  backgroundContext.drawImage(image, 0, 0);
  const pixelContext = createContext(1, 1);

  // Returns the relative luminance of an sRGB pixel: 0 for black and 1 for white, which together
  // give the highest ratio, 1.05 / 0.05 = 21. The alpha value is ignored.
  const getLuminance = (pixel: ArrayLike<number>) =>
    [0.2126, 0.7152, 0.0722].reduce((sum, weight, channel) => {
      const value = (pixel[channel] ?? 0) / 255;
      return sum + weight * (value <= 0.04045 ? value / 12.92 : ((value + 0.055) / 1.055) ** 2.4);
    }, 0);

  // Paints the text colour over the background pixel, so a translucent text counts with the colour
  // it appears in. White with an opacity of 0.5 on black becomes a grey of about 128, and the
  // ratio is about 5.3 instead of 21.
  const measureContrastRatio = (x: number, y: number, colour: string, opacity: number) => {
    const background = backgroundContext.getImageData(x, y, 1, 1);
    pixelContext.globalAlpha = 1;
    pixelContext.putImageData(background, 0, 0);
    pixelContext.globalAlpha = opacity;
    pixelContext.fillStyle = colour;
    pixelContext.fillRect(0, 0, 1, 1);
    const [low = 0, high = 0] = [
      getLuminance(background.data),
      getLuminance(pixelContext.getImageData(0, 0, 1, 1).data),
    ].toSorted((a, b) => a - b);
    return (high + 0.05) / (low + 0.05);
  };

  /** Whether a notification covers this point for the moment. */
  const isCovered = (textElement: Element, x: number, y: number): boolean => {
    // A notification doesn't cover its own texts, and a point without any element counts as
    // uncovered.
    const card = document.elementFromPoint(x, y)?.closest('[role=status], [role=region]');
    return card ? !card.contains(textElement) : false;
  };

  const contrasts: TextContrast[] = [];
  const addText = (text: string, textElement: Element, box: DOMRect, colour: string) => {
    if (textElement.closest(':disabled, [aria-disabled="true"]')) return;
    // Opacity isn't checked here: the loop below multiplies it up, and a total of 0 drops the
    // text.
    if (!textElement.checkVisibility({ visibilityProperty: true })) return;
    let opacity = 1;
    // Leave out the part that an ancestor cuts off.
    let [left, top, right, bottom] = [box.left, box.top, box.right, box.bottom];
    for (let element: Element | null = textElement; element; element = element.parentElement) {
      const style = getComputedStyle(element);
      // Opacities of nested elements multiply: 0.5 inside 0.8 gives 0.4.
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
    // The background can vary along the text. For a box from 100 to 300, the points are at 120,
    // 200 and 280, and the worst one counts.
    const ratios = [0.1, 0.5, 0.9]
      .map((share) => left + (right - left) * share)
      .filter((x) => !isCovered(textElement, x, y))
      .map((x) => measureContrastRatio(x, y, colour, opacity));
    if (ratios.length > 0) contrasts.push({ text, ratio: Math.min(...ratios) });
  };

  // Leave out the page behind a dialog: it is dimmed on purpose.
  const root = [...document.querySelectorAll('[aria-modal=true]')].at(-1) ?? document.body;
  const texts = document.createTreeWalker(root, NodeFilter.SHOW_TEXT);
  while (texts.nextNode()) {
    const text = texts.currentNode.textContent?.trim();
    const textElement = texts.currentNode.parentElement;
    if (!text || !textElement) continue;
    const range = document.createRange();
    range.selectNodeContents(texts.currentNode);
    addText(text, textElement, range.getBoundingClientRect(), getComputedStyle(textElement).color);
  }
  // Placeholders aren't text nodes of the page, so the walk above misses them. Their box is that
  // of the whole field.
  for (const field of root.querySelectorAll('input, textarea')) {
    const placeholder = field.getAttribute('placeholder');
    if (!placeholder) continue;
    addText(
      placeholder,
      field,
      field.getBoundingClientRect(),
      getComputedStyle(field, '::placeholder').color,
    );
  }
  return contrasts;
}

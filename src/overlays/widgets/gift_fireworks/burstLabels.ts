import { handle, t, tInto, createElement } from '../../kit/kit.ts';
import { type Rocket, getBurstPictureSize } from './rocketLayer.ts';

const MAX_LABELS = 3;
const LABEL_MS = 2450;
/** The largest scale of a label during its entrance animation in `page.css`. */
const MAX_SCALE = 1.16;

interface LabelBox {
  /** The center of the label. */
  x: number;
  y: number;
  width: number;
  height: number;
}

/**
 * Returns the `y` nearest to `label.y` at which the label covers no other one. Undefined if the frame has no
 * space left.
 */
export const findFreeY = (
  label: LabelBox,
  otherLabels: readonly LabelBox[],
  frameHeight: number,
): number | undefined => {
  // Labels grow during their entrance, and rise while they are visible. So they need more distance than their
  // heights.
  const getMinDistance = (other: LabelBox): number =>
    (MAX_SCALE * (label.height + other.height)) / 2 + 0.5 * other.height;
  const labelsInColumn = otherLabels.filter(
    ({ x, width }) => Math.abs(x - label.x) < (MAX_SCALE * (width + label.width)) / 2,
  );
  const isFree = (y: number): boolean =>
    y >= label.height &&
    y <= frameHeight - 0.75 * label.height &&
    labelsInColumn.every((other) => Math.abs(other.y - y) >= getMinDistance(other) - 0.01);
  return [
    label.y,
    ...labelsInColumn.flatMap((other) => [other.y + getMinDistance(other), other.y - getMinDistance(other)]),
  ]
    .sort((a, b) => Math.abs(a - label.y) - Math.abs(b - label.y))
    .find(isFree);
};

/**
 * Creates the function that shows under a burst who sent the gift. `minWorth` is the smallest worth that gets
 * a label, in diamonds, or -1 for no labels.
 */
export const createBurstLabels = (
  container: HTMLElement,
  { minWorth, scale }: { minWorth: number; scale: number },
) => {
  const shouldShowLabel = ({ gift }: Rocket): boolean =>
    minWorth >= 0 &&
    gift.worth >= minWorth &&
    gift.hasLabel &&
    gift.who !== '' &&
    !gift.isSilent &&
    !gift.combinesDifferentGifts &&
    container.childElementCount < MAX_LABELS;

  const labelBoxes = new Map<HTMLElement, LabelBox>();

  return (rocket: Rocket): void => {
    if (!shouldShowLabel(rocket)) return;
    const { x, y, burstRadius, tier, gift } = rocket;
    const { innerWidth: w, innerHeight: h } = window;
    const senderElement = createElement('b', 'who', handle(gift.who));
    senderElement.dir = 'auto';
    const giftElement = createElement('bdi', '', gift.giftName || t('common.aGift'));
    const label = tInto(createElement('div', 'label ink-text'), 'gift_fireworks.sent', {
      who: senderElement,
      gift: giftElement,
    });
    if (gift.count > 1) label.append(` ×${gift.count}`);

    let fontSize = Math.max(13, Math.min(34, Math.min(w, h) * 0.042 * Math.sqrt(scale) * (1 + 0.3 * tier)));
    label.style.fontSize = `${fontSize}px`;
    container.append(label);
    if (label.offsetWidth > 0.8 * w) {
      fontSize *= (0.8 * w) / label.offsetWidth;
      label.style.fontSize = `${fontSize}px`;
    }
    const halfWidth = (label.offsetWidth * MAX_SCALE) / 2 + 6;
    const centerX = Math.max(halfWidth, Math.min(w - halfWidth, x));
    const distanceBelow = Math.max(0.42 * burstRadius, getBurstPictureSize(rocket) / 2 + 0.75 * fontSize);
    const wantedBox = {
      x: centerX,
      y: Math.min(h - 0.9 * fontSize, y + distanceBelow),
      width: label.offsetWidth,
      height: label.offsetHeight,
    };
    const freeY = findFreeY(wantedBox, [...labelBoxes.values()], h);
    if (freeY === undefined) {
      label.remove();
      return;
    }
    labelBoxes.set(label, { ...wantedBox, y: freeY });
    label.style.left = `${centerX}px`;
    label.style.top = `${freeY}px`;
    setTimeout(() => {
      labelBoxes.delete(label);
      label.remove();
    }, LABEL_MS);
  };
};

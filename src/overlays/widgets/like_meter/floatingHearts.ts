import { animate, createRateLimit, pickWeighted, prefersReducedMotion } from '../../kit/kit.ts';

/** The pictures of hearts for likes, and how often each comes. */
const LIKE_HEARTS = [
  ['red', 3],
  ['pink', 3],
  ['coral', 2],
  ['purple', 1],
] as const;
/** Further pictures, which only appear when the goal is reached. */
const PARTY_HEARTS = ['kawaii', 'winged'] as const;
/** How many hearts show one of these pictures when the goal is reached. */
const PARTY_HEART_COUNT = 4;
const MAX_HEARTS = 14;

const pickLikeHeart = (): string =>
  LIKE_HEARTS[
    pickWeighted(
      LIKE_HEARTS.map(([, weight]) => weight),
      Math.random,
    )
  ]?.[0] ?? 'red';

const createHeart = (name: string): HTMLImageElement => {
  const heart = new Image();
  heart.alt = '';
  heart.src = `art/hearts/${name}.png`;
  heart.onerror = () => {
    heart.onerror = null;
    heart.src = 'art/hearts/red.png';
  };
  return heart;
};

/**
 * Returns a function that lets hearts rise from the mascot. With `isParty`, they are larger, and fly further.
 */
export const createFloatingHearts = (container: HTMLElement, mascot: Element) => {
  const canFloat = createRateLimit(140);

  const floatHeart = (name: string, isParty: boolean): void => {
    const mascotBounds = mascot.getBoundingClientRect();
    const randomBetween = (min: number, max: number): number => min + Math.random() * (max - min);
    const size = mascotBounds.width * (isParty ? randomBetween(0.42, 0.62) : randomBetween(0.3, 0.44));
    const top = mascotBounds.top + mascotBounds.height * 0.12 - size / 2;
    const wantedRise = mascotBounds.height * (isParty ? randomBetween(1.5, 2.3) : randomBetween(1.05, 1.55));
    // In a flat frame, the heart rises less, so that it fades at the top edge and doesn't leave the frame.
    const rise = Math.max(1.1 * size, Math.min(wantedRise, top + 0.75 * size));
    const drift = randomBetween(-0.3, 0.7) * mascotBounds.width * (isParty ? 2.4 : 1.1);
    const tilt = randomBetween(-17, 17);
    const duration = isParty ? randomBetween(1500, 2000) : randomBetween(1050, 1400);

    const heart = createHeart(name);
    heart.style.width = `${size}px`;
    heart.style.left = `${mascotBounds.left + mascotBounds.width * randomBetween(0.3, 0.7) - size / 2}px`;
    heart.style.top = `${top}px`;
    container.append(heart);
    const getTransform = (riseShare: number, driftShare: number, scale: number, tiltShare: number): string =>
      `translate(${drift * driftShare}px, ${-rise * riseShare}px) scale(${scale}) rotate(${tilt * tiltShare}deg)`;
    animate(
      heart,
      [
        { opacity: 0, transform: getTransform(0, 0, 0.3, 0) },
        { opacity: 1, transform: getTransform(0.1, 0.12, 1.12, 0.4), offset: 0.12 },
        { opacity: 1, transform: getTransform(0.6, 0.7, 1, -0.5), offset: 0.55 },
        { opacity: 0, transform: getTransform(1, 1, 0.8, 1) },
      ],
      { duration, easing: 'cubic-bezier(0.22, 0.7, 0.36, 1)' },
    );
    setTimeout(() => heart.remove(), duration + 80);
  };

  return (count: number, isParty = false): void => {
    if (prefersReducedMotion() || (!isParty && !canFloat())) return;
    for (let i = 0; i < count && container.childElementCount < MAX_HEARTS; i++) {
      const partyHeart = isParty && i < PARTY_HEART_COUNT ? PARTY_HEARTS[i % PARTY_HEARTS.length] : undefined;
      floatHeart(partyHeart ?? pickLikeHeart(), isParty);
    }
  };
};

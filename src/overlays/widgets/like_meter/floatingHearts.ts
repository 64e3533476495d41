import { animate, createRateLimit, pickWeighted, prefersReducedMotion } from '../../kit/kit.ts';

const EVERYDAY = [
  ['red', 3],
  ['pink', 3],
  ['coral', 2],
  ['purple', 1],
] as const;
/** Only for a goal that is met */
const SPECIAL = ['kawaii', 'winged'] as const;
const SPECIAL_COUNT = 4;
const MOST = 14;

const everyday = (): string =>
  EVERYDAY[
    pickWeighted(
      EVERYDAY.map(([, weight]) => weight),
      Math.random,
    )
  ]?.[0] ?? 'red';

const sticker = (name: string): HTMLImageElement => {
  const heart = new Image();
  heart.alt = '';
  heart.src = `art/hearts/${name}.png`;
  heart.onerror = () => {
    heart.onerror = null;
    heart.src = 'art/hearts/red.png';
  };
  return heart;
};

/** Stickers that rise from the mascot. They are elements, because a heart has to stay upright. */
export const floatingHearts = (host: HTMLElement, mascot: Element) => {
  const mayFloat = createRateLimit(140);

  const float = (name: string, isParty: boolean): void => {
    const from = mascot.getBoundingClientRect();
    const between = (low: number, high: number): number => low + Math.random() * (high - low);
    const size = from.width * (isParty ? between(0.42, 0.62) : between(0.3, 0.44));
    const top = from.top + from.height * 0.12 - size / 2;
    const wanted = from.height * (isParty ? between(1.5, 2.3) : between(1.05, 1.55));
    // In a short frame it fades as it reaches the top, instead of leaving.
    const rise = Math.max(1.1 * size, Math.min(wanted, top + 0.75 * size));
    const drift = between(-0.3, 0.7) * from.width * (isParty ? 2.4 : 1.1);
    const tilt = between(-17, 17);
    const duration = isParty ? between(1500, 2000) : between(1050, 1400);

    const heart = sticker(name);
    heart.style.width = `${size}px`;
    heart.style.left = `${from.left + from.width * between(0.3, 0.7) - size / 2}px`;
    heart.style.top = `${top}px`;
    host.append(heart);
    const at = (along: number, aside: number, scale: number, turn: number): string =>
      `translate(${drift * aside}px, ${-rise * along}px) scale(${scale}) rotate(${tilt * turn}deg)`;
    animate(
      heart,
      [
        { opacity: 0, transform: at(0, 0, 0.3, 0) },
        { opacity: 1, transform: at(0.1, 0.12, 1.12, 0.4), offset: 0.12 },
        { opacity: 1, transform: at(0.6, 0.7, 1, -0.5), offset: 0.55 },
        { opacity: 0, transform: at(1, 1, 0.8, 1) },
      ],
      { duration, easing: 'cubic-bezier(0.22, 0.7, 0.36, 1)' },
    );
    setTimeout(() => heart.remove(), duration + 80);
  };

  return (count: number, isParty = false): void => {
    if (prefersReducedMotion() || (!isParty && !mayFloat())) return;
    for (let i = 0; i < count && host.childElementCount < MOST; i++) {
      const special = isParty && i < SPECIAL_COUNT ? SPECIAL[i % SPECIAL.length] : undefined;
      float(special ?? everyday(), isParty);
    }
  };
};

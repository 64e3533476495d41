import { handle, t, tInto, tag } from '../../kit/kit.ts';
import { type Rocket, popSize } from './rockets.ts';

const MOST = 3;
const LIFE_MS = 2450;
/** The largest that its entrance makes it */
const SWELL = 1.16;

/** Says under a burst who sent it; `least` is the worth from which one does, or -1 for never. */
export const burstLabels = (host: HTMLElement, { least, scale }: { least: number; scale: number }) => {
  const isNamed = ({ shell }: Rocket): boolean =>
    least >= 0 &&
    shell.worth >= least &&
    shell.hasLabel &&
    shell.who !== '' &&
    !shell.isSilent &&
    !shell.isMixed &&
    host.childElementCount < MOST;

  return (rocket: Rocket): void => {
    if (!isNamed(rocket)) return;
    const { x, y, radius, tier, shell } = rocket;
    const { innerWidth: w, innerHeight: h } = window;
    const who = tag('b', 'who', handle(shell.who));
    who.dir = 'auto';
    const gift = tag('bdi', '', shell.gift || t('common.aGift'));
    const label = tInto(tag('div', 'label ink-text'), 'gift_fireworks.sent', { who, gift });
    if (shell.count > 1) label.append(` ×${shell.count}`);

    let size = Math.max(13, Math.min(34, Math.min(w, h) * 0.042 * Math.sqrt(scale) * (1 + 0.3 * tier)));
    label.style.fontSize = `${size}px`;
    host.append(label);
    if (label.offsetWidth > 0.8 * w) {
      size *= (0.8 * w) / label.offsetWidth;
      label.style.fontSize = `${size}px`;
    }
    const room = (label.offsetWidth * SWELL) / 2 + 6;
    label.style.left = `${Math.max(room, Math.min(w - room, x))}px`;
    const under = Math.max(0.42 * radius, popSize(rocket) / 2 + 0.75 * size);
    label.style.top = `${Math.min(h - 0.9 * size, y + under)}px`;
    setTimeout(() => label.remove(), LIFE_MS);
  };
};

import { ticker } from '../../../shared/widgets/ticker.ts';
import { find, repeatShine, onLayout, replay, readSettings, shrinkToFit, t } from '../../kit/kit.ts';
import { getBannerSizes } from './bannerSizes.ts';
import { getMessages, shorten } from './messages.ts';
import { drawTail } from './drawTail.ts';

const config = readSettings(ticker);
const { m1, m2, m3, m4, m5, m6, m7, m8 } = config;
const msgs = getMessages([m1, m2, m3, m4, m5, m6, m7, m8], config.n, t('ticker.m1'));
const rig = find('.rig');
const lines = find('.lines');
const [lineA, lineB] = [...lines.querySelectorAll<HTMLElement>('.line')] as [HTMLElement, HTMLElement];
const [tailL, tailR] = [...rig.querySelectorAll<SVGSVGElement>('.tail')] as [SVGSVGElement, SVGSVGElement];
let shownLine = lineA;
let hiddenLine = lineB;
let idx = 0;
let base = 30;

/** Reduces the font size first. If that isn't enough, shortens the message. */
const fitLine = (line: HTMLElement): void => {
  const text = find('.txt', line);
  const message = msgs[idx] ?? '';
  const maxWidth = lines.clientWidth - 2;
  text.textContent = message;
  if (maxWidth <= 0) return;
  const isTooWide = (): boolean => text.offsetWidth > maxWidth;
  shrinkToFit(text, { start: base, floor: 0.58 * base, factor: 0.94, steps: 24, overflows: isTooWide });
  if (!isTooWide()) return;
  text.textContent = shorten(message, (shortened) => {
    text.textContent = shortened;
    return !isTooWide();
  });
};

const layOut = (): void => {
  const sizes = getBannerSizes(window.innerWidth || 1, window.innerHeight || 1, config);
  for (const [name, px] of Object.entries(sizes)) rig.style.setProperty(`--${name}`, `${px.toFixed(2)}px`);
  base = sizes.letters;
  if (config.style === 'ribbon') {
    drawTail(tailL, sizes, true);
    drawTail(tailR, sizes, false);
  }
  fitLine(shownLine);
};

const showNextMessage = (): void => {
  idx = (idx + 1) % msgs.length;
  [shownLine, hiddenLine] = [hiddenLine, shownLine];
  fitLine(shownLine);
  // The two lines take turns. So each of them gets another class, which starts its animation.
  hiddenLine.className = `line out-${config.anim}`;
  shownLine.className = `line in-${config.anim}`;
  if (config.icon) replay(find('.disc'), 'nudge');
  setTimeout(showNextMessage, config.secs * 1000);
};

rig.classList.add(config.style, config.align);
find('.bubble').hidden = !config.icon;
shownLine.classList.add('show');
repeatShine(find('.plate'), 4200);
onLayout(layOut);
if (msgs.length > 1) setTimeout(showNextMessage, config.secs * 1000);

import { ticker } from '../../../shared/widgets/ticker.ts';
import { find, repeatShine, runNowAndOnResize, replay, readSettings, shrinkToFit, t } from '../../kit/kit.ts';
import { getBannerSizes } from './bannerSizes.ts';
import { getTickerMessages, shortenMessage } from './messages.ts';
import { drawTail } from './drawTail.ts';

const config = readSettings(ticker);
const { m1, m2, m3, m4, m5, m6, m7, m8 } = config;
const messages = getTickerMessages([m1, m2, m3, m4, m5, m6, m7, m8], config.n, t('ticker.m1'));
const banner = find('.rig');
const lines = find('.lines');
const [lineA, lineB] = [...lines.querySelectorAll<HTMLElement>('.line')] as [HTMLElement, HTMLElement];
/** The left and the right end of the ribbon. */
const [tailL, tailR] = [...banner.querySelectorAll<SVGSVGElement>('.tail')] as [SVGSVGElement, SVGSVGElement];
let shownLine = lineA;
let hiddenLine = lineB;
let messageIndex = 0;
let maxFontSize = 30;

/** Reduces the font size first. If that isn't enough, shortens the message. */
const fitLine = (line: HTMLElement): void => {
  const text = find('.txt', line);
  const message = messages[messageIndex] ?? '';
  const maxWidth = lines.clientWidth - 2;
  text.textContent = message;
  if (maxWidth <= 0) return;
  const isTooWide = (): boolean => text.offsetWidth > maxWidth;
  shrinkToFit(text, {
    start: maxFontSize,
    floor: 0.58 * maxFontSize,
    factor: 0.94,
    steps: 24,
    overflows: isTooWide,
  });
  if (!isTooWide()) return;
  text.textContent = shortenMessage(message, (shortened) => {
    text.textContent = shortened;
    return !isTooWide();
  });
};

const layOut = (): void => {
  const sizes = getBannerSizes(window.innerWidth || 1, window.innerHeight || 1, config);
  for (const [name, px] of Object.entries(sizes)) banner.style.setProperty(`--${name}`, `${px.toFixed(2)}px`);
  maxFontSize = sizes.letters;
  if (config.style === 'ribbon') {
    drawTail(tailL, sizes, true);
    drawTail(tailR, sizes, false);
  }
  fitLine(shownLine);
};

const showNextMessage = (): void => {
  messageIndex = (messageIndex + 1) % messages.length;
  [shownLine, hiddenLine] = [hiddenLine, shownLine];
  fitLine(shownLine);
  // The two lines take turns: one moves out, and the other one in. A changed class starts the animation.
  hiddenLine.className = `line out-${config.anim}`;
  shownLine.className = `line in-${config.anim}`;
  if (config.icon) replay(find('.disc'), 'nudge');
  setTimeout(showNextMessage, config.secs * 1000);
};

banner.classList.add(config.style, config.align);
find('.bubble').hidden = !config.icon;
shownLine.classList.add('show');
repeatShine(find('.plate'), 4200);
runNowAndOnResize(layOut);
if (messages.length > 1) setTimeout(showNextMessage, config.secs * 1000);

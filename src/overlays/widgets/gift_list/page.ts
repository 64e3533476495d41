import { giftPictures } from '../../../shared/widgets/commonGifts.ts';
import { giftList } from '../../../shared/widgets/giftList.ts';
import { find, fitText, onLayout, readSettings, stock, str, t, createElement } from '../../kit/kit.ts';
import { listSizes } from './listSizes.ts';

const SAMPLES = [
  [giftPictures.rose, 'demo.hammer'],
  [giftPictures.lion, 'demo.tnt'],
  [giftPictures.doughnut, 'demo.heal'],
] as const;

const config = readSettings(giftList);
const list = find('.list');

const rowOf = (n: number): HTMLElement => {
  const [picture, words] = SAMPLES[n - 1] ?? ([giftPictures.rose, 'gift_list.action'] as const);
  const image = new Image();
  image.alt = '';
  image.src = str(`img${n}`, picture);
  const text = createElement('div', 'text wk-line', stock(str(`text${n}`)) || t(words));
  text.dir = 'auto';
  return createElement('div', config.plate ? 'row wk-row' : 'row', image, text);
};

const shadows = (): string => {
  const { outline: o, shadow } = config;
  const ink = 'rgba(0, 0, 0, .85)';
  const edges = [
    [o, o],
    [-o, o],
    [o, -o],
    [-o, -o],
  ].map(([x, y]) => `${x}px ${y}px 0 ${ink}`);
  return [
    ...(o > 0 ? edges : []),
    ...(shadow > 0 ? [`0 4px 10px rgba(0, 0, 0, ${shadow / 100})`] : []),
  ].join();
};

list.style.color = config.color;
list.style.textShadow = shadows() || 'none';
list.style.setProperty('--shade', `drop-shadow(0 4px 10px rgba(0, 0, 0, ${config.shadow / 100}))`);
list.classList.toggle('shaded', config.shadow > 0);
// Only this very word: scenes hold others from before there was a choice.
list.classList.toggle('right', str('side') === 'right');
list.append(...Array.from({ length: config.rows }, (_, i) => rowOf(i + 1)));

onLayout(() => {
  for (const [name, px] of Object.entries(listSizes(list.clientHeight || 312, config))) {
    list.style.setProperty(`--${name}`, `${px}px`);
  }
  for (const text of list.querySelectorAll<HTMLElement>('.text')) fitText(text, 0.4);
});

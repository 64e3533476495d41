import {
  DEFAULT_FURTHER_GIFT_LIST_ROW,
  DEFAULT_GIFT_LIST_ROWS,
  giftList,
} from '../../../shared/widgets/giftList.ts';
import {
  find,
  fitText,
  runNowAndOnResize,
  readSettings,
  stock,
  str,
  t,
  createElement,
} from '../../kit/kit.ts';
import { getListSizes } from './listSizes.ts';

const config = readSettings(giftList);
const list = find('.list');

const createRow = (rowNumber: number): HTMLElement => {
  const defaultRow = DEFAULT_GIFT_LIST_ROWS[rowNumber - 1] ?? DEFAULT_FURTHER_GIFT_LIST_ROW;
  const image = new Image();
  image.alt = '';
  image.src = str(`img${rowNumber}`, defaultRow.picture);
  const text = createElement('div', 'text wk-line', stock(str(`text${rowNumber}`)) || t(defaultRow.text));
  text.dir = 'auto';
  return createElement('div', config.plate ? 'row wk-row' : 'row', image, text);
};

const createTextShadow = (): string => {
  const { outline: width, shadow } = config;
  const ink = 'rgba(0, 0, 0, .85)';
  const edges = [
    [width, width],
    [-width, width],
    [width, -width],
    [-width, -width],
  ].map(([x, y]) => `${x}px ${y}px 0 ${ink}`);
  return [
    ...(width > 0 ? edges : []),
    ...(shadow > 0 ? [`0 4px 10px rgba(0, 0, 0, ${shadow / 100})`] : []),
  ].join();
};

list.style.color = config.color;
list.style.textShadow = createTextShadow() || 'none';
list.style.setProperty('--shade', `drop-shadow(0 4px 10px rgba(0, 0, 0, ${config.shadow / 100}))`);
list.classList.toggle('shaded', config.shadow > 0);
// Read the URL parameter directly, because `config.side` ignores upper and lower case. Old scenes may contain
// other spellings of `right`, and have always shown the pictures on the left.
list.classList.toggle('right', str('side') === 'right');
list.append(...Array.from({ length: config.rows }, (_, i) => createRow(i + 1)));

runNowAndOnResize(() => {
  for (const [name, px] of Object.entries(getListSizes(list.clientHeight || 312, config))) {
    list.style.setProperty(`--${name}`, `${px}px`);
  }
  for (const text of list.querySelectorAll<HTMLElement>('.text')) fitText(text, 0.4);
});

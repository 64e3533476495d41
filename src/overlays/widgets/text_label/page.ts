import { textLabel } from '../../../shared/widgets/textLabel.ts';
import { find, readSettings } from '../../kit/kit.ts';

const { text, color, size, style, align, plate, outline } = readSettings(textLabel);

// Without a skin's say: this widget's colour is the text's own.
document.documentElement.style.setProperty('--c', color);

find('.frame').classList.add(align);
find('.plate').classList.toggle('wk-panel', plate);

const words = find('.words');
words.classList.toggle('fun', style === 'fun');
words.classList.toggle('ink-text', outline !== '0');
words.classList.toggle('thin', size < 26);
words.style.fontSize = `${size}px`;
words.textContent = text;

import { textLabel } from '../../../shared/widgets/textLabel.ts';
import { find, readSettings } from '../../kit/kit.ts';

const { text, color, size, style, align, plate, outline } = readSettings(textLabel);

// In this widget, the color is that of the text, and not an accent color that a skin may replace.
document.documentElement.style.setProperty('--c', color);

find('.frame').classList.add(align);
find('.plate').classList.toggle('wk-panel', plate);

const textElement = find('.words');
textElement.classList.toggle('fun', style === 'fun');
textElement.classList.toggle('ink-text', outline !== '0');
textElement.classList.toggle('thin', size < 26);
textElement.style.fontSize = `${size}px`;
textElement.textContent = text;

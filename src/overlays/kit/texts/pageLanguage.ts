import type { LanguageCode } from '../../../shared/languages.ts';
import { runSafely } from '../stream/events.ts';
import { getLanguageTag, lang } from './language.ts';
import { applyText } from './pageTexts.ts';

const HAN_AND_KANA = 'U+3000-30FF, U+3400-4DBF, U+4E00-9FFF, U+F900-FAFF, U+FF00-FFEF';

/**
 * The kit's display font, Luckiest Guy, has no Cyrillic, Chinese or Japanese characters. Browsers would take
 * them from a thin system font, which looks broken beside the heavy Latin letters. So for these character
 * ranges, the display font uses the first of these fonts that the computer has. Each is listed with its full
 * name and its PostScript name.
 */
export const HEAVY_FACES: Partial<Record<LanguageCode, { range: string; fonts: string }>> = {
  ru: {
    range: 'U+0400-052F, U+2116',
    fonts:
      'Segoe UI Black, SegoeUI-Black, Segoe UI Bold, SegoeUI-Bold, Arial Black, Arial-Black, Helvetica Neue Bold, HelveticaNeue-Bold, Noto Sans Black, NotoSans-Black',
  },
  ja: {
    range: HAN_AND_KANA,
    fonts:
      'Yu Gothic UI Bold, YuGothicUI-Bold, Yu Gothic Bold, YuGothic-Bold, Meiryo UI Bold, MeiryoUI-Bold, Meiryo Bold, Meiryo-Bold, Hiragino Sans W7, HiraginoSans-W7, Noto Sans CJK JP Bold, NotoSansCJKjp-Bold',
  },
  zh: {
    range: HAN_AND_KANA,
    fonts:
      'Microsoft YaHei UI Bold, MicrosoftYaHeiUI-Bold, Microsoft YaHei Bold, MicrosoftYaHei-Bold, PingFang SC Semibold, PingFangSC-Semibold, Noto Sans CJK SC Bold, NotoSansCJKsc-Bold',
  },
};

const addHeavyFont = (): void => {
  const heavyFont = HEAVY_FACES[lang];
  if (!heavyFont || document.getElementById('wk-lang-fonts')) return;
  const style = document.createElement('style');
  style.id = 'wk-lang-fonts';
  const sources = heavyFont.fonts.split(', ').map((font) => `local("${font}")`);
  style.textContent = `@font-face { font-family: 'Luckiest Guy'; src: ${sources.join(', ')}; font-weight: 100 900; font-style: normal; unicode-range: ${heavyFont.range}; }`;
  document.head.append(style);
};

/**
 * Translates the page's markup. Runs before the page's own script. If it fails, the page shows the English
 * texts of the markup.
 */
export const translatePage = (): void => {
  const root = document.documentElement;
  runSafely(() => root.setAttribute('lang', getLanguageTag(lang)));
  runSafely(() => root.classList.add(`wk-lang-${lang}`));
  runSafely(addHeavyFont);
  runSafely(() => applyText());
  if (document.readyState === 'loading') {
    document.addEventListener('DOMContentLoaded', () => runSafely(() => applyText()));
  }
};

const TIMES: Readonly<Record<string, number>> = { k: 1e3, m: 1e6, b: 1e9 };

/** "1,000" and "1.000" are a thousand where there can be so many; "1,5", "1.5" and "0.125" are not. */
function readDigits(typed: string, most: number): number {
  // Of both signs in one number, the last is the decimal one.
  const text = typed.replace(/,(?=.*\.\d*$)|\.(?=.*,\d*$)/g, '');
  const grouped = /^[1-9]\d{0,2}([.,]\d{3})+$/.test(text) ? Number(text.replace(/[.,]/g, '')) : Number.NaN;
  if (grouped <= most) return grouped;
  const dotted = text.replaceAll(',', '.');
  const isDecimal = dotted.indexOf('.') === dotted.lastIndexOf('.');
  return Number.parseFloat(isDecimal ? dotted : dotted.replaceAll('.', ''));
}

const START = /^[^\p{L}\d.,−-]*([-−]?)([\d.,\s_'’]+)([kmb](?!\p{L}))?/iu;

/**
 * The number that a text begins with, as people type it in any language: "2.5k", "1 000", "0,5", "$50", "10 min".
 * NaN where there is none, or one below 0 that can't be.
 */
export function parseNumber(typed: string, most = Infinity, least = 0): number {
  const [, minus, spaced = '', letter = ''] = START.exec(typed.normalize('NFKC')) ?? [];
  const digits = spaced.replace(/[\s_'’]/g, '');
  const times = TIMES[letter.toLowerCase()];
  const number = times ? Math.round(readDigits(digits, 0) * times) : readDigits(digits, most);
  if (!minus) return number;
  return least < 0 ? -number : Number.NaN;
}

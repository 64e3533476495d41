const MULTIPLIERS: Readonly<Record<string, number>> = { k: 1e3, m: 1e6, b: 1e9 };

/**
 * Reads a number without a suffix. "1,000" and "1.000" mean a thousand if `max` allows it. Otherwise, the
 * comma or period is the decimal separator, as in "1,5" and "0.125".
 */
function readDigits(typedText: string, max: number): number {
  // If the number contains commas and periods, the last one is the decimal separator. Remove the others.
  const text = typedText.replace(/,(?=.*\.\d*$)|\.(?=.*,\d*$)/g, '');
  const groupedNumber = /^[1-9]\d{0,2}([.,]\d{3})+$/.test(text)
    ? Number(text.replace(/[.,]/g, ''))
    : Number.NaN;
  if (groupedNumber <= max) return groupedNumber;
  const textWithPeriods = text.replaceAll(',', '.');
  const isDecimal = textWithPeriods.indexOf('.') === textWithPeriods.lastIndexOf('.');
  return Number.parseFloat(isDecimal ? textWithPeriods : textWithPeriods.replaceAll('.', ''));
}

const NUMBER_PATTERN = /^[^\p{L}\d.,−-]*([-−]?)([\d.,\s_'’]+)([kmb](?!\p{L}))?/iu;

/**
 * Reads the number at the start of a text, as people type it in any language: "2.5k", "1 000", "0,5", "$50"
 * or "10 min". Returns NaN if the text contains no number. Negative numbers also return NaN, unless `min` is
 * negative. `max` helps to understand "1.000", see `readDigits`.
 */
export function parseNumber(typedText: string, max = Infinity, min = 0): number {
  const [, minusSign, digitText = '', suffix = ''] = NUMBER_PATTERN.exec(typedText.normalize('NFKC')) ?? [];
  const digits = digitText.replace(/[\s_'’]/g, '');
  const multiplier = MULTIPLIERS[suffix.toLowerCase()];
  const number = multiplier ? Math.round(readDigits(digits, 0) * multiplier) : readDigits(digits, max);
  if (!minusSign) return number;
  return min < 0 ? -number : Number.NaN;
}

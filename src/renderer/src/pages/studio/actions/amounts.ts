const TIMES: Readonly<Record<string, number>> = { '': 1, k: 1e3, m: 1e6, b: 1e9 };

/** "1,000" and "1.000" are a thousand, "1,5" and "1.5" are not. */
function readNumber(text: string, hasLetter: boolean): number {
  if (!hasLetter && /^\d{1,3}([.,]\d{3})+$/.test(text)) return Number(text.replace(/[.,]/g, ''));
  const dotted = text.replaceAll(',', '.');
  const isDecimal = dotted.indexOf('.') === dotted.lastIndexOf('.');
  return Number.parseFloat(isDecimal ? dotted : dotted.replaceAll('.', ''));
}

/** An amount as people type it in any language: "2.5k", "1 000", "3m". Null where there is none to use. */
export function parseAmount(typed: string): number | null {
  const text = typed.toLowerCase().replace(/[\s_'’]/g, '');
  const [, digits, letter = ''] = /^([\d.,]+)([kmb]?)$/.exec(text) ?? [];
  const amount =
    digits === undefined
      ? Math.max(1, Number.parseInt(text.replace(/\D/g, ''), 10))
      : Math.round(readNumber(digits, letter !== '') * (TIMES[letter] ?? 1));
  return amount > 0 && Number.isFinite(amount) ? amount : null;
}

/** Single ones up to a hundred, then the second digit. */
export const amountStepOf = (amount: number): number =>
  amount < 100 ? 1 : 10 ** (String(Math.round(amount)).length - 2);

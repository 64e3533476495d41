import { readFileSync } from 'node:fs';
import { transform } from 'lightningcss';

/**
 * The Chrome that overlay pages must run in. Streaming software brings a browser of its own, which was already old when
 * it came out: this one went out to streamers until the end of 2024.
 */
export const OLDEST = 103;

/** What Chrome learned later; `node scripts/build/youngNames.mjs` makes the list. */
const young = JSON.parse(readFileSync(new URL('youngNames.json', import.meta.url), 'utf8')).css;
const isYoung = Object.fromEntries(Object.entries(young).map(([group, names]) => [group, new Set(names)]));

/** Without a tilt, a swelling or a stroke's order a widget is still whole; in a wrong place it is broken. */
const HARMLESS = new Set(['rotate', 'scale', 'paint-order', 'scrollbar-width', 'text-wrap']);

const KNOWS_MIX = '(color: color-mix(in srgb, red, red))';

/** Splits at the commas that stand outside all parentheses. */
const partsOf = (list) => {
  const parts = [''];
  let depth = 0;
  for (const character of list) {
    if (character === '(') depth++;
    if (character === ')') depth--;
    if (character === ',' && depth === 0) parts.push('');
    else parts[parts.length - 1] += character;
  }
  return parts;
};

/** The stronger of a mixture's two colors stands for it. */
const withoutMix = (value) => {
  const start = value.indexOf('color-mix(');
  if (start < 0) return value;
  const open = start + 'color-mix('.length;
  let end = open;
  for (let depth = 1; depth > 0; end++) {
    if (value[end] === '(') depth++;
    if (value[end] === ')') depth--;
  }
  const [, first = '', second = ''] = partsOf(value.slice(open, end - 1));
  const share = Number(/ ([\d.]+)%$/.exec(first)?.[1] ?? 50);
  const color = (share >= 50 ? first : second).trim().replace(/ [\d.]+%$/, '');
  return withoutMix(value.slice(0, start) + color + value.slice(end));
};

const youngPartsOf = (property, value, known) => {
  const found = [...value.matchAll(/([a-z-]+)\(|\d([a-z]+)\b/g)].flatMap(([, name, unit]) =>
    isYoung.functions.has(name) || isYoung.units.has(unit) ? [name ?? unit] : [],
  );
  if (isYoung.properties.has(property) && !HARMLESS.has(property) && !known.has(`-webkit-${property}`))
    found.push(property);
  // An older value before it serves old browsers, unless a variable keeps them from seeing what they can't read.
  return known.has(property) && !value.includes('var(') ? [] : found;
};

/**
 * Rewrites a stylesheet for the oldest browser: nesting, ranges and prefixes by themselves, mixed colors by the color
 * that they have most of. What can't be rewritten is refused, unless it stands in an `@supports`.
 */
export const forOldestBrowser = (css, filename) => {
  const { code } = transform({ filename, code: Buffer.from(css), targets: { chrome: OLDEST << 16 } });
  const rules = [];
  const faults = new Set();
  // It comes out with a declaration, or the head or the end of a rule, at the end of a line.
  const lines = String(code)
    .split(/(?<=[;{}])\n/)
    .flatMap((line) => {
      const text = line.trim().replaceAll(/\s+/g, ' ');
      const isAsked = rules.some(({ head }) => head.startsWith('@supports'));
      if (text.endsWith('{')) {
        rules.push({ head: text, known: new Set(), mixed: [] });
        const [, at] = /^@([a-z-]+)/.exec(text) ?? [];
        const selectors = at ? [] : [...text.matchAll(/:([a-z-]+)/g)].map(([, name]) => name);
        if (!isAsked && isYoung.atRules.has(at)) faults.add(`@${at}`);
        if (!isAsked) for (const name of selectors) if (isYoung.selectors.has(name)) faults.add(`:${name}`);
        return [line];
      }
      if (text.endsWith('}')) {
        const { head, mixed } = rules.pop();
        const isFrame = rules.some((rule) => rule.head.startsWith('@keyframes'));
        return mixed.length > 0 && !isFrame
          ? [line, `@supports not ${KNOWS_MIX} { ${head} ${mixed.join(' ')} } }`]
          : [line];
      }
      const [, property, value] = /^([\w-]+): (.*)$/.exec(text) ?? [];
      if (!property) return [line];
      const rule = rules.at(-1);
      const plain = withoutMix(value);
      if (plain !== value) rule.mixed.push(`${property}: ${plain}`);
      if (!isAsked) for (const name of youngPartsOf(property, plain, rule.known)) faults.add(name);
      rule.known.add(property);
      return [line];
    });
  if (faults.size > 0) {
    throw new Error(
      `${filename}: Chrome ${OLDEST} doesn't know ${[...faults].join(', ')}. Write it another way, or inside an @supports.`,
    );
  }
  return lines.join('\n');
};

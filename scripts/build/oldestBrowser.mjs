import { readFileSync } from 'node:fs';
import { transform } from 'lightningcss';

/**
 * The oldest version of Chrome that widget pages must work in. Streaming software contains an old browser:
 * this version was still delivered to streamers at the end of 2024.
 */
export const OLDEST_CHROME = 103;

/**
 * The CSS features that Chrome has learned since that version. `node scripts/build/newFeatures.mjs` creates
 * the list.
 */
const newFeatureNames = JSON.parse(readFileSync(new URL('newFeatures.json', import.meta.url), 'utf8')).css;
const NEW_FEATURES = Object.fromEntries(
  Object.entries(newFeatureNames).map(([group, names]) => [group, new Set(names)]),
);

/**
 * New properties that are allowed without an alternative: a widget still works if the browser ignores them.
 * Others, such as `translate`, would leave elements in the wrong place.
 */
const OPTIONAL_PROPERTIES = new Set(['rotate', 'scale', 'paint-order', 'scrollbar-width', 'text-wrap']);

const SUPPORTS_COLOR_MIX = '(color: color-mix(in srgb, red, red))';

/** Splits a list at its commas, except those inside parentheses. */
const splitAtCommas = (list) => {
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

/** Replaces each `color-mix(…)` by the color that has the larger share in it. */
const replaceColorMix = (value) => {
  const start = value.indexOf('color-mix(');
  if (start < 0) return value;
  const argumentsStart = start + 'color-mix('.length;
  let end = argumentsStart;
  for (let depth = 1; depth > 0; end++) {
    if (value[end] === '(') depth++;
    if (value[end] === ')') depth--;
  }
  const [, first = '', second = ''] = splitAtCommas(value.slice(argumentsStart, end - 1));
  const firstPercent = Number(/ ([\d.]+)%$/.exec(first)?.[1] ?? 50);
  const color = (firstPercent >= 50 ? first : second).trim().replace(/ [\d.]+%$/, '');
  return replaceColorMix(value.slice(0, start) + color + value.slice(end));
};

const findNewFeatures = (property, value, earlierProperties) => {
  const newFeatures = [...value.matchAll(/([a-z-]+)\(|\d([a-z]+)\b/g)].flatMap(([, name, unit]) =>
    NEW_FEATURES.functions.has(name) || NEW_FEATURES.units.has(unit) ? [name ?? unit] : [],
  );
  if (
    NEW_FEATURES.properties.has(property) &&
    !OPTIONAL_PROPERTIES.has(property) &&
    !earlierProperties.has(`-webkit-${property}`)
  )
    newFeatures.push(property);
  // If the rule sets the property twice, old browsers ignore the second, unknown value and use the first. But
  // they accept every value that contains `var()`, so there the first value doesn't help.
  return earlierProperties.has(property) && !value.includes('var(') ? [] : newFeatures;
};

/**
 * Converts a stylesheet for the oldest browser. Nesting, ranges in media queries and prefixes are converted
 * automatically. Mixed colors get a plain color as an alternative. Throws if the stylesheet uses another new
 * feature outside of `@supports`.
 */
export const convertForOldestBrowser = (css, filename) => {
  const { code } = transform({ filename, code: Buffer.from(css), targets: { chrome: OLDEST_CHROME << 16 } });
  const openRules = [];
  const unsupportedNames = new Set();
  // `transform` returns one declaration, or the begin or end of one rule, in each line.
  const lines = String(code)
    .split(/(?<=[;{}])\n/)
    .flatMap((line) => {
      const text = line.trim().replaceAll(/\s+/g, ' ');
      const isInSupports = openRules.some(({ prelude }) => prelude.startsWith('@supports'));
      if (text.endsWith('{')) {
        openRules.push({ prelude: text, properties: new Set(), colorAlternatives: [] });
        const [, atRule] = /^@([a-z-]+)/.exec(text) ?? [];
        const selectors = atRule ? [] : [...text.matchAll(/:([a-z-]+)/g)].map(([, name]) => name);
        if (!isInSupports && NEW_FEATURES.atRules.has(atRule)) unsupportedNames.add(`@${atRule}`);
        if (!isInSupports)
          for (const name of selectors)
            if (NEW_FEATURES.selectors.has(name)) unsupportedNames.add(`:${name}`);
        return [line];
      }
      if (text.endsWith('}')) {
        const { prelude, colorAlternatives } = openRules.pop();
        const isKeyframe = openRules.some((rule) => rule.prelude.startsWith('@keyframes'));
        return colorAlternatives.length > 0 && !isKeyframe
          ? [line, `@supports not ${SUPPORTS_COLOR_MIX} { ${prelude} ${colorAlternatives.join(' ')} } }`]
          : [line];
      }
      const [, property, value] = /^([\w-]+): (.*)$/.exec(text) ?? [];
      if (!property) return [line];
      const rule = openRules.at(-1);
      const plainValue = replaceColorMix(value);
      if (plainValue !== value) rule.colorAlternatives.push(`${property}: ${plainValue}`);
      if (!isInSupports)
        for (const name of findNewFeatures(property, plainValue, rule.properties)) unsupportedNames.add(name);
      rule.properties.add(property);
      return [line];
    });
  if (unsupportedNames.size > 0) {
    throw new Error(
      `${filename}: Chrome ${OLDEST_CHROME} doesn't know ${[...unsupportedNames].join(', ')}. Write it another way, or inside an @supports.`,
    );
  }
  return lines.join('\n');
};

// Lists the features that Chrome has learned since the oldest version that widget pages must work in:
//   npm install --no-save @mdn/browser-compat-data && node scripts/build/newFeatures.mjs
import { readFileSync, writeFileSync } from 'node:fs';
import { OLDEST_CHROME } from './oldestBrowser.mjs';

const data = JSON.parse(readFileSync('node_modules/@mdn/browser-compat-data/data.json', 'utf8'));

/**
 * The version of Chrome that introduced a feature. NaN if Chrome doesn't have it yet. Such a feature needn't
 * be listed: code that uses it already fails in the tests, which run in Chrome.
 */
const getChromeVersion = (feature) => {
  const [support] = [feature.__compat?.support.chrome].flat();
  return support?.flags ? Number.NaN : Number.parseInt(String(support?.version_added).replace('≤', ''), 10);
};
const isNew = (feature) => getChromeVersion(feature) > OLDEST_CHROME;
const listNew = (features) =>
  Object.keys(features).filter((name) => name !== '__compat' && isNew(features[name]));

/**
 * Returns the new members, e.g. `Array.toSorted`, and the new interfaces. Skips entries whose names aren't
 * those of members, such as events and descriptions of behavior.
 */
const listNewMembers = (interfaces) =>
  Object.entries(interfaces).flatMap(([name, features]) =>
    isNew(features)
      ? [name]
      : listNew(features)
          .filter((member) => !/^@@|_(?!static$)/.test(member))
          .map((member) => `${name}.${member.replace('_static', '')}`),
  );

const { properties, selectors, types, 'at-rules': atRules } = data.css;
const lengthUnits = ['cap', 'ic', 'lh', 'rcap', 'rch', 'rex', 'ric', 'rlh', 'vb', 'vi'].filter((unit) =>
  isNew(types.length[unit]),
);
const unitFamilies = [
  ['container_query_length_units', ['cqw', 'cqh', 'cqi', 'cqb', 'cqmin', 'cqmax']],
  ['viewport_percentage_units_dynamic', ['dvw', 'dvh', 'dvi', 'dvb', 'dvmin', 'dvmax']],
  ['viewport_percentage_units_large', ['lvw', 'lvh', 'lvi', 'lvb', 'lvmin', 'lvmax']],
  ['viewport_percentage_units_small', ['svw', 'svh', 'svi', 'svb', 'svmin', 'svmax']],
].flatMap(([family, units]) => (isNew(types.length[family]) ? units : []));

writeFileSync(
  new URL('newFeatures.json', import.meta.url),
  `${JSON.stringify(
    {
      css: {
        atRules: listNew(atRules),
        selectors: listNew(selectors),
        properties: listNew(properties),
        functions: [...listNew(types), ...listNew(types.color), 'linear'],
        units: [...lengthUnits, ...unitFamilies],
      },
      script: [...listNewMembers(data.javascript.builtins), ...listNewMembers(data.api)],
    },
    null,
    2,
  )}\n`,
);

// Lists what browsers learned after the oldest one that overlay pages must run in:
//   npm install --no-save @mdn/browser-compat-data && node scripts/build/youngNames.mjs
import { readFileSync, writeFileSync } from 'node:fs';
import { OLDEST } from './oldestBrowser.mjs';

const data = JSON.parse(readFileSync('node_modules/@mdn/browser-compat-data/data.json', 'utf8'));

/** Chrome's version; none for what it still lacks, which no test here could miss. */
const since = (feature) => {
  const [support] = [feature.__compat?.support.chrome].flat();
  return support?.flags ? Number.NaN : Number.parseInt(String(support?.version_added).replace('≤', ''), 10);
};
const isYoung = (feature) => since(feature) > OLDEST;
const youngIn = (features) =>
  Object.keys(features).filter((name) => name !== '__compat' && isYoung(features[name]));

/** `Array.toSorted`, or a whole interface. Events and behaviours, whose names are sentences, can't be looked up. */
const members = (interfaces) =>
  Object.entries(interfaces).flatMap(([name, features]) =>
    isYoung(features)
      ? [name]
      : youngIn(features)
          .filter((member) => !/^@@|_(?!static$)/.test(member))
          .map((member) => `${name}.${member.replace('_static', '')}`),
  );

const { properties, selectors, types, 'at-rules': atRules } = data.css;
const length = ['cap', 'ic', 'lh', 'rcap', 'rch', 'rex', 'ric', 'rlh', 'vb', 'vi'].filter((unit) =>
  isYoung(types.length[unit]),
);
const families = [
  ['container_query_length_units', ['cqw', 'cqh', 'cqi', 'cqb', 'cqmin', 'cqmax']],
  ['viewport_percentage_units_dynamic', ['dvw', 'dvh', 'dvi', 'dvb', 'dvmin', 'dvmax']],
  ['viewport_percentage_units_large', ['lvw', 'lvh', 'lvi', 'lvb', 'lvmin', 'lvmax']],
  ['viewport_percentage_units_small', ['svw', 'svh', 'svi', 'svb', 'svmin', 'svmax']],
].flatMap(([family, units]) => (isYoung(types.length[family]) ? units : []));

writeFileSync(
  new URL('youngNames.json', import.meta.url),
  `${JSON.stringify(
    {
      css: {
        atRules: youngIn(atRules),
        selectors: youngIn(selectors),
        properties: youngIn(properties),
        functions: [...youngIn(types), ...youngIn(types.color), 'linear'],
        units: [...length, ...families],
      },
      script: [...members(data.javascript.builtins), ...members(data.api)],
    },
    null,
    2,
  )}\n`,
);

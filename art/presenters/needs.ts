import { expandLeftRightWildcards, getMorphTargetName, convertExpressionsToMorphTargets } from './body.ts';
import { MORPH_TARGETS } from './morphTargets.ts';
import { people } from './people.ts';

const everybody = Object.values(people);
const unique = (names: string[]) => [...new Set(names)].toSorted();

/** What `gather.mjs` extracts from the base model's data. */
export const needs = {
  joints: ['neck01', 'neck02', 'head', 'jaw', 'clavicle.L', 'eye.L', 'eye.R', 'upperarm01.L', 'upperarm01.R'],
  /** Groups of bones. Each pattern matches the names of the bones. */
  shares: {
    head: /^(head|jaw|eye|levator|special|temporalis|oris|orbicularis|oculi|risorius|tongue)/,
    neck: /^neck0[23]/,
    neckLow: /^neck01/,
    'arm.L': /^(upperarm|lowerarm|wrist|finger|metacarpal).*\.L$/,
    'arm.R': /^(upperarm|lowerarm|wrist|finger|metacarpal).*\.R$/,
  },
  targets: unique(
    everybody.flatMap(({ ethnicity, shape, restingExpression }) => [
      ...expandLeftRightWildcards(shape).map(([name]) => name),
      ...[restingExpression, ...Object.values(MORPH_TARGETS)].flatMap((units) =>
        convertExpressionsToMorphTargets(ethnicity, units).map(([name]) => name),
      ),
      getMorphTargetName(ethnicity, 'mouth-open'),
    ]),
  ),
  proxies: ['tongue/tongue01/tongue01'],
  /** The photos of skin and eyes: their file names in `human/`, and their paths in the base model's data. */
  pictures: {
    'skin-maya': 'skins/young_african_female/textures/young_darkskinned_female_diffuse.png',
    'skin-leo': 'skins/young_caucasian_male/textures/young_lightskinned_male_diffuse2.png',
    'skin-hana': 'skins/young_asian_female/textures/young_lightskinned_female_diffuse3.png',
    eye: 'proxies/eyes/HighPolyEyes/textures/brownlight_eye.png',
  },
};

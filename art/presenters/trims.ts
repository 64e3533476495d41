import {
  type UpperBodySurface,
  findChestDepth,
  getPointNearNeckline,
  type CrossSection,
  createCollarMesh,
} from './cloth.ts';
import { bellCurve, mix, smoothstep } from './curves.ts';
import { createSurface, type Triangle } from './mesh.ts';
import type { Garment } from './people.ts';
import type { GetHeightAboveNeckline, GarmentPart } from './garment.ts';

/** Creates what a garment has around the neck. The inner neckline is that of the shirt under a hoodie. */
type Trim = (
  garment: Garment,
  neckSurface: UpperBodySurface,
  getHeightAboveNeckline: GetHeightAboveNeckline,
  getHeightAboveInnerNeckline: GetHeightAboveNeckline,
) => GarmentPart[];
/**
 * Returns 0 at the front of the neck, rising to 1 at its back. Edges at the back are pushed into the body, so
 * that no gap is visible.
 */
const getBehindShare = (angleAroundNeck: number) => smoothstep(0.8, 2.2, Math.abs(angleAroundNeck));
/** The cross section of a flat band with round edges. */
const createBandCrossSection = (angleAroundNeck: number, width: number, thickness: number): CrossSection => [
  [-0.05, -0.02],
  [-0.045, thickness * 0.6],
  [-0.02, thickness],
  [width * 0.5, thickness * 1.1],
  [width - 0.03, thickness],
  [width, thickness * 0.5],
  [width - 0.01, -0.03 - 0.25 * getBehindShare(angleAroundNeck)],
];
export const TRIMS: Readonly<Record<Garment['style'], Trim>> = {
  jumper: ({ colour, collarWidth = 0.2 }, neckSurface, getHeightAboveNeckline) => [
    {
      name: 'collar',
      colour,
      ...createCollarMesh(neckSurface, getHeightAboveNeckline, 108, (angleAroundNeck) =>
        createBandCrossSection(angleAroundNeck, collarWidth, 0.04),
      ),
    },
  ],
  hoodie: (
    { colour, shirtColour = colour },
    neckSurface,
    getHeightAboveNeckline,
    getHeightAboveInnerNeckline,
  ) => [
    {
      name: 'tee',
      colour: shirtColour,
      ...createCollarMesh(neckSurface, getHeightAboveInnerNeckline, 72, (angleAroundNeck) =>
        [
          [-0.9, -0.12] as const,
          [-0.4, -0.03] as const,
          ...createBandCrossSection(angleAroundNeck, 0.14, 0.02),
        ].map(
          ([distanceToNeckline, heightAboveBody]) =>
            [
              distanceToNeckline - 0.14,
              heightAboveBody - 0.5 * smoothstep(0.95, 1.25, Math.abs(angleAroundNeck)),
            ] as const,
        ),
      ),
    },
    {
      name: 'hood',
      colour,
      ...createCollarMesh(neckSurface, getHeightAboveNeckline, 90, createHoodCrossSection),
    },
    { name: 'cords', colour: shirtColour, ...createCords(neckSurface, getHeightAboveNeckline) },
  ],
};

/** Creates the hoodie's cords. They come out of the hood's seam and hang down. */
function createCords(neckSurface: UpperBodySurface, getHeightAboveNeckline: GetHeightAboveNeckline) {
  const LENGTH_STEPS = 20;
  const CORNERS = 6;
  const points: number[] = [];
  const clothCoordinates: [number, number][] = [];
  const triangles: Triangle[] = [];
  for (const side of [-1, 1]) {
    const firstPoint = points.length / 3;
    const start = getPointNearNeckline(neckSurface, getHeightAboveNeckline, side * 0.36, -0.2);
    for (let i = 0; i <= LENGTH_STEPS; i++) {
      const share = i / LENGTH_STEPS;
      const distanceDown = 1.15 * share;
      const x = start[0] + side * (0.05 * Math.sin(2.6 * share) - 0.02);
      const y = start[1] - distanceDown;
      const z =
        findChestDepth(neckSurface, x, y) +
        0.035 +
        0.1 * bellCurve(share, 0.18) -
        0.25 * smoothstep(0.07, 0, share);
      for (let k = 0; k < CORNERS; k++) {
        const angle = (2 * Math.PI * k) / CORNERS;
        const thick = i === LENGTH_STEPS ? 0 : 0.026 * (share > 0.9 ? 1.35 : 1);
        points.push(x + thick * Math.cos(angle), y, z + thick * Math.sin(angle));
        clothCoordinates.push([k / CORNERS / 5, distanceDown]);
        if (i === LENGTH_STEPS) continue;
        const at = (a: number, b: number) => firstPoint + (i + a) * CORNERS + ((k + b) % CORNERS);
        triangles.push([at(0, 0), at(0, 1), at(1, 1)], [at(0, 0), at(1, 1), at(1, 0)]);
      }
    }
  }
  return { ...createSurface(Float64Array.from(points), triangles), clothCoordinates };
}

/** The cross section of the hood: a roll that is thick at the nape and flat at the front. */
function createHoodCrossSection(angleAroundNeck: number): CrossSection {
  const back = (1 - Math.cos(angleAroundNeck)) / 2;
  const wide = mix(0.28, 0.75, back ** 0.7);
  const high = mix(0.1, 0.42, back ** 0.8);
  const arch = Array.from({ length: 12 }, (_, i) => {
    const part = i / 11;
    const up = Math.sin(Math.PI * part) ** 0.55;
    return [mix(-wide, 0.1 + 0.1 * back, part), -0.03 + high * up * mix(0.75, 1.15, part)] as const;
  });
  return [...arch, [0.1 + 0.1 * back, -0.03 - 0.3 * getBehindShare(angleAroundNeck)]];
}

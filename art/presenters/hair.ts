import { type Body, clamp, mix, smoothstep } from './body.ts';
import type { PointValues, BaseModel, Vector, Points } from './human.ts';
import { computeNormals, type Surface, toTriangles } from './mesh.ts';
import { type PresenterModel, getUvs } from './model.ts';
import { noise, recolour } from './paint.ts';
import type { PresenterAppearance } from './people.ts';
import { growHair, type HairMesh, LOCK_COUNT, type Style } from './hairStyles.ts';

export interface Hair extends Surface, HairMesh {}

export function buildHair(baseModel: BaseModel, body: Body, style: Style): Hair {
  const grownHair = growHair(baseModel, body, style);
  const triangles = toTriangles(grownHair.quads);
  const { head } = body.joints;
  const centre: Vector = [0, head[1] + 0.55, head[2] - 0.1];
  const normals = roundNormals(
    grownHair.points,
    computeNormals(grownHair.points, triangles),
    centre,
    style === 'bob',
  );
  return { ...grownHair, triangles, normals };
}

/**
 * Mixes each strand's normals with those of a ball around the head. So the hair is lit as a whole, with only
 * small differences between strands.
 */
function roundNormals(points: Points, normals: Points, centre: Vector, isSmooth: boolean): Points {
  const roundedNormals = new Float64Array(points.length);
  for (let i = 0; i < points.length; i += 3) {
    const outward = [0, 1, 2].map((k) => points[i + k] - centre[k]);
    // Hair that hangs below the centre of the head would be lit from below. Reduce the downward part of its
    // direction, so that it is lit from the side.
    outward[1] = Math.max(outward[1], 0.2 * outward[1]);
    const distance = Math.hypot(...outward);
    const facing = clamp(
      (5 / distance) * outward.reduce((sum, value, k) => sum + value * normals[i + k], 0),
      -1,
      1,
    );
    // Below the ears, smooth hair is also seen from inside: turn its normals around there.
    const sign = isSmooth && facing < -0.9 && points[i + 1] < centre[1] ? -1 : 1;
    const mixed = outward.map(
      (value, k) => sign * (0.5 * facing * normals[i + k] + (0.5 * value) / distance),
    );
    roundedNormals.set(
      mixed.map((value) => value / Math.hypot(...mixed)),
      i,
    );
  }
  return roundedNormals;
}

/**
 * Averages the light of neighbouring points. Otherwise locks that dip under their neighbours would be visible
 * as dark dots.
 */
function smoothLight(light: PointValues, points: Points): PointValues {
  const REACH = 0.16;
  const pointsByCell = new Map<string, number[]>();
  const getCell = (i: number) => [0, 1, 2].map((k) => Math.floor(points[3 * i + k] / REACH));
  light.forEach((_, i) => {
    const key = getCell(i).join(' ');
    pointsByCell.set(key, [...(pointsByCell.get(key) ?? []), i]);
  });
  const around = [-1, 0, 1];
  return light.map((_, i) => {
    const [x, y, z] = getCell(i);
    let [sum, weight] = [0, 0];
    for (const dx of around)
      for (const dy of around)
        for (const dz of around)
          for (const j of pointsByCell.get(`${x + dx} ${y + dy} ${z + dz}`) ?? []) {
            const distance = Math.hypot(...[0, 1, 2].map((k) => points[3 * i + k] - points[3 * j + k]));
            const share = Math.max(0, 1 - distance / REACH);
            sum += share * light[j];
            weight += share;
          }
    return sum / weight;
  });
}

export async function addHair(
  presenterModel: PresenterModel,
  hair: Hair,
  { style, colour, contrast }: PresenterAppearance['hair'],
  light: PointValues,
) {
  const strandTexture = PAINTERS[style]();
  const isSmooth = style !== 'curls';
  const hairLight = isSmooth ? smoothLight(light, hair.points) : light;
  const look = {
    colour: [0.42, 0.42, 0.42],
    texture: await presenterModel.addTexture(recolour(strandTexture, colour, contrast), 0.9),
    hasBakedLight: true,
  };
  const highest = hair.points.reduce((most, value, i) => (i % 3 === 1 ? Math.max(most, value) : most), 0);
  // Returns how bright a point is, from 0 to 1: the inside of the hair behind the neck is dark.
  const getInnerLight = (i: number) => {
    const [x, y, z] = hair.points.subarray(3 * i, 3 * i + 3);
    const minLight = mix(0.6, 1, smoothstep(0.35, 0.8, Math.abs(x)));
    return style === 'bob' && z < 0.4 ? mix(1, minLight, smoothstep(highest - 1, highest - 1.6, y)) : 1;
  };
  const hairMesh = {
    ...hair,
    // Curls behind the neck are seen from inside. Turn their normals towards the camera.
    normals: hair.normals.map((value, i) => (!isSmooth && i % 3 === 2 ? Math.abs(value) : value)),
    uvs: getUvs(hair.quads),
    hasBakedLight: true,
    receivedLight: hairLight.map((value, i) => getInnerLight(i) * (0.62 + 0.38 * value ** 0.8)),
  };
  // Draw curls twice: once with hard edges (`MASK`), and once blended for soft edges. The blended material
  // has only one side: with two, three.js would draw it twice, with another shader for each.
  const hardMaterial = presenterModel.addMaterial('hair', {
    ...look,
    mode: 'MASK',
    cutoff: 0.6,
    isTwoSided: !isSmooth,
  });
  const softMaterial = presenterModel.addMaterial('hair_soft', { ...look, mode: 'BLEND' });
  if (!hair.lowestLayerQuadCount)
    return presenterModel.addMesh('hair', { ...hairMesh, materials: [hardMaterial, softMaterial] });
  const opaqueTriangleCount = toTriangles(hair.quads.slice(0, hair.lowestLayerQuadCount)).length;
  presenterModel.addMesh('hair', {
    ...hairMesh,
    triangles: hairMesh.triangles.slice(0, opaqueTriangleCount),
    uvs: hairMesh.uvs.slice(0, opaqueTriangleCount),
    materials: [hardMaterial],
  });
  presenterModel.addMesh('hair_soft', {
    ...hairMesh,
    triangles: hairMesh.triangles.slice(opaqueTriangleCount),
    uvs: hairMesh.uvs.slice(opaqueTriangleCount),
    materials: [softMaterial],
  });
}

/**
 * Paints `LOCK_COUNT` smooth locks side by side, with the root at the bottom. Their strands end at different
 * heights.
 */
function paintStrands(): ImageData {
  const size = 512;
  const image = new ImageData(size, size);
  for (let x = 0; x < size; x++) {
    const lock = Math.floor((x * LOCK_COUNT) / size);
    const aside = Math.abs(2 * ((x * LOCK_COUNT) / size - lock) - 1);
    const strand = noise(x / 2.6, 29);
    const tone = 0.2 * noise(lock * 3.3, 7) + 0.3 * noise(x / 9, 11) + 0.6 * noise(x / 2.6, 17);
    for (let y = 0; y < size; y++) {
      const along = (1 - (y + 0.5) / size) / 0.97;
      const wave = 0.25 * noise(x / 3, along * 9);
      // The room's light makes a bright ring around the head, and another one where the hair turns inwards.
      const getGleam = (at: number, wide: number) => Math.exp(-(((along - at - 0.1 * tone) / wide) ** 2));
      // The parting is a little darker.
      const root = 0.85 + 0.15 * smoothstep(0.01, 0.06, along);
      const lit =
        1 +
        0.4 * along +
        0.4 * along ** 4 +
        0.9 * getGleam(0, 0.16) +
        1.3 * getGleam(0.36, 0.17) +
        getGleam(0.74, 0.18);
      const light =
        110 *
        (lock
          ? root * (lit + 0.6 * (tone + wave)) * (1.1 - 0.3 * aside ** 2)
          : 1.6 + 0.5 * along ** 2 + 0.6 * getGleam(0.5, 0.2) + 0.9 * (tone + wave));
      // All locks end in a point. The first four are for the hair beside the face and have finer points.
      const wide = 1.15 * (1 - along ** (lock < 2 ? 4 : lock < 4 ? 8 : 24)) ** 0.8;
      const edge = lock < 4 ? 0.08 : 0.03;
      const ragged = lock < 4 ? 0.35 : 0.12;
      const point = smoothstep(edge, -edge, aside - wide + ragged * (strand + 0.5) * along ** 4);
      const soft = lock < 4 ? 0.14 : 0.05;
      const rise = smoothstep(0, soft, along - 0.7 * soft * (strand + 0.5));
      // Lock 0 is used at the hairline. It has another shape (`thin`): single hairs with soft ends.
      const end = 0.93 + 0.22 * noise(x / 1.7, 43) - 0.12 * aside ** 2;
      const thin =
        smoothstep(0, 0.3, along - 0.25 * (strand + 0.5)) *
        smoothstep(end + 0.08, end - 0.35, along) *
        smoothstep(1, 0.55, aside) *
        mix(1, 0.55 + strand, smoothstep(0.4, 0.9, along));
      const alpha = 255 * (lock ? rise * point * smoothstep(0.04, -0.16, aside - 0.95) : thin);
      image.data.set([light, light, light, alpha], 4 * (y * size + x));
    }
  }
  return image;
}

/**
 * Paints `LOCK_COUNT` locks side by side, with the root at the bottom. The first three are for the hairline
 * and start sooner. The last two are cropped hair.
 */
function paintSwept(): ImageData {
  const [size, high] = [512, 256];
  const image = new ImageData(size, high);
  for (let x = 0; x < size; x++) {
    const lock = Math.floor((x * LOCK_COUNT) / size);
    const aside = Math.abs(2 * ((x * LOCK_COUNT) / size - lock) - 1);
    const strand = noise(x / 2.6, 29);
    const tone = 0.15 * noise(lock * 3.3, 7) + 0.3 * noise(x / 9, 11) + 0.6 * noise(x / 2.6, 17);
    for (let y = 0; y < high; y++) {
      const along = (1 - (y + 0.5) / high) / 0.97;
      const ring = 0.35 * Math.exp(-(((along - 0.5 - 0.1 * tone) / 0.22) ** 2));
      const light = 110 * (0.85 + 0.2 * along + 0.6 * (tone + 0.25 * noise(x / 3, along * 7)) + ring);
      const wide = 1 - 0.9 * along ** 2.5;
      const end = 0.76 + 0.36 * strand - 0.2 * aside;
      if (lock >= 6) {
        // Cropped hair: single hairs, which get fewer towards the end.
        const start = 0.6 * (noise(x / 1.5, 61) + 0.5);
        const few = lock === 7 ? 0.1 : -0.12;
        const hairs = noise(x / 2.2 + 1.2 * noise(along * 2, 5), 71 + along * 1.5);
        const tone = 130 * (1 + 1.2 * noise(x / 2.6, 83));
        const alpha =
          255 *
          smoothstep(few, few + 0.2, hairs) *
          smoothstep(start, start + 0.15, along) *
          smoothstep(start + 0.6, start + 0.35, along) *
          smoothstep(1, 0.6, aside);
        image.data.set([tone, tone, tone, alpha], 4 * (y * size + x));
        continue;
      }
      const alpha =
        255 *
        smoothstep(0.04, -0.2, aside - wide) *
        smoothstep(end + 0.05, end - 0.05, along) *
        (lock < 3
          ? smoothstep(-0.02, 0.2, along - 0.25 * (noise(x / 1.4, 41) + 0.4))
          : smoothstep(0, 0.35, along - 0.2 * (strand + 0.5)));
      image.data.set([light, light, light, alpha], 4 * (y * size + x));
    }
  }
  return image;
}

/**
 * Paints `LOCK_COUNT` curls side by side, with the root at the bottom. They get lighter towards their tips.
 */
function paintCurls(): ImageData {
  const [size, high] = [512, 256];
  const image = new ImageData(size, high);
  for (let x = 0; x < size; x++) {
    const lock = Math.floor((x * LOCK_COUNT) / size);
    const across = 2 * ((x * LOCK_COUNT) / size - lock) - 1;
    for (let y = 0; y < high; y++) {
      const along = (1 - (y + 0.5) / high) / 0.96;
      const turn = 2 * Math.PI * (3 + 0.3 * (lock % 4)) * along ** 0.9 + 2.4 * lock;
      const aside = across - (lock < 2 ? 0.12 : 0.36) * Math.sin(turn);
      const wide =
        0.56 * Math.min(1, (lock < 2 ? 1 : 0.1) + 4.5 * along) * (1 - along ** 5) + 0.08 * Math.cos(2 * turn);
      // Each turn of a curl is bright at the front and dark at the back.
      const bow = Math.cos(turn + 2.2 * aside);
      const strand =
        0.6 * noise(3 * along + 13 * lock, 3 + 9 * aside + 2 * along) +
        0.7 * noise(4 * along + 7 * lock, 3 + 21 * aside + 3 * along);
      const light =
        110 * ((lock < 2 ? 1 : 0.75) + 0.5 * along + 0.25 * bow + 0.6 * strand - 0.15 * (aside / 0.7) ** 2);
      // The first two curls are for the hairline: single hairs, with skin between them.
      const start = 0.2 + 0.4 * (noise(x / 1.4, 61) + 0.5) + 0.15 * aside ** 2;
      const root = lock < 2 ? smoothstep(start, start + 0.35, along) : 1;
      const alpha = 255 * root * smoothstep(0.05, -0.15, Math.abs(aside) - wide + 0.3 * strand);
      image.data.set([light, light, light, alpha], 4 * (y * size + x));
    }
  }
  return image;
}

const PAINTERS = { bob: paintStrands, curls: paintCurls, quiff: paintSwept };

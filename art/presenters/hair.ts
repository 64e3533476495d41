import { type Body, clamp, mix, step } from './body.ts';
import type { Field, Human, Place, Points } from './human.ts';
import { normalsOf, type Surface, trianglesOf } from './mesh.ts';
import { type Model, uvsOf } from './model.ts';
import { noise, recolour } from './paint.ts';
import type { Person } from './people.ts';
import { growHair, type Grown, LOCKS, type Style } from './styles.ts';

export interface Hair extends Surface, Grown {}

export function buildHair(human: Human, body: Body, style: Style): Hair {
  const grown = growHair(human, body, style);
  const triangles = trianglesOf(grown.faces);
  const { head } = body.joints;
  const centre: Place = [0, head[1] + 0.55, head[2] - 0.1];
  const normals = rounded(grown.points, normalsOf(grown.points, triangles), centre, style === 'bob');
  return { ...grown, triangles, normals };
}

/** Light falls on hair as on the head below, more than on each strand. */
function rounded(points: Points, normals: Points, centre: Place, isSmooth: boolean): Points {
  const soft = new Float64Array(points.length);
  for (let i = 0; i < points.length; i += 3) {
    const out = [0, 1, 2].map((k) => points[i + k] - centre[k]);
    // What hangs down is lit from the side.
    out[1] = Math.max(out[1], 0.2 * out[1]);
    const far = Math.hypot(...out);
    const side = clamp((5 / far) * out.reduce((sum, value, k) => sum + value * normals[i + k], 0), -1, 1);
    // What is seen from within, below the ears, faces the other way.
    const way = isSmooth && side < -0.9 && points[i + 1] < centre[1] ? -1 : 1;
    const mixed = out.map((value, k) => way * (0.5 * side * normals[i + k] + (0.5 * value) / far));
    soft.set(
      mixed.map((value) => value / Math.hypot(...mixed)),
      i,
    );
  }
  return soft;
}

/** Smooth hair is shaded as a whole: locks that dip under their neighbours would be dark specks. */
function evened(light: Field, points: Points): Field {
  const REACH = 0.16;
  const cells = new Map<string, number[]>();
  const cellOf = (i: number) => [0, 1, 2].map((k) => Math.floor(points[3 * i + k] / REACH));
  light.forEach((_, i) => {
    const id = cellOf(i).join(' ');
    cells.set(id, [...(cells.get(id) ?? []), i]);
  });
  const around = [-1, 0, 1];
  return light.map((_, i) => {
    const [x, y, z] = cellOf(i);
    let [sum, weight] = [0, 0];
    for (const dx of around)
      for (const dy of around)
        for (const dz of around)
          for (const j of cells.get(`${x + dx} ${y + dy} ${z + dz}`) ?? []) {
            const apart = Math.hypot(...[0, 1, 2].map((k) => points[3 * i + k] - points[3 * j + k]));
            const share = Math.max(0, 1 - apart / REACH);
            sum += share * light[j];
            weight += share;
          }
    return sum / weight;
  });
}

export async function addHair(
  model: Model,
  hair: Hair,
  { style, colour, contrast }: Person['hair'],
  light: Field,
) {
  const strands = PICTURES[style]();
  const isSmooth = style !== 'curls';
  const shade = isSmooth ? evened(light, hair.points) : light;
  const look = {
    colour: [0.42, 0.42, 0.42],
    picture: await model.picture(recolour(strands, colour, contrast), 0.9),
    isLit: true,
  };
  const highest = hair.points.reduce((most, value, i) => (i % 3 === 1 ? Math.max(most, value) : most), 0);
  // It is dark within, behind the neck.
  const within = (i: number) => {
    const [x, y, z] = hair.points.subarray(3 * i, 3 * i + 3);
    const least = mix(0.6, 1, step(0.35, 0.8, Math.abs(x)));
    return style === 'bob' && z < 0.4 ? mix(1, least, step(highest - 1, highest - 1.6, y)) : 1;
  };
  const whole = {
    ...hair,
    // Curls behind the neck are seen from within, where they face the camera.
    normals: hair.normals.map((value, i) => (!isSmooth && i % 3 === 2 ? Math.abs(value) : value)),
    uvs: uvsOf(hair.faces),
    isLit: true,
    light: shade.map((value, i) => within(i) * (0.62 + 0.38 * value ** 0.8)),
  };
  // Cut out for its body, and once more blended for soft edges. What is blended has one side: two would be drawn one
  // after the other, each by a program of its own.
  const body = model.material('hair', { ...look, mode: 'MASK', cutoff: 0.6, isTwoSided: !isSmooth });
  const soft = model.material('hair_soft', { ...look, mode: 'BLEND' });
  if (!hair.low) return model.add('hair', { ...whole, materials: [body, soft] });
  const low = trianglesOf(hair.faces.slice(0, hair.low)).length;
  model.add('hair', {
    ...whole,
    triangles: whole.triangles.slice(0, low),
    uvs: whole.uvs.slice(0, low),
    materials: [body],
  });
  model.add('hair_soft', {
    ...whole,
    triangles: whole.triangles.slice(low),
    uvs: whole.uvs.slice(low),
    materials: [soft],
  });
}

/** Smooth locks side by side, from root to tip: their strands end one by one */
function paintStrands(): ImageData {
  const size = 512;
  const image = new ImageData(size, size);
  for (let x = 0; x < size; x++) {
    const lock = Math.floor((x * LOCKS) / size);
    const aside = Math.abs(2 * ((x * LOCKS) / size - lock) - 1);
    const strand = noise(x / 2.6, 29);
    const tone = 0.2 * noise(lock * 3.3, 7) + 0.3 * noise(x / 9, 11) + 0.6 * noise(x / 2.6, 17);
    for (let y = 0; y < size; y++) {
      const along = (1 - (y + 0.5) / size) / 0.97;
      const wave = 0.25 * noise(x / 3, along * 9);
      // The light of the room lies round the head like a ring, and again where hair turns in.
      const gleam = (at: number, wide: number) => Math.exp(-(((along - at - 0.1 * tone) / wide) ** 2));
      // Where it parts, it lies in its own shade.
      const root = 0.85 + 0.15 * step(0.01, 0.06, along);
      const lit =
        1 +
        0.4 * along +
        0.4 * along ** 4 +
        0.9 * gleam(0, 0.16) +
        1.3 * gleam(0.36, 0.17) +
        gleam(0.74, 0.18);
      const light =
        110 *
        (lock
          ? root * (lit + 0.6 * (tone + wave)) * (1.1 - 0.3 * aside ** 2)
          : 1.6 + 0.5 * along ** 2 + 0.6 * gleam(0.5, 0.2) + 0.9 * (tone + wave));
      // All end in points: the first four, beside the face, in finer ones.
      const wide = 1.15 * (1 - along ** (lock < 2 ? 4 : lock < 4 ? 8 : 24)) ** 0.8;
      const edge = lock < 4 ? 0.08 : 0.03;
      const ragged = lock < 4 ? 0.35 : 0.12;
      const point = step(edge, -edge, aside - wide + ragged * (strand + 0.5) * along ** 4);
      const soft = lock < 4 ? 0.14 : 0.05;
      const rise = step(0, soft, along - 0.7 * soft * (strand + 0.5));
      // The first, at the hairline, is of single hairs that end softly, one by one.
      const end = 0.93 + 0.22 * noise(x / 1.7, 43) - 0.12 * aside ** 2;
      const thin =
        step(0, 0.3, along - 0.25 * (strand + 0.5)) *
        step(end + 0.08, end - 0.35, along) *
        step(1, 0.55, aside) *
        mix(1, 0.55 + strand, step(0.4, 0.9, along));
      const alpha = 255 * (lock ? rise * point * step(0.04, -0.16, aside - 0.95) : thin);
      image.data.set([light, light, light, alpha], 4 * (y * size + x));
    }
  }
  return image;
}

/** Locks side by side that begin and end strand by strand: the first three, at the hairline, sooner; the last two are cropped */
function paintSwept(): ImageData {
  const [size, high] = [512, 256];
  const image = new ImageData(size, high);
  for (let x = 0; x < size; x++) {
    const lock = Math.floor((x * LOCKS) / size);
    const aside = Math.abs(2 * ((x * LOCKS) / size - lock) - 1);
    const strand = noise(x / 2.6, 29);
    const tone = 0.15 * noise(lock * 3.3, 7) + 0.3 * noise(x / 9, 11) + 0.6 * noise(x / 2.6, 17);
    for (let y = 0; y < high; y++) {
      const along = (1 - (y + 0.5) / high) / 0.97;
      const ring = 0.35 * Math.exp(-(((along - 0.5 - 0.1 * tone) / 0.22) ** 2));
      const light = 110 * (0.85 + 0.2 * along + 0.6 * (tone + 0.25 * noise(x / 3, along * 7)) + ring);
      const wide = 1 - 0.9 * along ** 2.5;
      const end = 0.76 + 0.36 * strand - 0.2 * aside;
      if (lock >= 6) {
        // Single hairs, fewer where they end
        const start = 0.6 * (noise(x / 1.5, 61) + 0.5);
        const few = lock === 7 ? 0.1 : -0.12;
        const hairs = noise(x / 2.2 + 1.2 * noise(along * 2, 5), 71 + along * 1.5);
        const tone = 130 * (1 + 1.2 * noise(x / 2.6, 83));
        const alpha =
          255 *
          step(few, few + 0.2, hairs) *
          step(start, start + 0.15, along) *
          step(start + 0.6, start + 0.35, along) *
          step(1, 0.6, aside);
        image.data.set([tone, tone, tone, alpha], 4 * (y * size + x));
        continue;
      }
      const alpha =
        255 *
        step(0.04, -0.2, aside - wide) *
        step(end + 0.05, end - 0.05, along) *
        (lock < 3
          ? step(-0.02, 0.2, along - 0.25 * (noise(x / 1.4, 41) + 0.4))
          : step(0, 0.35, along - 0.2 * (strand + 0.5)));
      image.data.set([light, light, light, alpha], 4 * (y * size + x));
    }
  }
  return image;
}

/** Locks side by side that wind round themselves, lighter towards their tips */
function paintCurls(): ImageData {
  const [size, high] = [512, 256];
  const image = new ImageData(size, high);
  for (let x = 0; x < size; x++) {
    const lock = Math.floor((x * LOCKS) / size);
    const across = 2 * ((x * LOCKS) / size - lock) - 1;
    for (let y = 0; y < high; y++) {
      const along = (1 - (y + 0.5) / high) / 0.96;
      const turn = 2 * Math.PI * (3 + 0.3 * (lock % 4)) * along ** 0.9 + 2.4 * lock;
      const aside = across - (lock < 2 ? 0.12 : 0.36) * Math.sin(turn);
      const wide =
        0.56 * Math.min(1, (lock < 2 ? 1 : 0.1) + 4.5 * along) * (1 - along ** 5) + 0.08 * Math.cos(2 * turn);
      // Each turn comes forward into the light, and goes back into the shade of the one above.
      const bow = Math.cos(turn + 2.2 * aside);
      const strand =
        0.6 * noise(3 * along + 13 * lock, 3 + 9 * aside + 2 * along) +
        0.7 * noise(4 * along + 7 * lock, 3 + 21 * aside + 3 * along);
      const light =
        110 * ((lock < 2 ? 1 : 0.75) + 0.5 * along + 0.25 * bow + 0.6 * strand - 0.15 * (aside / 0.7) ** 2);
      // The first two grow from the hairline, hair by hair, so finely that skin shows between them.
      const start = 0.2 + 0.4 * (noise(x / 1.4, 61) + 0.5) + 0.15 * aside ** 2;
      const root = lock < 2 ? step(start, start + 0.35, along) : 1;
      const alpha = 255 * root * step(0.05, -0.15, Math.abs(aside) - wide + 0.3 * strand);
      image.data.set([light, light, light, alpha], 4 * (y * size + x));
    }
  }
  return image;
}

const PICTURES = { bob: paintStrands, curls: paintCurls, quiff: paintSwept };

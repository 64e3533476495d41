// Extracts the data that the presenters need from the base model, a free 3D model of a human. README.md
// describes when.
// node art/presenters/gather.mjs <folder of the unpacked package>
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { runnerImport } from 'vite';

const source = process.argv[2];
if (!source) throw new Error('Name the folder of the unpacked data');
const to = join(import.meta.dirname, 'human');
const json = (file) => JSON.parse(readFileSync(join(source, file), 'utf8'));
/**
 * The list is a TypeScript module, so Vite's runner loads it; configFile: false keeps the
 * project's own Vite settings out of this script.
 */
const { needs } = (await runnerImport(join(import.meta.dirname, 'needs.ts'), { configFile: false })).module;

/**
 * The co-host is visible only down to the upper arms and the chest. Points below this height are left out.
 */
const LOWEST = 1.9;
const model = json('public/data/models/human_full_size.json');
const COUNT = model.vertices.length / 3;
const isSeen = (at) => model.vertices[3 * at + 1] > LOWEST && Math.abs(model.vertices[3 * at]) < 4.6;

const parts = [];
const entries = {};
let length = 0;
/**
 * Appends a typed array's bytes and notes its place in entries. `at` counts bytes from the start
 * of the first array, while `length` counts values. Padding keeps each start a multiple of 4:
 * three 16-bit values take 6 bytes, get a gap of 2, and the next array starts 8 bytes later.
 */
const put = (name, values, more) => {
  const bytes = Buffer.from(values.buffer, values.byteOffset, values.byteLength);
  const gap = (4 - (bytes.length % 4)) % 4;
  entries[name] = { type: values.constructor.name, at: length, length: values.length, ...more };
  parts.push(bytes, Buffer.alloc(gap));
  length += bytes.length + gap;
};

/** Stores each face of a mesh as four point indexes and four texture coordinates. */
const putFaces = (name, data, isWanted) => {
  const [points, uvs] = [[], []];
  // A face takes ten numbers: one that is skipped, four point indexes, its material, and four
  // indexes into the texture coordinates.
  for (let i = 0; i < data.faces.length; i += 10) {
    const at = data.faces.slice(i + 1, i + 5);
    if (!isWanted(data.faces[i + 5], at)) continue;
    points.push(...at);
    // Coordinates are clamped to 0 to 1 and spread over 16 bits, so 0.5 becomes 32768 and 1.2
    // becomes 65535.
    for (const mark of data.faces.slice(i + 6, i + 10))
      uvs.push(...[0, 1].map((k) => Math.round(65535 * Math.min(1, Math.max(0, data.uvs[0][2 * mark + k])))));
  }
  put(`${name}/points`, Uint16Array.from(points));
  put(`${name}/uvs`, Uint16Array.from(uvs));
};

// Unseen points stay in too, because faces, shares and targets refer to points by their index in
// this list.
put('points', Float32Array.from(model.vertices));
const groups = model.materials.map(({ DbgName }) => DbgName);
for (const [name, group] of Object.entries({
  body: 'body',
  top: 'helper-tights',
  'eye-L': 'helper-l-eye',
  'eye-R': 'helper-r-eye',
})) {
  putFaces(name, model, (at, points) => groups[at] === group && points.every(isSeen));
}

const joints = Object.fromEntries(
  needs.joints.map((name) => [name, model.metadata.joint_pos_idxs[`${name}____head`]]),
);

const bones = model.bones.map(({ name }) => name.replace(/____.*/, ''));
for (const [name, pattern] of Object.entries(needs.shares)) {
  // A point's share is the summed weight of its matching bones, in one byte: 0.25 and 0.5 give
  // 0.75, stored as 191.
  const share = new Uint8Array(COUNT);
  for (let i = 0; i < COUNT; i++) {
    let sum = 0;
    for (let k = 0; k < 4; k++)
      if (pattern.test(bones[model.skinIndices[4 * i + k]])) sum += model.skinWeights[4 * i + k];
    share[i] = Math.round(255 * Math.min(1, sum));
  }
  put(`share/${name}`, share);
}

/**
 * The binary file has no names: a target's place in this sorted list tells where its block of
 * COUNT * 3 numbers starts.
 */
const names = Object.keys(json('src/json/targets/target-list.json').targets).toSorted();
const moves = readFileSync(join(source, 'public/data/targets/targets.bin'));
const shorts = new Int16Array(moves.buffer, moves.byteOffset, moves.length / 2);
for (const name of needs.targets) {
  const index = names.indexOf(`data/targets/${name}.target`);
  if (index < 0) throw new Error(`There is no target ${name}`);
  const all = shorts.subarray(index * COUNT * 3, (index + 1) * COUNT * 3);
  // Only seen points that move are kept: each index in `at` goes with three successive numbers in
  // `by`.
  const [at, by] = [[], []];
  for (let i = 0; i < COUNT; i++) {
    const move = all.subarray(3 * i, 3 * i + 3);
    if (!isSeen(i) || !move.some(Boolean)) continue;
    at.push(i);
    by.push(...move);
  }
  put(`target/${name}/at`, Uint16Array.from(at));
  put(`target/${name}/by`, Int16Array.from(by));
}

for (const path of needs.proxies) {
  const name = path.split('/').at(-1);
  const data = json(`public/data/proxies/${path}.json`);
  put(`proxy/${name}/refs`, Uint16Array.from(data.ref_vIdxs.flat()));
  put(`proxy/${name}/weights`, Float32Array.from(data.weights.flat()));
  put(`proxy/${name}/offsets`, Float32Array.from(data.offsets.flat()));
  // Every face is kept, since isSeen looks up points of the base model and these indexes count the
  // proxy's own.
  putFaces(`proxy/${name}`, data, () => true);
}

const head = Buffer.from(JSON.stringify({ joints, entries }));
/**
 * The file starts with the head's length in four bytes, then the head, then the arrays, so a
 * reader adds 4 plus that length to each `at`.
 */
const size = Buffer.alloc(4);
size.writeUInt32LE(head.length);
writeFileSync(join(to, 'human.bin'), Buffer.concat([size, head, ...parts]));
for (const [name, path] of Object.entries(needs.pictures))
  writeFileSync(join(to, `${name}.png`), readFileSync(join(source, 'public/data', path)));
console.log(`human.bin  ${Math.round((length + head.length) / 1024)} KB`);

import { CubeTexture, DataTexture, HalfFloatType } from 'three';
import data from './roomLight.json';

const HALF_FLOAT_ONE = 0x3c00;

/**
 * A softly lit room all around, as things of each roughness see it. It comes ready, because making it in the page takes
 * seconds where there is no graphics card.
 */
export function createRoomLight(): CubeTexture {
  const brightnesses = new Uint16Array(Uint8Array.from(atob(data), (letter) => letter.charCodeAt(0)).buffer);
  let offset = 0;
  const createFace = (size: number) => {
    const pixels = new Uint16Array(4 * size * size).fill(HALF_FLOAT_ONE);
    brightnesses.subarray(offset, (offset += size * size)).forEach((grey, i) => pixels.fill(grey, 4 * i, 4 * i + 3));
    return new DataTexture(pixels, size, size);
  };
  const createLevel = (size: number) => new CubeTexture(Array.from({ length: 6 }, () => createFace(size)));

  const light = createLevel(32);
  // The last one is never read: three.js counts one level less than it is given.
  light.mipmaps = [16, 8, 4].map(createLevel);
  light.generateMipmaps = false;
  light.isPMREMTexture = true;
  light.type = HalfFloatType;
  light.needsUpdate = true;
  return light;
}

import { CubeTexture, DataTexture, HalfFloatType } from 'three';
import data from './roomLight.json';

const ONE = 0x3c00;

/**
 * A softly lit room all around, as things of each roughness see it. It comes ready, because making it in the page takes
 * seconds where there is no graphics card.
 */
export function createRoomLight(): CubeTexture {
  const greys = new Uint16Array(Uint8Array.from(atob(data), (letter) => letter.charCodeAt(0)).buffer);
  let at = 0;
  const side = (size: number) => {
    const pixels = new Uint16Array(4 * size * size).fill(ONE);
    greys.subarray(at, (at += size * size)).forEach((grey, i) => pixels.fill(grey, 4 * i, 4 * i + 3));
    return new DataTexture(pixels, size, size);
  };
  const level = (size: number) => new CubeTexture(Array.from({ length: 6 }, () => side(size)));

  const light = level(32);
  // The last one is never read: three.js counts one level less than it is given.
  light.mipmaps = [16, 8, 4].map(level);
  light.generateMipmaps = false;
  light.isPMREMTexture = true;
  light.type = HalfFloatType;
  light.needsUpdate = true;
  return light;
}

import { CubeTexture, DataTexture, HalfFloatType } from 'three';
import data from './roomLight.json';

const HALF_FLOAT_ONE = 0x3c00;

/**
 * Creates the light of a softly lit room, as an environment map for three.js. Its data comes from a file:
 * without a graphics card, calculating it takes seconds.
 */
export function createRoomLight(): CubeTexture {
  const brightnesses = new Uint16Array(Uint8Array.from(atob(data), (letter) => letter.charCodeAt(0)).buffer);
  let offset = 0;
  const createFace = (size: number) => {
    const pixels = new Uint16Array(4 * size * size).fill(HALF_FLOAT_ONE);
    brightnesses
      .subarray(offset, (offset += size * size))
      .forEach((grey, i) => pixels.fill(grey, 4 * i, 4 * i + 3));
    return new DataTexture(pixels, size, size);
  };
  const createMipLevel = (size: number) => new CubeTexture(Array.from({ length: 6 }, () => createFace(size)));

  const light = createMipLevel(32);
  // three.js uses one level less than it gets. So the last one, 4, is never read, but without it, 8 wouldn't
  // be read, either.
  light.mipmaps = [16, 8, 4].map(createMipLevel);
  light.generateMipmaps = false;
  light.isPMREMTexture = true;
  light.type = HalfFloatType;
  light.needsUpdate = true;
  return light;
}

/*
 * Renders one merged scene many times, with slightly shifted camera and lamps, and averages the
 * renders into a single picture. Each turn of the loop fills the shadow maps, then the surface
 * textures, and then adds the lit result to a floating-point sum. Smooth edges, soft shadows and
 * depth of field all come from that averaging. After the loop the sum passes through the optional
 * lens blur, two bloom passes and the output pass, which are read back as bytes. The passes share
 * one WebGL state, so the order in which blending, depth test and framebuffers are switched
 * matters.
 */
import { Vector3 } from 'three';
import type { MergedScene } from './mergeScene.ts';
import { createCamera } from './camera.ts';
import { createLampsForRender, colourToVector } from './lamps.ts';
import type { WebGl } from './webgl.ts';
import {
  BLOOM_FRAGMENT_SHADER,
  LENS_FRAGMENT_SHADER,
  LIGHT_FRAGMENT_SHADER,
  OUTPUT_FRAGMENT_SHADER,
  SCREEN_VERTEX_SHADER,
  SHADOW_FRAGMENT_SHADER,
  SHADOW_VERTEX_SHADER,
  SURFACE_VERTEX_SHADER,
  createSurfaceFragmentShader,
} from './shaders.ts';
import { DEFAULT_LIGHT, type Light, type Shot } from './shot.ts';

export interface RenderOptions {
  width: number;
  height: number;
  /** How many renders are averaged: 8 for a draft, 16 to 44 for the final picture. */
  averagedRenderCount: number;
}

/**
 * Returns a text that changes when a shader of the picture changes: the source code of all of them. It is
 * part of the picture's fingerprint, so that a changed shader renders the picture again.
 */
export const getShaderFingerprint = (shot: Pick<Shot, 'sky'>, mergedScene: MergedScene): string =>
  [
    SURFACE_VERTEX_SHADER,
    createSurfaceFragmentShader(false),
    SHADOW_VERTEX_SHADER,
    LIGHT_FRAGMENT_SHADER,
    OUTPUT_FRAGMENT_SHADER,
    BLOOM_FRAGMENT_SHADER,
    mergedScene.shadowlessMesh.index?.count ? createSurfaceFragmentShader(true) : '',
    shot.sky ? LENS_FRAGMENT_SHADER : '',
  ].join('');

/**
 * Steps of this angle, about 137.5 degrees, never repeat a direction, so points on a growing
 * radius spread evenly over a disc for whatever count is used.
 */
const GOLDEN_ANGLE = Math.PI * (3 - Math.sqrt(5));

/**
 * The square root gives each point the same share of the disc's area: radii go from 0.25 for the
 * first to 1 for the last. The 48 numbers fill the lens shader's `spots[16]`, whose third
 * component is the radius.
 */
const DISC_POINTS = Array.from({ length: 16 }, (_, i) => {
  const radius = Math.sqrt((i + 1) / 16);
  return [Math.cos(i * GOLDEN_ANGLE) * radius, Math.sin(i * GOLDEN_ANGLE) * radius, radius];
}).flat();

/**
 * Returns a function that renders a merged scene. The shaders are compiled only once, here. `art/README.md`
 * describes the steps under "How a picture is rendered".
 */
export function createRenderer(webgl: WebGl) {
  const { gl } = webgl;
  const surfaceProgram = webgl.createProgram(SURFACE_VERTEX_SHADER, createSurfaceFragmentShader(false));
  // Same vertex shader, but the fragment shader that may discard pixels. It is kept apart so that
  // opaque things don't pay for that.
  const shadowlessProgram = webgl.createProgram(SURFACE_VERTEX_SHADER, createSurfaceFragmentShader(true));
  const shadowProgram = webgl.createProgram(SHADOW_VERTEX_SHADER, SHADOW_FRAGMENT_SHADER);
  const lightProgram = webgl.createProgram(SCREEN_VERTEX_SHADER, LIGHT_FRAGMENT_SHADER);
  const outputProgram = webgl.createProgram(SCREEN_VERTEX_SHADER, OUTPUT_FRAGMENT_SHADER);
  const bloomProgram = webgl.createProgram(SCREEN_VERTEX_SHADER, BLOOM_FRAGMENT_SHADER);
  const lensProgram = webgl.createProgram(SCREEN_VERTEX_SHADER, LENS_FRAGMENT_SHADER);

  /** Returns the picture's RGBA bytes, row by row from the top. The colours aren't multiplied by alpha. */
  return (
    shot: Shot,
    mergedScene: MergedScene,
    { width, height, averagedRenderCount }: RenderOptions,
  ): Uint8ClampedArray<ArrayBuffer> => {
    // A shallow merge: a property given by the shot replaces the default one as a whole.
    const light: Light = { ...DEFAULT_LIGHT, ...shot.light };
    const camera = createCamera(shot, mergedScene.vertexPositions, width, height);
    const shadowCastingMesh = webgl.uploadMesh(mergedScene.shadowCastingMesh);
    const shadowlessMesh = webgl.uploadMesh(mergedScene.shadowlessMesh);
    // The third texture needs 32 bits, because its alpha packs three numbers from 0 to 15 into one
    // integer up to 15 + 240 + 3840 = 4095. Half floats hold whole numbers exactly only up to
    // 2048.
    const surfaceTarget = webgl.createRenderTarget(width, height, [gl.RGBA16F, gl.RGBA16F, gl.RGBA32F], true);
    const sumTarget = webgl.createRenderTarget(width, height, [gl.RGBA32F]);
    // The shadow map needs about as many pixels as the picture.
    const shadowMapSize = Math.min(1152, Math.max(256, Math.max(width, height) * 1.25));
    // Two depth-only targets, one for each lamp that the light shader knows. A further lamp would
    // get no shadow map.
    const shadowMaps = [0, 1].map(() => webgl.createRenderTarget(shadowMapSize, shadowMapSize, [], true));
    // The diagonal of the shadow bounds. It scales the shadow bias below, so that large scenes,
    // whose shadow pixels are coarser, get a larger one.
    const sceneSize = mergedScene.shadowBounds.isEmpty()
      ? 1
      : mergedScene.shadowBounds.getSize(new Vector3()).length();
    const lightUniforms = getLightUniforms(shot, light, width / height);

    for (let renderIndex = 0; renderIndex < averagedRenderCount; renderIndex++) {
      const lamps = createLampsForRender(light, mergedScene.shadowBounds, renderIndex, averagedRenderCount);
      // Both must be set again in every turn, because the light pass of the turn before leaves
      // blending on.
      gl.enable(gl.DEPTH_TEST);
      gl.disable(gl.BLEND);
      lamps.forEach((lamp, i) => {
        const shadowMap = shadowMaps[i];
        if (!shadowMap) return;
        gl.bindFramebuffer(gl.FRAMEBUFFER, shadowMap.framebuffer);
        gl.viewport(0, 0, shadowMapSize, shadowMapSize);
        gl.clear(gl.DEPTH_BUFFER_BIT);
        shadowProgram.use({ eye: lamp.shadowMapMatrix });
        shadowCastingMesh.draw();
      });
      gl.bindFramebuffer(gl.FRAMEBUFFER, surfaceTarget.framebuffer);
      gl.viewport(0, 0, width, height);
      // Zero alpha in the normal texture marks a pixel without a surface. The surface shader
      // writes at least 1 there, and the light shader takes anything below 0.5 for background.
      gl.clearColor(0, 0, 0, 0);
      gl.clear(gl.COLOR_BUFFER_BIT | gl.DEPTH_BUFFER_BIT);
      // Grows with the square root, so the samples cover the disc evenly. With 16 renders it runs
      // from 0.18 to 0.98.
      const spread = Math.sqrt((renderIndex + 0.5) / averagedRenderCount);
      const pixelOffset = [
        Math.cos(renderIndex * GOLDEN_ANGLE) * spread * 0.72,
        Math.sin(renderIndex * GOLDEN_ANGLE) * spread * 0.72,
      ] as const;
      // Uses the same radius as the pixel offset but another angle, so that the position on the
      // lens isn't tied to the direction of the shift within the pixel.
      const lensOffset = [
        Math.cos(renderIndex * 7.1 * GOLDEN_ANGLE) * spread,
        Math.sin(renderIndex * 7.1 * GOLDEN_ANGLE) * spread,
      ] as const;
      const cameraUniforms = {
        eye: camera.getMatrix(pixelOffset, lensOffset),
        camera: camera.position,
        turn: renderIndex,
        turns: averagedRenderCount,
      };
      // Both meshes share one depth buffer, so the nearest surface wins at each pixel. The second
      // mesh was left out of the shadow maps above.
      surfaceProgram.use(cameraUniforms);
      shadowCastingMesh.draw();
      shadowlessProgram.use(cameraUniforms);
      shadowlessMesh.draw();
      gl.enable(gl.BLEND);
      // Adds each lit render to the sum without weights. The division by the number of renders
      // comes in later passes. Blending may start only here, or the surface textures would be
      // mixed too.
      gl.blendFunc(gl.ONE, gl.ONE);
      const [toneTexture, normalTexture, positionTexture] = surfaceTarget.textures;
      const [shadow0, shadow1] = shadowMaps.map((shadowMap) => shadowMap.depthTexture);
      if (!toneTexture || !normalTexture || !positionTexture || !shadow0 || !shadow1)
        throw new Error('Targets are missing');
      // Reflections are computed in every third render only and scaled up to make up for it. With
      // 16 renders these are 1, 4, 7, 10 and 13, each times 16 / 5 = 3.2, which again adds up to
      // 16. The bias lifts a point off its surface before the shadow lookup, so that it doesn't
      // shade itself: a scene size of 4 and a map of 800 give 0.01.
      webgl.drawWholeTarget(lightProgram, sumTarget, {
        ...lightUniforms,
        tones: toneTexture,
        normals: normalTexture,
        places: positionTexture,
        shadow0,
        shadow1,
        lamp: lamps.flatMap((lamp) => lamp.shadowMapMatrix.elements),
        lampFrom: lamps.flatMap((lamp) => lamp.direction.toArray()),
        lampColour: lamps.flatMap((lamp) => lamp.colour.toArray()),
        bias: (sceneSize / shadowMapSize) * 1.6 + 0.002,
        // Blur the shadows' edges only in pictures with a sky. Stickers have no sky. They are averaged from
        // more renders, which already softens the shadows.
        spread: shot.sky ? camera.focusDistance * 0.007 : 0,
        lens: [camera.aperture * height, camera.focusDistance],
        turn: renderIndex,
        camera: camera.position,
        polish: renderIndex % 3 === 1 ? averagedRenderCount / Math.ceil((averagedRenderCount - 1) / 3) : 0,
      });
    }

    // From here on each pass must replace its target's content, not add to it.
    gl.disable(gl.BLEND);
    const bloomTargets = [1, 2].map(() =>
      webgl.createRenderTarget(Math.ceil(width / 4), Math.ceil(height / 4), [gl.RGBA16F]),
    );
    const outputTarget = webgl.createRenderTarget(width, height, [gl.RGBA8]);
    const sumTexture = sumTarget.textures[0];
    // Only with a sky does the sum's alpha carry the size of the lens blur. Without one it is the
    // real opacity, which the lens pass would misread.
    const lensTargets = shot.sky ? [webgl.createRenderTarget(width, height, [gl.RGBA32F])] : [];
    if (sumTexture)
      for (const target of lensTargets)
        webgl.drawWholeTarget(lensProgram, target, {
          from: sumTexture,
          count: averagedRenderCount,
          spots: DISC_POINTS,
        });
    // The lens pass writes a sum again, with the render count as alpha, so the later passes can
    // divide either texture by the same count.
    const finalSum = lensTargets[0]?.textures[0] ?? sumTexture;
    const [first, second] = bloomTargets;
    if (!finalSum || !first?.textures[0] || !second?.textures[0]) throw new Error('Targets are missing');
    // Ties the glow to the longer side: 1 at 640 pixels, 2 at 1280. So it covers the same part of
    // the picture at any size.
    const blur = Math.max(width, height) / 640;
    // Only what exceeds 1.25 in the average glows: a channel of 1.5 contributes 0.25.
    const brightPartUniforms = { divide: averagedRenderCount, floor_: 1.25 };
    webgl.drawWholeTarget(bloomProgram, first, {
      ...brightPartUniforms,
      from: finalSum,
      step_: [(blur * 3) / width, 0],
    });
    // The first pass has already divided and cut off the dark part, so doing either again would
    // weaken the glow.
    webgl.drawWholeTarget(bloomProgram, second, {
      divide: 1,
      floor_: 0,
      from: first.textures[0],
      step_: [0, (blur * 3) / height],
    });
    // A larger `join` makes the smoothing stricter. For neighbours that differ by 0.01 in one
    // channel, 55 gives a weight of 0.99, while 1e5 gives almost 0, which keeps the edges of
    // pictures without a sky crisp.
    webgl.drawWholeTarget(outputProgram, outputTarget, {
      sum: finalSum,
      bloom: second.textures[0],
      count: averagedRenderCount,
      bloomPower: 0.5,
      join: shot.sky ? 55 : 1e5,
    });
    const bytes = new Uint8ClampedArray(width * height * 4);
    // Reads from the framebuffer that is bound, so the output pass must be the last draw before
    // this. The `Uint8Array` is a view of the same memory, so `bytes` is filled directly.
    gl.readPixels(0, 0, width, height, gl.RGBA, gl.UNSIGNED_BYTE, new Uint8Array(bytes.buffer));
    // Everything made for this picture is freed, after the pixels are read. The programs stay for
    // the next call.
    webgl.deleteResources(
      shadowCastingMesh,
      shadowlessMesh,
      surfaceTarget,
      sumTarget,
      ...shadowMaps,
      ...bloomTargets,
      ...lensTargets,
      outputTarget,
    );
    return flipRows(bytes, width, height);
  };
}

function getLightUniforms(shot: Shot, light: Light, aspect: number) {
  const sky = shot.sky ?? [];
  // The shader's array has a fixed length of five, so the last colour is repeated: two colours
  // become one, two, two, two, two, and `skies` says that two count. Without a sky all are black
  // and `skies` is 0, which leaves the background transparent.
  const colours = Array.from({ length: 5 }, (_, i) =>
    colourToVector(sky[Math.min(i, sky.length - 1)] ?? '#000000'),
  );
  const { halo, haze } = shot;
  // Every uniform needs a value, even for effects that are off. A missing halo gets strength 0,
  // and a missing haze gets a maximum of 0.
  return {
    key: new Vector3(...light.sun).normalize(),
    keyColour: colourToVector(light.sunColour),
    rim: new Vector3(...light.rimFrom).normalize(),
    rimColour: colourToVector(light.rim, light.rimPower),
    skyColour: colourToVector(light.sky, light.skyPower),
    groundColour: colourToVector(light.ground, light.skyPower),
    sky: colours.flatMap((colour) => colour.toArray()),
    skies: Math.min(5, sky.length),
    halo: halo ? [halo.at[0], halo.at[1], halo.size, 1] : [0, 0, 1, 0],
    haloColour: colourToVector(halo?.colour ?? '#000000'),
    haze: haze ? [haze.from, haze.to, haze.most ?? 1, 0] : [1e6, 2e6, 0, 0],
    hazeColour: colourToVector(haze?.colour ?? '#000000'),
    aspect,
  };
}

function flipRows(bytes: Uint8ClampedArray<ArrayBuffer>, width: number, height: number) {
  const flipped = new Uint8ClampedArray(bytes.length);
  const row = width * 4;
  // WebGL delivers the bottom row first. With three rows, row 0 moves to place 2 and row 1 stays.
  for (let y = 0; y < height; y++)
    flipped.set(bytes.subarray(y * row, (y + 1) * row), (height - 1 - y) * row);
  return flipped;
}

import { mergeMeshesForRendering, type MergedScene, computeFingerprint } from './mergeScene.ts';
import { getCroppedPictureSize, projectToPicture } from './camera.ts';
import { createRenderer, getShaderFingerprint } from './renderer.ts';
import { loadGameHudImages, drawGameHud } from './gameHud.ts';
import { encodePicture, encodeTrueColourPng, type RenderedImage } from './encodePicture.ts';
import { encodeIcoFile, type IcoImage } from './encodeIcoFile.ts';
import { encodeAsGlb } from './model.ts';
import { photographModel } from './modelPhoto.ts';
import { addPaperRim } from './paperRim.ts';
import { createWebGl } from './webgl.ts';
import type { Picture, Pictures, Shot } from './shot.ts';

/** A text that changes when the picture's scene, settings or shaders change. */
type Fingerprint = string;
type StoredFingerprint = Fingerprint;
type RenderCount = number;
type MaxWidth = number;
type ReturnsOnlyFingerprint = boolean;
/** The bytes of an image or model file, as base64. */
type FileAsBase64 = string;
type ModelPreviewAsBase64 = string;

/** What `scripts/art.mjs` sends to the page. */
export interface RenderRequest {
  /** The picture's group and name, such as `puddle/wave` or `covers/pony-derby/wide`. */
  id: string;
  /** The stored fingerprint. If the scene still has the same one, it isn't rendered. */
  known?: StoredFingerprint;
  /** Accepts the picture as it is: it isn't rendered, and only its new fingerprint is returned. */
  accept?: ReturnsOnlyFingerprint;
  /** How many renders are averaged. By default, `getRenderCount` decides this for each picture. */
  turns?: RenderCount;
  /** In pixels, for drafts. */
  widest?: MaxWidth;
}

/** What the page returns to `scripts/art.mjs`. */
export interface RenderResult {
  file: string;
  /** See `computeFingerprint`. Empty for models. */
  print: Fingerprint;
  /** The finished picture or model. Missing if nothing has changed. */
  bytes?: FileAsBase64;
  /** For models: a PNG that shows the model. */
  photo?: ModelPreviewAsBase64;
  seconds: number;
}

const getWidth = ({ size }: Picture) => (typeof size === 'number' ? size : size[0]);

function limitWidth(size: Picture['size'], maxWidth = Infinity): Picture['size'] {
  if (typeof size === 'number') return Math.min(size, maxWidth);
  const scale = Math.min(1, maxWidth / size[0]);
  return [Math.round(size[0] * scale), Math.round(size[1] * scale)];
}

/** How many renders are averaged. Large pictures need fewer, because noise in single pixels isn't visible. */
const getRenderCount = ({ size, turns }: Picture) => turns ?? (Math.max(...[size].flat()) > 700 ? 16 : 44);

interface DrawnScene {
  shot: Shot;
  mergedScene: MergedScene;
}

function encodeBase64(bytes: Uint8Array): string {
  let text = '';
  for (let i = 0; i < bytes.length; i += 32768) text += String.fromCharCode(...bytes.subarray(i, i + 32768));
  return btoa(text);
}

/**
 * Creates the object that `scripts/art.mjs` calls in a headless browser: it lists the pictures and renders
 * them.
 */
export function startPictureRenderer(groups: Record<string, Pictures>) {
  let renderPicture: ReturnType<typeof createRenderer> | undefined;

  /**
   * Draws the scene once, for both the fingerprint and the picture: drawing can take longer than rendering.
   */
  const drawScene = (picture: Picture, width: number) => {
    const shot = picture.draw(width);
    return { shot, mergedScene: mergeMeshesForRendering(shot.things, shot.view?.from) };
  };

  const renderImage = (
    { shot, mergedScene }: DrawnScene,
    { paper: paperRimWidth = 0 }: Pick<Picture, 'paper'>,
    size: Picture['size'],
    averagedRenderCount: number,
  ): RenderedImage => {
    renderPicture ??= createRenderer(createWebGl());
    const [width, height] =
      typeof size === 'number' ? getCroppedPictureSize(shot, mergedScene.vertexPositions, size) : size;
    // Leave room for the paper rim, and one more pixel on each side for smooth edges.
    const shotWithMargin = {
      ...shot,
      ...(typeof size === 'number' && { fill: 1 - (2 * paperRimWidth + 3) / size }),
    };
    const pixels = renderPicture(shotWithMargin, mergedScene, { width, height, averagedRenderCount });
    return {
      pixels: paperRimWidth ? addPaperRim(pixels, width, height, paperRimWidth) : pixels,
      width,
      height,
    };
  };

  /**
   * Loads the display of a game's screenshot, which is drawn over the rendered scene. The icon beside the
   * counter is rendered separately, like a sticker.
   */
  const prepareGameHud = async ({ shot }: DrawnScene) => {
    const { display } = shot;
    if (!display) return;
    const things = [display.toy()];
    const counterIcon = {
      shot: { things, view: { from: [0, 1, 16], lens: 16 } as const },
      mergedScene: mergeMeshesForRendering(things),
    };
    const images = await loadGameHudImages(display);
    return {
      fingerprint: computeFingerprint(counterIcon.mergedScene, images.fileContentsForFingerprint),
      drawOver: (renderedImage: RenderedImage, averagedRenderCount: number) => {
        const size = Math.ceil(renderedImage.width / 8);
        const counterIconImage = renderImage(counterIcon, { paper: size / 36 }, size, averagedRenderCount);
        const bubbleTarget = projectToPicture(
          shot,
          display.strikes,
          renderedImage.width / renderedImage.height,
        );
        return drawGameHud(renderedImage, display, images, counterIconImage, bubbleTarget);
      },
    };
  };

  const renderIcon = async (picture: Picture, scenes: readonly DrawnScene[], averagedRenderCount: number) => {
    const icoImages: IcoImage[] = [];
    for (const [i, size] of (picture.sizes ?? []).entries()) {
      const scene = scenes[i];
      if (!scene) continue;
      const { pixels } = renderImage(scene, picture, [size, size], averagedRenderCount);
      icoImages.push({
        size,
        pixels,
        ...(size >= 64 && { png: await encodeTrueColourPng(pixels, size, size) }),
      });
    }
    return encodeIcoFile(icoImages);
  };

  const computePictureFingerprint = (picture: Picture, scenes: readonly DrawnScene[]) =>
    scenes
      .map(({ shot, mergedScene }) =>
        // JSON leaves out functions and undefined fields. The fingerprint contains the names of all other
        // fields: if one is renamed, the pictures that use it are rendered again.
        computeFingerprint(mergedScene, {
          settings: { ...shot, things: undefined },
          frame: picture,
          turns: getRenderCount(picture),
          with: getShaderFingerprint(shot, mergedScene),
        }),
      )
      .join('');

  return {
    list: () =>
      Object.entries(groups).flatMap(([group, all]) =>
        Object.entries(all).map(([name, { file }]) => ({ id: `${group}/${name}`, file })),
      ),
    async render({
      id,
      turns: requestedTurns,
      widest: maxWidth,
      known: storedFingerprint,
      accept: isFingerprintOnly,
    }: RenderRequest): Promise<RenderResult> {
      const start = performance.now();
      const group = id.slice(0, id.indexOf('/'));
      const picture = groups[group]?.[id.slice(group.length + 1)];
      if (!picture) throw new Error(`No picture is called ${id}`);
      const getElapsedSeconds = () => (performance.now() - start) / 1000;
      if ('createModel' in picture) {
        const bytes = await encodeAsGlb(picture);
        const photo = await photographModel(bytes, maxWidth ?? 480);
        return {
          file: picture.file,
          print: '',
          bytes: encodeBase64(bytes),
          photo: encodeBase64(photo),
          seconds: getElapsedSeconds(),
        };
      }
      const scenes = (picture.sizes ?? [getWidth(picture)]).map((width) => drawScene(picture, width));
      const [firstScene] = scenes;
      if (!firstScene) throw new Error(`${id} has no size`);
      const display = await prepareGameHud(firstScene);
      const fingerprint = computePictureFingerprint(picture, scenes) + (display?.fingerprint ?? '');
      if (isFingerprintOnly || fingerprint === storedFingerprint)
        return { file: picture.file, print: fingerprint, seconds: getElapsedSeconds() };
      const averagedRenderCount = requestedTurns ?? getRenderCount(picture);
      const renderFirstScene = () =>
        renderImage(firstScene, picture, limitWidth(picture.size, maxWidth), averagedRenderCount);
      const bytes = picture.sizes
        ? await renderIcon(picture, scenes, averagedRenderCount)
        : await encodePicture(
            display ? await display.drawOver(renderFirstScene(), averagedRenderCount) : renderFirstScene(),
            picture,
          );
      return {
        file: picture.file,
        print: fingerprint,
        bytes: encodeBase64(bytes),
        seconds: getElapsedSeconds(),
      };
    },
  };
}

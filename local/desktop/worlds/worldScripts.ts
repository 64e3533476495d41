import { randomUUID } from 'node:crypto';
import { type BytesConverter, createMessageCodec } from './messageCodec.ts';
import { createWorldBridge } from './createWorldBridge.ts';
import { reduceDrawing } from './reduceDrawing.ts';
import { disableDrawing } from './disableDrawing.ts';
import { getSchemes } from '../scheme/schemeUrls.ts';
import { guardPermissions } from './guardPermissions.ts';
import { convertFrameUrls } from './convertFrameUrls.ts';
import { initPageWorld } from './initPageWorld.ts';
import { disableAudio } from './disableAudio.ts';
import { type PreloadSetup, initPreloadWorld } from './initPreloadWorld.ts';
import { pauseEndlessAnimations } from './pauseEndlessAnimations.ts';

export const PRELOAD_WORLD = 'preload';
export const BINDING = 'toHost';
export const RECEIVER = 'fromHost';

/** These methods are missing in TypeScript's types. */
type Base64Bytes = Uint8Array & { toBase64(): string };
type Base64Reader = { fromBase64(text: string): Uint8Array };
const pageBytesConverter: BytesConverter = {
  toText: (bytes) => (bytes as Base64Bytes).toBase64(),
  toBytes: (text) => (Uint8Array as unknown as Base64Reader).fromBase64(text),
};

/**
 * Returns a function's source code, which a page can run. The function can't use anything from outside
 * itself.
 */
// oxlint-disable-next-line typescript/no-unsafe-function-type
const toSource = (code: Function): string => `(${code.toString()})`;

export interface PreloadOptions {
  /** The code of the preload script. Null if the page has none. */
  source: string | null;
  path: string;
  argv: string[];
  runsInSubFrames: boolean;
}

/**
 * Creates the two scripts that run in every frame before the page's own code: one in the page's world, one in
 * the preload script's.
 */
export const createWorldScripts = (preload: PreloadOptions): { page: string; preload: string } => {
  const setup: PreloadSetup = {
    connectEvent: randomUUID(),
    binding: BINDING,
    receiver: RECEIVER,
    runsInSubFrames: preload.runsInSubFrames,
    argv: preload.argv,
    platform: process.platform,
    versions: { ...process.versions } as Record<string, string>,
  };
  const bytes = `{ toText: ${toSource(pageBytesConverter.toText)}, toBytes: ${toSource(pageBytesConverter.toBytes)} }`;
  const preloadFunction =
    preload.source === null ? 'null' : `(require, module, exports, process) => {${preload.source}\n}`;
  const pageArguments = [
    JSON.stringify(setup.connectEvent),
    toSource(createWorldBridge),
    toSource(guardPermissions),
  ];
  const preloadArguments = [
    JSON.stringify(setup),
    `${toSource(createMessageCodec)}(${bytes})`,
    toSource(createWorldBridge),
    preloadFunction,
  ];
  const { ZANDERLOOP_DRAW: drawMode } = process.env;
  const isDrawingDisabled = drawMode === 'nothing';
  const savingScripts = [
    ...(drawMode ? [`${toSource(reduceDrawing)}(${isDrawingDisabled ? 200 : 40});`] : []),
    ...(isDrawingDisabled
      ? [disableDrawing, disableAudio, pauseEndlessAnimations].map((saveWork) => `${toSource(saveWork)}();`)
      : []),
  ];
  return {
    page: `${toSource(initPageWorld)}(${pageArguments.join(', ')});
${toSource(convertFrameUrls)}(${JSON.stringify(getSchemes())});
${savingScripts.join('\n')}`,
    preload: `${toSource(initPreloadWorld)}(${preloadArguments.join(', ')});
//# sourceURL=${preload.path || 'preload'}`,
  };
};

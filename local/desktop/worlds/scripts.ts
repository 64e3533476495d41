import { randomUUID } from 'node:crypto';
import { type BytesAsText, createMessageCodec } from './codec.ts';
import { createCrossing } from './crossing.ts';
import { drawLittle } from './drawLittle.ts';
import { drawNothing } from './drawNothing.ts';
import { declaredSchemes } from '../scheme/addresses.ts';
import { guardPage } from './guards.ts';
import { leadFrames } from './leadFrames.ts';
import { enterPageWorld } from './pageWorld.ts';
import { playNothing } from './playNothing.ts';
import { type PreloadSetup, enterPreloadWorld } from './preloadWorld.ts';
import { standStill } from './standStill.ts';

export const PRELOAD_WORLD = 'preload';
export const BINDING = 'toHost';
export const RECEIVER = 'fromHost';

/** Newer than the typings: the browser turns bytes into text by itself. */
type Base64Bytes = Uint8Array & { toBase64(): string };
type Base64Reader = { fromBase64(text: string): Uint8Array };
const bytesInPage: BytesAsText = {
  toText: (bytes) => (bytes as Base64Bytes).toBase64(),
  toBytes: (text) => (Uint8Array as unknown as Base64Reader).fromBase64(text),
};

/** A function that uses nothing from outside itself, as text that a page can run. */
// oxlint-disable-next-line typescript/no-unsafe-function-type
const source = (code: Function): string => `(${code.toString()})`;

export interface PreloadChoice {
  /** Text of the preload script, or null for a page without one. */
  source: string | null;
  path: string;
  argv: string[];
  inSubFrames: boolean;
}

/** The two scripts that run in every frame before its own code, one for each world. */
export const worldScripts = (preload: PreloadChoice): { page: string; preload: string } => {
  const setup: PreloadSetup = {
    door: randomUUID(),
    binding: BINDING,
    receiver: RECEIVER,
    inSubFrames: preload.inSubFrames,
    argv: preload.argv,
    platform: process.platform,
    versions: { ...process.versions } as Record<string, string>,
  };
  const bytes = `{ toText: ${source(bytesInPage.toText)}, toBytes: ${source(bytesInPage.toBytes)} }`;
  const body =
    preload.source === null ? 'null' : `(require, module, exports, process) => {${preload.source}\n}`;
  const pageArguments = [JSON.stringify(setup.door), source(createCrossing), source(guardPage)];
  const preloadArguments = [
    JSON.stringify(setup),
    `${source(createMessageCodec)}(${bytes})`,
    source(createCrossing),
    body,
  ];
  const { ZANDERLOOP_DRAW: draw } = process.env;
  const isUnseen = draw === 'nothing';
  const sparing = [
    ...(draw ? [`${source(drawLittle)}(${isUnseen ? 200 : 40});`] : []),
    ...(isUnseen ? [drawNothing, playNothing, standStill].map((spare) => `${source(spare)}();`) : []),
  ];
  return {
    page: `${source(enterPageWorld)}(${pageArguments.join(', ')});
${source(leadFrames)}(${JSON.stringify(declaredSchemes())});
${sparing.join('\n')}`,
    preload: `${source(enterPreloadWorld)}(${preloadArguments.join(', ')});
//# sourceURL=${preload.path || 'preload'}`,
  };
};

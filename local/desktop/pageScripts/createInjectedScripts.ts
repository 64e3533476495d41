import { randomUUID } from 'node:crypto';
import { type BytesConverter, createMessageCodec } from './messageCodec.ts';
import { shareFunctionsWithOtherScript } from './shareFunctionsWithOtherScript.ts';
import { limitFrameRateAndBlur } from './limitFrameRateAndBlur.ts';
import { disableDrawing } from './disableDrawing.ts';
import { getAppSchemes } from '../scheme/schemeUrls.ts';
import { addPermissionChecksToBrowserApis } from './addPermissionChecksToBrowserApis.ts';
import { convertIframeUrls } from './convertIframeUrls.ts';
import { connectPageToPreloadScript } from './connectPageToPreloadScript.ts';
import { disableAudio } from './disableAudio.ts';
import { type PreloadSetup, runPreloadScript } from './runPreloadScript.ts';
import { pauseEndlessAnimations } from './pauseEndlessAnimations.ts';

/** The name of the execution context in which preload scripts run. The browser calls contexts "worlds". */
export const PRELOAD_WORLD_NAME = 'preload';
/** The global function with which a preload script sends messages to the main process. */
export const SEND_FUNCTION_NAME = 'toHost';
/** The global function that the main process calls to send messages to a preload script. */
export const RECEIVE_FUNCTION_NAME = 'fromHost';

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
  code: string | null;
  scriptPath: string;
  argv: string[];
  runsInSubFrames: boolean;
}

/**
 * Creates the two scripts that the browser runs in every frame before the page's own code. They replace
 * Electron's preload mechanism: `pageScript` runs together with the page's own code, `preloadScript` in a
 * separate execution context.
 */
export const createInjectedScripts = (
  preloadOptions: PreloadOptions,
): { pageScript: string; preloadScript: string } => {
  const setup: PreloadSetup = {
    preloadReadyEventName: randomUUID(),
    sendFunctionName: SEND_FUNCTION_NAME,
    receiveFunctionName: RECEIVE_FUNCTION_NAME,
    runsInSubFrames: preloadOptions.runsInSubFrames,
    argv: preloadOptions.argv,
    platform: process.platform,
    versions: { ...process.versions } as Record<string, string>,
  };
  const bytesConverterCode = `{ toText: ${toSource(pageBytesConverter.toText)}, toBytes: ${toSource(pageBytesConverter.toBytes)} }`;
  const preloadFunctionCode =
    preloadOptions.code === null
      ? 'null'
      : `(require, module, exports, process) => {${preloadOptions.code}\n}`;
  const pageScriptArguments = [
    JSON.stringify(setup.preloadReadyEventName),
    toSource(shareFunctionsWithOtherScript),
    toSource(addPermissionChecksToBrowserApis),
  ];
  const preloadScriptArguments = [
    JSON.stringify(setup),
    `${toSource(createMessageCodec)}(${bytesConverterCode})`,
    toSource(shareFunctionsWithOtherScript),
    preloadFunctionCode,
  ];
  const { ZANDERLOOP_DRAW: drawMode } = process.env;
  const isDrawingDisabled = drawMode === 'nothing';
  const workSavingScripts = [
    ...(drawMode ? [`${toSource(limitFrameRateAndBlur)}(${isDrawingDisabled ? 200 : 40});`] : []),
    ...(isDrawingDisabled
      ? [disableDrawing, disableAudio, pauseEndlessAnimations].map((saveWork) => `${toSource(saveWork)}();`)
      : []),
  ];
  return {
    pageScript: `${toSource(connectPageToPreloadScript)}(${pageScriptArguments.join(', ')});
${toSource(convertIframeUrls)}(${JSON.stringify(getAppSchemes())});
${workSavingScripts.join('\n')}`,
    preloadScript: `${toSource(runPreloadScript)}(${preloadScriptArguments.join(', ')});
//# sourceURL=${preloadOptions.scriptPath || 'preload'}`,
  };
};

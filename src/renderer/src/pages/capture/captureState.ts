import { useEffect, useLayoutEffect, useState } from 'react';
import { isRecord } from '../../../../shared/fields.ts';
import type { SceneElement, StudioOverlaysReply } from '../../../../shared/records/studio.ts';
import { mergeSavedScene, placeOverlays } from '../../../../shared/scenes/elements.ts';
import { createFrameHost, type InvokeAnswer } from '../../../../shared/scenes/frameHost.ts';
import type { HostMessage } from '../../../../shared/scenes/frameMessages.ts';
import { createFrameTotals } from '../../../../shared/scenes/frameTotals.ts';
import { readWindowRoute } from '../../app/windowRoute.ts';
import { createStore, useStore } from '../../data/createStore.ts';
import { isSupportedLocale, loadFirstTexts } from '../../i18n/index.ts';

/** What the streaming software captures: an upright picture, as phones show it. */
export const STAGE = { width: 1080, height: 1920 };

interface Capture {
  /** "" while nothing is to be shown. */
  gameId: string;
  scene: readonly SceneElement[];
  /** Of the widgets. */
  locale: string;
  /** From the stage to the window. */
  scale: number;
}

const fitStage = () => Math.min(window.innerWidth / STAGE.width, window.innerHeight / STAGE.height);

const capture = createStore<Capture>({ gameId: '', scene: [], locale: 'en', scale: fitStage() }, follow);
export const useCapture = () => useStore(capture);

/** The launcher's language. It isn't chosen here: this page may share its settings with the launcher's own. */
function speak(locale: unknown) {
  if (typeof locale !== 'string') return;
  capture.change({ locale });
  // The page draws its words again when they are there.
  if (isSupportedLocale(locale)) void loadFirstTexts(locale).then(() => capture.change({}));
}

async function showGame(gameId: string) {
  const empty: SceneElement[] = [];
  capture.change({ gameId, scene: empty });
  if (gameId === '') return;
  const reply = (await window.desktop?.ipc.invoke('studio:get-overlays', gameId).catch(() => null)) as
    | Partial<StudioOverlaysReply>
    | null
    | undefined;
  // The streamer may have gone on to the next game.
  if (!reply || capture.get().gameId !== gameId) return;
  speak(reply.locale);
  // What Studio has handed over in the meantime is newer than what is saved.
  if (capture.get().scene !== empty) return;
  const placed = placeOverlays(gameId, reply.overlays ?? []);
  capture.change({ scene: mergeSavedScene(placed, reply.saved ?? null, 'Element') });
}

async function invoke(method: string): Promise<InvokeAnswer> {
  if (method !== 'bindings:get-images') return { ok: false, error: `unknown invoke: ${method}` };
  return { ok: true, result: await window.desktop?.ipc.invoke(method, '') };
}

/** The widgets and the sound engine. */
const frameElements = () => [...document.querySelectorAll('iframe')];

/** A frame that is only just coming or going hears nothing. */
const tellFrame = (frame: HTMLIFrameElement | undefined) => (message: HostMessage) =>
  frame?.contentWindow?.postMessage(message, '*');

const totals = createFrameTotals((ms, step) => void setTimeout(step, ms));

/** The address that an element's frame is to have: a new one, once its page has told what it has counted. */
export function useFrameAddress(id: string, address: string): string {
  const [shown, show] = useState(address);
  // At once: a page that is still loading would get the totals, and take them along.
  useLayoutEffect(() => {
    if (shown === address) return;
    const frame = frameElements().find(({ dataset }) => dataset.widget === id);
    totals.change(id, tellFrame(frame), () => show(address));
  }, [id, address, shown]);
  useEffect(() => () => totals.forget(id), [id]);
  return shown;
}

function follow() {
  const ipc = window.desktop?.ipc;
  if (!ipc) return () => {};
  const frames = createFrameHost({
    // The main process reads what a widget sends, as it does for every page.
    emit: (channel, args) => ipc.send(channel, ...(args as never)),
    invoke,
  });
  const hear = ({ source, data }: MessageEvent<unknown>) => {
    const frame = frameElements().find(({ contentWindow }) => contentWindow === source);
    if (!source || !frame) return;
    frames.hear(data, tellFrame(frame));
    if (frame.dataset.widget) totals.hear(frame.dataset.widget, data, tellFrame(frame));
  };
  const fit = () => capture.change({ scale: fitStage() });

  window.addEventListener('message', hear);
  window.addEventListener('resize', fit);
  // The window grows to its full size while the page is still getting ready.
  fit();
  const stops = [
    ipc.on('studio:layout-updated', (scene) => {
      if (Array.isArray(scene))
        capture.change({ scene: scene.filter(isRecord) as unknown as SceneElement[] });
    }),
    ipc.on('studio:set-game', (gameId) => void showGame(typeof gameId === 'string' ? gameId : '')),
    ipc.on('studio:locale', speak),
    ipc.on('studio:forward', (channel, ...args) => {
      const message = frames.forward(String(channel), args);
      for (const frame of frameElements()) {
        if (frame.dataset.widget) totals.forward(frame.dataset.widget, message, tellFrame(frame));
        else tellFrame(frame)(message);
      }
    }),
  ];
  void showGame(readWindowRoute(location.hash).gameId);
  return () => {
    window.removeEventListener('message', hear);
    window.removeEventListener('resize', fit);
    for (const stop of stops) stop();
  };
}

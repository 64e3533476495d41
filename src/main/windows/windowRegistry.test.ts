import { expect, test } from 'vitest';
import type { CaptureMode } from '../../shared/records/studio.ts';
import { createWindowRegistry, type OverlaySurface } from './windowRegistry.ts';

const windows = createWindowRegistry();

function openOverlay(mode: CaptureMode, soundFileUrlType: OverlaySurface['soundFileUrlType']) {
  const received: unknown[][] = [];
  const overlay: OverlaySurface = {
    kind: mode,
    soundFileUrlType,
    isOpen: () => true,
    setScene: (scene) => received.push(['scene', scene]),
    sendToWidgets: (...message) => received.push(message),
  };
  windows.overlaySurfaces.add(overlay);
  return { overlay, getReceived: () => received.splice(0) };
}

test('a surface that opens late gets the volume and the sounds, with URLs of its own kind', () => {
  const link = openOverlay('link', 'http');
  const game = openOverlay('game', 'file');
  windows.sendToOverlays('tiktok:viewers', { viewers: 3 });
  windows.sendToOverlaysIndividually(
    'sounds:config',
    ({ soundFileUrlType }) => ({ rules: [], soundFileUrlType }) as never,
  );
  windows.sendToOverlays('audio:sfxVolume', 0.4);
  windows.setScene('game', { elements: [] });
  expect(link.getReceived()).toEqual([
    ['tiktok:viewers', { viewers: 3 }],
    ['sounds:config', { rules: [], soundFileUrlType: 'http' }],
    ['audio:sfxVolume', 0.4],
  ]);
  expect(game.getReceived().at(-1)).toEqual(['scene', { elements: [] }]);

  windows.resendLastMessages(game.overlay);
  expect(game.getReceived()).toEqual([
    ['audio:sfxVolume', 0.4],
    ['sounds:config', { rules: [], soundFileUrlType: 'file' }],
  ]);
});

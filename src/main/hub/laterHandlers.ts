import type { Handlers } from './handlers.ts';

const nothing = () => {};

const noInGameOverlay = {
  on: false,
  gameRunning: false,
  gameId: null,
  showing: false,
  canvas: { width: 0, height: 0 },
};

/**
 * The channels whose concerns are still to be built answer what they answer to an invalid request. Whoever
 * builds a concern takes its channels out of here.
 */
export const laterHandlers = {
  // Sounds
  'sounds:get': () => ({ library: [], rules: [] }),
  'sounds:set-rules': () => false,
  'sounds:delete': () => false,
  'sounds:rename': () => false,
  'sounds:url': () => null,
  'sounds:request': nothing,
  'sounds:test': nothing,

  // Updates and sign-in
  'launcher:check-for-update': () => ({ ok: false, reason: 'unavailable' }),
  'launcher:download-update': () => ({ ok: false, reason: 'unavailable' }),
  'launcher:install-update': nothing,
  'auth:google-start': () => ({ error: 'Sign-in with Google is not available in this build.' }),
  'games:check-updates': () => [],
  'games:check-one': () => null,
  'games:uninstall': () => false,

  // Gifts, presence and widget fires
  'gifts:families': nothing,
  'gifts:defaults': nothing,
  'gifts:get-captured': () => ({ gifts: [], capturedAt: null, learnedIds: [] }),
  'live:presence-now': () => ({ live: false, username: '', startedAt: 0 }),
  'wheel:fire': nothing,
  'actions:test': nothing,
  'dynactions:set': nothing,
  'dynactions:get': () => null,
  'game:diag': nothing,

  // Studio
  'launch-studio': nothing,
  'studio:open-overlay': nothing,
  'studio:destroy-overlay': nothing,
  'studio:reposition-overlay': nothing,
  'studio:tuck-overlay': nothing,
  'studio:overlay-status': () => ({ open: false, gameId: null }),
  'studio:test-gift': nothing,
  'studio:get-overlays': () => ({ overlays: [], saved: null, preloadUrl: '', locale: 'en' }),
  'studio:get-asset-library': () => [],
  'studio:update-overlay-layout': nothing,
  'studio:save-overlay-layout': nothing,
  'studio:reset-overlay-layout': nothing,
  'studio:link-start': () => ({ ok: false, error: 'Overlay links are not available in this build.' }),
  'studio:link-stop': nothing,
  'studio:link-status': () => ({
    running: false,
    hosted: false,
    url: '',
    urls: [],
    port: 0,
    canvas: { width: 800, height: 600, background: 'transparent' },
    dropped: [],
  }),
  'studio:ingame-start': () => ({ ok: false, ...noInGameOverlay }),
  'studio:ingame-stop': nothing,
  'studio:ingame-status': () => noInGameOverlay,

  // Co-host, community and coaching
  'puddle:get': () => null,
  'puddle:set': () => null,
  'puddle:window': () => null,
  'puddle:page-alive': nothing,
  'puddle:test': () => ({ ok: false, reason: 'refused' }),
  'puddle:rehearse': () => ({ ok: false, reason: 'refused' }),
  'puddle:test-cancel': () => ({ ok: false }),
  'host:hello': nothing,
  'host:done': nothing,
  'playground:community': () => ({ ok: false, code: 'unavailable' }),
  'coach:answer': nothing,
  'coach:set-cues': nothing,
} satisfies Partial<Handlers>;

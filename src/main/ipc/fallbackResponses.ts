import type { InvokeResult, InvokeChannel } from '../../shared/channels.ts';

const noInGameOverlay = {
  on: false,
  gameRunning: false,
  gameId: null,
  sceneGame: null,
  showing: false,
  canvas: { width: 0, height: 0 },
};

/** The response that a page gets if it isn't allowed to use the channel, or if the handler throws. */
const FALLBACK_RESPONSES: { readonly [C in InvokeChannel]: InvokeResult<C> } = {
  // Launcher
  'app:get-version': '',
  'settings:get-launch-on-startup': false,
  'settings:set-launch-on-startup': false,
  'game:session-token': null,
  'launcher:check-for-update': { ok: false, reason: 'unavailable' },
  'launcher:download-update': { ok: false, reason: 'unavailable' },
  'auth:google-start': { error: 'Sign-in with Google could not be started.' },

  // Games
  'games:installed': [],
  'games:is-installed': false,
  'games:version': null,
  'games:check-updates': [],
  'games:check-one': undefined,
  'games:uninstall': false,
  'settings:get-install-dir': '',
  'settings:open-install-dir': undefined,
  'settings:clear-cache': false,
  'downloads:get-pending': [],
  'get-running-status': { game: false, gameId: null, giftUi: false },

  // Settings
  'bindings:get': {},
  'bindings:set': false,
  'bindings:reset': false,
  'bindings:get-images': {},
  'gameactions:get': { customs: [], overrides: {} },
  'gameactions:set': false,
  'gameactions:reset': false,
  'gameprefs:get-for': {},
  'gameprefs:set-for': null,
  'cloud:get-local': null,
  'cloud:apply': false,
  'cloud:open': null,
  'cloud:meet': { uploads: [], prefs: {} },
  'cloud:uploaded': undefined,
  'sounds:get': { library: [], rules: [] },
  'sounds:set-rules': false,
  'sounds:delete': false,
  'sounds:rename': false,
  'sounds:url': null,

  // Live
  'live:presence-now': { live: false, username: '', startedAt: 0 },
  'tiktok:get-status': { status: 'disconnected' },
  'settings:get-stuck': false,
  'gifts:get-captured': { gifts: [], capturedAt: null, learnedIds: [] },
  'dynactions:get': null,

  // Studio
  'studio:overlay-status': { open: false, gameId: null },
  'studio:get-overlays': null,
  'studio:get-asset-library': [],
  'studio:link-start': { ok: false, error: 'The overlay link could not be started.' },
  'studio:link-status': {
    running: false,
    hosted: false,
    url: '',
    urls: [],
    port: 0,
    canvas: { width: 800, height: 600, background: 'transparent' },
    dropped: [],
    gameId: null,
  },
  'studio:ingame-start': { ok: false, ...noInGameOverlay },
  'studio:ingame-status': noInGameOverlay,

  // Co-host and community
  'puddle:get': null,
  'puddle:set': null,
  'puddle:window': null,
  'puddle:test': { ok: false, reason: 'refused' },
  'puddle:rehearse': { ok: false, reason: 'refused' },
  'puddle:test-cancel': { ok: false },
  'playground:community': { ok: false, code: 'unavailable' },
  'mcp:get-state': null,
  'mcp:set-enabled': false,
  'mcp:install-claude': 'openFailed',
  'mcp:rotate-token': false,
};

/** Whether messages on this channel get a response. All others are one-way. */
export const isInvokeChannel = (channel: string): channel is keyof typeof FALLBACK_RESPONSES =>
  Object.hasOwn(FALLBACK_RESPONSES, channel);

/** Undefined for a one-way channel. */
export const getFallbackResponse = (channel: string): unknown =>
  isInvokeChannel(channel) ? FALLBACK_RESPONSES[channel] : undefined;

import type { Answer, EventChannel, Events, InvokeChannel, Invokes, SendChannel, Sends } from './channels.ts';
import type { HostDone } from './records/cohost.ts';
import type { SessionAuth } from './records/launcher.ts';
import type { InGameRequest } from './records/studio.ts';

/**
 * One method that a page can call, and the channel behind it. `shape` turns what the page passes (or, for a
 * subscription, what arrives) into what the other side expects; without it everything passes unchanged.
 */
export interface BridgeMethod<Call extends (...args: never[]) => unknown> {
  readonly channel: string;
  /** `add` keeps every listener for the page's life, `replace` keeps one a channel, `subscribe` answers a remover. */
  readonly kind: 'send' | 'invoke' | 'subscribe' | 'add' | 'replace';
  shape?(...args: unknown[]): unknown[];
  /** Never set: carries the method's type. */
  readonly call?: Call;
}

const send = <C extends SendChannel, P extends unknown[] = Sends[C]>(
  channel: C,
  shape?: (...args: P) => Sends[C],
): BridgeMethod<(...args: P) => void> => ({ kind: 'send', channel, shape });

const invoke = <C extends InvokeChannel, P extends unknown[] = Invokes[C]['args']>(
  channel: C,
  shape?: (...args: P) => Invokes[C]['args'],
): BridgeMethod<(...args: P) => Promise<Answer<C>>> => ({ kind: 'invoke', channel, shape });

type Listener<C extends EventChannel> = (...args: Events[C]) => void;

const subscribe = <C extends EventChannel>(
  channel: C,
  shape?: (...args: Partial<Events[C]>) => Events[C],
): BridgeMethod<(listener: Listener<C>) => () => void> => ({ kind: 'subscribe', channel, shape });

const add = <C extends EventChannel>(channel: C): BridgeMethod<(listener: Listener<C>) => void> => ({
  kind: 'add',
  channel,
});

const replace = <C extends EventChannel>(channel: C): BridgeMethod<(listener: Listener<C>) => void> => ({
  kind: 'replace',
  channel,
});

/** The object `api` of the launcher's own pages. */
export const API_METHODS = {
  // Games
  getInstalledGames: invoke('games:installed'),
  isGameInstalled: invoke('games:is-installed'),
  downloadGame: send(
    'games:download',
    (gameId: string, supabaseUrl?: string, targetVersion?: string, auth?: SessionAuth) => [
      { gameId, supabaseUrl, targetVersion, auth },
    ],
  ),
  checkForUpdates: invoke('games:check-updates'),
  checkSingleGameUpdate: invoke('games:check-one'),
  getPendingDownloads: invoke('downloads:get-pending'),
  onPendingUpdates: add('downloads:pending-updates'),
  clearGameUpdate: send('downloads:clear-game-update'),
  getGameVersion: invoke('games:version'),
  onDownloadProgress: add('games:download-progress'),
  onDownloadComplete: add('games:download-complete'),
  uninstallGame: invoke('games:uninstall'),

  // Running game
  stopGame: send('stop-game'),
  stopGiftUi: send('stop-gift-ui'),
  getRunningStatus: invoke('get-running-status'),
  onGameRunningStatus: add('game:running-status'),
  onGiftUiRunningStatus: add('gift-ui:running-status'),

  // Launcher
  openExternal: send('open-external'),
  getAppVersion: invoke('app:get-version'),
  setLocale: send('i18n:set-locale'),
  getLaunchOnStartup: invoke('settings:get-launch-on-startup'),
  setLaunchOnStartup: invoke('settings:set-launch-on-startup'),
  getInstallDir: invoke('settings:get-install-dir'),
  openInstallDir: invoke('settings:open-install-dir'),
  clearCache: invoke('settings:clear-cache'),

  // Update
  checkForLauncherUpdate: invoke('launcher:check-for-update'),
  downloadLauncherUpdate: invoke('launcher:download-update'),
  installLauncherUpdate: send('launcher:install-update'),
  setAutoUpdate: send('launcher:auto-update'),
  onLauncherUpdateStatus: add('launcher:update-status'),

  // Notifications and presence
  chatNotify: send('chat:notify'),
  onChatNotifyClick: subscribe('chat:notify-click'),
  streakNotify: send('streak:notify'),
  onStreakNotifyClick: subscribe('streak:notify-click'),
  livePresenceNow: invoke('live:presence-now'),
  onLivePresence: subscribe('live:presence'),
  onLiveClaim: subscribe('live:claim'),

  // Sign-in
  startGoogleAuth: invoke('auth:google-start'),
  onGoogleAuthCode: subscribe('auth:google-code'),

  // Bindings and actions
  getGiftBindings: invoke('bindings:get'),
  setGiftBindings: invoke('bindings:set'),
  resetGiftBindings: invoke('bindings:reset'),
  getGameActions: invoke('gameactions:get'),
  setGameActions: invoke('gameactions:set'),
  resetGameActions: invoke('gameactions:reset'),
  getDynamicActions: invoke('dynactions:get'),
  onDynamicActions: subscribe('dynactions:changed'),
  onStudioBindingsChanged: subscribe('studio:bindings-changed'),

  // Sounds
  getSounds: invoke('sounds:get'),
  deleteSound: invoke('sounds:delete'),
  renameSound: invoke('sounds:rename'),
  setSoundRules: invoke('sounds:set-rules'),
  getSoundUrl: invoke('sounds:url'),
  testSound: send('sounds:test'),

  // Overlay links
  linkOverlayStart: invoke('studio:link-start'),
  linkOverlayStop: send('studio:link-stop'),
  linkOverlayStatus: invoke('studio:link-status'),
  inGameOverlayStart: invoke('studio:ingame-start'),
  inGameOverlayStop: send('studio:ingame-stop'),
  inGameOverlayStatus: invoke('studio:ingame-status', (request: InGameRequest = {}) => [request]),
  onInGameOverlayStatus: subscribe('studio:ingame-status'),
  onLinkRelayStatus: subscribe('studio:link-relay-status'),
  onLinkDropped: subscribe('studio:link-dropped', (dropped) => [dropped ?? []]),

  // Cloud copy
  onCloudLocalChanged: subscribe('cloud:local-changed'),
  cloudApply: invoke('cloud:apply'),
  cloudGetLocal: invoke('cloud:get-local'),

  // Gift catalogue and families
  getCapturedGiftCatalog: invoke('gifts:get-captured'),
  onGiftCatalog: subscribe('gifts:catalog'),
  setGiftFamilies: send('gifts:families'),
  setGiftDefaults: send('gifts:defaults'),

  // Coaching
  onCoachCue: subscribe('coach:cue'),
  coachAnswer: send('coach:answer', (id: string, accepted: boolean) => [{ id, accepted }]),
  setCoachCues: send('coach:set-cues'),

  // Playground and assistant tools
  playgroundCommunity: invoke('playground:community'),
  mcpGetState: invoke('mcp:get-state'),
  mcpSetEnabled: invoke('mcp:set-enabled'),
  mcpInstallClaude: invoke('mcp:install-claude'),
  mcpRotateToken: invoke('mcp:rotate-token'),
  onMcpState: subscribe('mcp:state'),
  onMcpRendererCall: subscribe('mcp:renderer-call'),
  mcpRendererResult: send('mcp:renderer-result'),
};

/** Its member `puddle`: the co-host. */
export const PUDDLE_METHODS = {
  get: invoke('puddle:get'),
  set: invoke('puddle:set'),
  window: invoke('puddle:window'),
  alive: send('puddle:page-alive'),
  test: invoke('puddle:test'),
  rehearse: invoke('puddle:rehearse'),
  cancelTests: invoke('puddle:test-cancel'),
  onState: subscribe('puddle:state'),
  onStatus: subscribe('puddle:status'),
  onHost: subscribe('puddle:host'),
};

/** The object `gameAPI` of every page: games, widgets and the launcher's own. */
export const GAME_API_METHODS = {
  // Live
  tiktokConnect: send('tiktok:connect'),
  tiktokDisconnect: send('tiktok:disconnect'),
  onTiktokStatus: replace('tiktok:status'),
  onTiktokGift: replace('tiktok:gift'),
  onTiktokLike: replace('tiktok:like'),
  onTiktokFollow: replace('tiktok:follow'),
  onTiktokViewers: replace('tiktok:viewers'),
  onTiktokChat: replace('tiktok:chat'),

  // Game state relays
  useItem: send('inventory:use'),
  onUseItem: add('inventory:use'),
  lightningStrike: send('lightning:strike', () => []),
  onLightningStrike: replace('lightning:strike'),
  simulateLikes: send('lightning:simulate'),
  simulateLightning: send('lightning:simulate'),
  setLightningThreshold: send('lightning:setThreshold'),
  onLightningThreshold: replace('lightning:setThreshold'),
  onLightningMode: replace('lightning:mode'),
  setPowerupValue: send('powerup:setValue'),
  onPowerupValue: replace('powerup:setValue'),
  setBadgeValue: send('inventory:setBadge'),
  onBadgeValue: replace('inventory:setBadge'),
  setMeter: send('meter:update'),
  onMeter: replace('meter:update'),
  setPrincipal: send('principal:state', (state: unknown) => [{ state }]),
  onPrincipal: replace('principal:state'),
  towerGoal: send('tower:goal'),
  onTowerGoal: replace('tower:goal'),
  towerGoalLost: send('tower:goalLost'),
  onTowerGoalLost: replace('tower:goalLost'),
  towerWin: send('tower:win', () => [{}]),
  onTowerWin: replace('tower:win'),
  towerTimer: send('tower:timer'),
  onTowerTimer: replace('tower:timer'),
  towerReset: send('tower:reset', () => [{}]),
  onTowerReset: replace('tower:reset'),
  duelNuked: send('duel:nuked'),
  onDuelNuked: replace('duel:nuked'),
  duelSave: send('duel:save'),
  onDuelSave: replace('duel:save'),
  duelSaved: send('duel:saved'),
  onDuelSaved: replace('duel:saved'),
  duelSaveOff: send('duel:saveOff'),
  onDuelSaveOff: replace('duel:saveOff'),
  bridgeWin: send('bridge:win'),
  onBridgeWin: replace('bridge:win'),
  onSfxVolume: replace('audio:sfxVolume'),
  onGiftImages: replace('bindings:gift-images'),
  onFraming: replace('overlay:framing'),

  // Sounds
  requestSoundConfig: send('sounds:request'),
  onSoundConfig: replace('sounds:config'),
  onPlaySound: replace('sounds:play'),

  // Bindings
  onBindingsUpdated: replace('bindings:updated'),
  onActionsUpdated: replace('actions:updated'),
  onTestAction: replace('actions:test-fire'),
  getGiftImages: invoke('bindings:get-images'),
  setGamePrefs: send('gameprefs:set'),
  onGamePrefsUpdated: replace('gameprefs:updated'),
  setDynamicActions: send('dynactions:set'),

  // Widgets
  wheelFire: send('wheel:fire'),
  onWidgetFired: replace('widget:fired'),

  // Co-host surfaces
  hostHello: send('host:hello'),
  hostDone: send('host:done', (id: HostDone['id']) => [{ id }]),
  onHostLine: replace('host:line'),
  onHostState: replace('host:state'),

  // Playground and tools
  onPlaygroundOpen: replace('playground:open'),
  onMcpCall: replace('mcp:call'),
  mcpResult: send('mcp:result'),
  mcpReady: send('mcp:ready'),

  // Game process
  diag: send('game:diag'),
  quitApp: send('app:quit'),
  onLocale: replace('i18n:locale'),
  getSessionToken: invoke('game:session-token'),
};

type Methods<Table> = {
  readonly [Name in keyof Table]: Table[Name] extends BridgeMethod<infer Call> ? Call : never;
};

export type PageApi = Methods<typeof API_METHODS> & { readonly puddle: Methods<typeof PUDDLE_METHODS> };
export type GameApi = Methods<typeof GAME_API_METHODS>;

/** What launcher pages know of the world outside; the main process tells them. */
export interface PageServices {
  siteUrl: string;
  otherSiteUrl: string;
  realtimeUrl: string;
  accountsUrl: string;
  accountsKey: string;
}

/** The object `desktop` of the launcher's own pages: any channel by its name. */
export interface Desktop {
  readonly ipc: {
    send<C extends SendChannel>(channel: C, ...args: Sends[C]): void;
    invoke<C extends InvokeChannel>(channel: C, ...args: Invokes[C]['args']): Promise<Answer<C>>;
    /** Answers the remover: a listener can't be recognised again on the other side of the bridge. */
    on<C extends EventChannel>(channel: C, listener: Listener<C>): () => void;
    removeAllListeners(channel: EventChannel): void;
  };
  readonly services: PageServices;
}

/** All that other pages may do through `desktop`; other channels are dropped without a word. */
export const WINDOW_CONTROLS = ['minimize-window', 'maximize-window', 'close-window'] as const;

/**
 * On the command line of a page's process, followed by its `PageServices` as URI-encoded JSON: the page is one of
 * the launcher's own and gets everything. Whoever opens a window without it gives its page no more than a game has.
 */
export const LAUNCHER_PAGE_SWITCH = '--zl-launcher-page=';

declare global {
  interface Window {
    /** The launcher's own pages have it; games, widgets and a plain browser don't. */
    readonly api?: PageApi;
    readonly gameAPI?: GameApi;
    readonly desktop?: Desktop;
  }
}

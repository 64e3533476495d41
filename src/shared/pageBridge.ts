import type {
  InvokeResult,
  EventChannel,
  MessagesFromMain,
  InvokeChannel,
  RequestsToMain,
  SendChannel,
  MessagesToMain,
} from './channels.ts';
import type { CohostFinishedSpeaking } from './records/cohost.ts';
import type { SessionAuth } from './records/launcher.ts';
import type { InGameOverlayRequest } from './records/studio.ts';

/** A method that a page can call, and the channel that it uses. */
export interface BridgeMethodDefinition<Call extends (...args: never[]) => unknown> {
  readonly channel: string;
  /**
   * What the method does: `send` sends a one-way message. `invoke` sends a request, and returns a promise of
   * its result. The other kinds add a listener.
   */
  readonly kind: 'send' | 'invoke' | AddRemovableListener | AddPermanentListener | ReplaceListener;
  /**
   * Changes the arguments on their way from the page to the channel. For `subscribe`, changes those of an
   * event on their way to the page's listener. Without this function, the arguments stay the same.
   */
  convertArgs?(...args: unknown[]): unknown[];
  /** Never set. It only tells TypeScript the type of the method. */
  readonly methodTypeForCompiler?: Call;
}

/** Adds a listener, and returns a function that removes it. */
type AddRemovableListener = 'subscribe';
/** Adds a listener that can't be removed. */
type AddPermanentListener = 'add';
/** Sets the channel's only listener. It replaces the previous one. */
type ReplaceListener = 'replace';

const send = <C extends SendChannel, P extends unknown[] = MessagesToMain[C]>(
  channel: C,
  convertArgs?: (...args: P) => MessagesToMain[C],
): BridgeMethodDefinition<(...args: P) => void> => ({ kind: 'send', channel, convertArgs });

const invoke = <C extends InvokeChannel, P extends unknown[] = RequestsToMain[C]['args']>(
  channel: C,
  convertArgs?: (...args: P) => RequestsToMain[C]['args'],
): BridgeMethodDefinition<(...args: P) => Promise<InvokeResult<C>>> => ({
  kind: 'invoke',
  channel,
  convertArgs,
});

type Listener<C extends EventChannel> = (...args: MessagesFromMain[C]) => void;

const subscribe = <C extends EventChannel>(
  channel: C,
  convertArgs?: (...args: Partial<MessagesFromMain[C]>) => MessagesFromMain[C],
): BridgeMethodDefinition<(listener: Listener<C>) => () => void> => ({
  kind: 'subscribe',
  channel,
  convertArgs,
});

const addListener = <C extends EventChannel>(
  channel: C,
): BridgeMethodDefinition<(listener: Listener<C>) => void> => ({
  kind: 'add',
  channel,
});

const replaceListener = <C extends EventChannel>(
  channel: C,
): BridgeMethodDefinition<(listener: Listener<C>) => void> => ({
  kind: 'replace',
  channel,
});

/** The methods of `window.api`, which only the launcher's own pages have. */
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
  onPendingUpdates: addListener('downloads:pending-updates'),
  clearGameUpdate: send('downloads:clear-game-update'),
  getGameVersion: invoke('games:version'),
  onDownloadProgress: addListener('games:download-progress'),
  onDownloadComplete: addListener('games:download-complete'),
  uninstallGame: invoke('games:uninstall'),

  // Running game
  stopGame: send('stop-game'),
  stopGiftUi: send('stop-gift-ui'),
  getRunningStatus: invoke('get-running-status'),
  onGameRunningStatus: addListener('game:running-status'),
  onGiftUiRunningStatus: addListener('gift-ui:running-status'),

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
  onLauncherUpdateStatus: addListener('launcher:update-status'),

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
  inGameOverlayStatus: invoke('studio:ingame-status', (request: InGameOverlayRequest = {}) => [request]),
  onInGameOverlayStatus: subscribe('studio:ingame-status'),
  onLinkRelayStatus: subscribe('studio:link-relay-status'),
  onLinkDropped: subscribe('studio:link-dropped', (dropped) => [dropped ?? []]),

  // Settings that are synced with the account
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

/** The methods of `window.api.puddle`, for the co-host. */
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

/**
 * The methods of `window.gameAPI`, which every page has: games, widgets and the launcher's own. Widgets lack some
 * of them: see `WidgetApi`.
 */
export const GAME_API_METHODS = {
  // Live
  tiktokConnect: send('tiktok:connect'),
  tiktokDisconnect: send('tiktok:disconnect'),
  onTiktokStatus: replaceListener('tiktok:status'),
  onTiktokGift: replaceListener('tiktok:gift'),
  onTiktokLike: replaceListener('tiktok:like'),
  onTiktokFollow: replaceListener('tiktok:follow'),
  onTiktokViewers: replaceListener('tiktok:viewers'),
  onTiktokChat: replaceListener('tiktok:chat'),

  // What happens in the game
  useItem: send('inventory:use'),
  onUseItem: addListener('inventory:use'),
  lightningStrike: send('lightning:strike', () => []),
  onLightningStrike: replaceListener('lightning:strike'),
  simulateLikes: send('lightning:simulate'),
  simulateLightning: send('lightning:simulate'),
  setLightningThreshold: send('lightning:setThreshold'),
  onLightningThreshold: replaceListener('lightning:setThreshold'),
  onLightningMode: replaceListener('lightning:mode'),
  setPowerupValue: send('powerup:setValue'),
  onPowerupValue: replaceListener('powerup:setValue'),
  setBadgeValue: send('inventory:setBadge'),
  onBadgeValue: replaceListener('inventory:setBadge'),
  setMeter: send('meter:update'),
  onMeter: replaceListener('meter:update'),
  setPrincipal: send('principal:state', (state: unknown) => [{ state }]),
  onPrincipal: replaceListener('principal:state'),
  towerGoal: send('tower:goal'),
  onTowerGoal: replaceListener('tower:goal'),
  towerGoalLost: send('tower:goalLost'),
  onTowerGoalLost: replaceListener('tower:goalLost'),
  towerWin: send('tower:win', () => [{}]),
  onTowerWin: replaceListener('tower:win'),
  towerTimer: send('tower:timer'),
  onTowerTimer: replaceListener('tower:timer'),
  towerReset: send('tower:reset', () => [{}]),
  onTowerReset: replaceListener('tower:reset'),
  duelNuked: send('duel:nuked'),
  onDuelNuked: replaceListener('duel:nuked'),
  duelSave: send('duel:save'),
  onDuelSave: replaceListener('duel:save'),
  duelSaved: send('duel:saved'),
  onDuelSaved: replaceListener('duel:saved'),
  duelSaveOff: send('duel:saveOff'),
  onDuelSaveOff: replaceListener('duel:saveOff'),
  bridgeWin: send('bridge:win'),
  onBridgeWin: replaceListener('bridge:win'),
  onSfxVolume: replaceListener('audio:sfxVolume'),
  onGiftImages: replaceListener('bindings:gift-images'),
  onFraming: replaceListener('overlay:framing'),

  // Sounds
  requestSoundConfig: send('sounds:request'),
  onSoundConfig: replaceListener('sounds:config'),
  onPlaySound: replaceListener('sounds:play'),

  // Bindings
  onBindingsUpdated: replaceListener('bindings:updated'),
  onActionsUpdated: replaceListener('actions:updated'),
  onTestAction: replaceListener('actions:test-fire'),
  getGiftImages: invoke('bindings:get-images'),
  setGamePrefs: send('gameprefs:set'),
  onGamePrefsUpdated: replaceListener('gameprefs:updated'),
  setDynamicActions: send('dynactions:set'),

  // Widgets
  wheelFire: send('wheel:fire'),
  onWidgetFired: replaceListener('widget:fired'),

  // Co-host surfaces
  hostHello: send('host:hello'),
  hostDone: send('host:done', (id: CohostFinishedSpeaking['id']) => [{ id }]),
  onHostLine: replaceListener('host:line'),
  onHostState: replaceListener('host:state'),

  // Playground and tools
  onPlaygroundOpen: replaceListener('playground:open'),
  onMcpCall: replaceListener('mcp:call'),
  mcpResult: send('mcp:result'),
  mcpReady: send('mcp:ready'),

  // Game process
  diag: send('game:diag'),
  quitApp: send('app:quit'),
  onLocale: replaceListener('i18n:locale'),
  getSessionToken: invoke('game:session-token'),
};

type Methods<Table> = {
  readonly [Name in keyof Table]: Table[Name] extends BridgeMethodDefinition<infer Call> ? Call : never;
};

export type LauncherPageApi = Methods<typeof API_METHODS> & {
  readonly puddle: Methods<typeof PUDDLE_METHODS>;
};
export type GameApi = Methods<typeof GAME_API_METHODS>;

/**
 * The addresses of the services that the launcher's own pages use. The main process passes them to each page.
 */
export interface ServiceAddresses {
  /** The website of the product. */
  siteUrl: string;
  /** A second address of the same website. Links to it count as links to the website, too. */
  otherSiteUrl: AlternativeSiteUrl;
  realtimeUrl: string;
  accountsUrl: string;
  accountsKey: string;
}

type AlternativeSiteUrl = string;

/**
 * The object `window.desktop`. The launcher's own pages can use all channels with it, other pages only
 * `WINDOW_CONTROL_CHANNELS`.
 */
export interface LauncherIpcApi {
  readonly ipc: {
    send<C extends SendChannel>(channel: C, ...args: MessagesToMain[C]): void;
    invoke<C extends InvokeChannel>(channel: C, ...args: RequestsToMain[C]['args']): Promise<InvokeResult<C>>;
    /**
     * Returns a function that removes the listener. There is no `off(listener)`: the bridge copies functions,
     * so the main side could not recognize the listener.
     */
    on<C extends EventChannel>(channel: C, listener: Listener<C>): () => void;
    removeAllListeners(channel: EventChannel): void;
  };
  readonly services: ServiceAddresses;
}

/**
 * Pages that aren't the launcher's own, such as the pages of games, can only use these channels with
 * `window.desktop`. Their messages on other channels are dropped.
 */
export const WINDOW_CONTROL_CHANNELS = ['minimize-window', 'maximize-window', 'close-window'] as const;

/**
 * A switch on the command line of a page's process. It marks one of the launcher's own pages, which may use
 * all methods. Its value is the page's `ServiceAddresses`, as URI-encoded JSON. Pages in windows without this
 * switch only get what games get.
 */
export const LAUNCHER_PAGE_SWITCH = '--zl-launcher-page=';

declare global {
  interface Window {
    /** Missing in games, in widgets and in a normal browser. */
    readonly api?: LauncherPageApi;
    readonly gameAPI?: GameApi;
    readonly desktop?: LauncherIpcApi;
  }
}

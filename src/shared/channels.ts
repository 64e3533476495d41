import type { LanguageCode } from './languages.ts';
import type {
  ActionFire,
  ActionTestRequest,
  BindingsChanged,
  DynamicActionSet,
  GameActionsRecord,
  WidgetActionResult,
  WidgetFireReply,
  WidgetFireRequest,
} from './records/actions.ts';
import type {
  TikTokGiftCatalog,
  GameBindings,
  GiftBindings,
  GiftCatalogEntry,
  GiftDefaults,
  GiftFamilies,
  GiftImagesMessage,
  LightningMeterSettings,
} from './records/bindings.ts';
import type { CoachHintResponse, EncoreCue } from './records/coach.ts';
import type {
  HostAck,
  CohostFinishedSpeaking,
  CohostPageOpened,
  HostLine,
  HostState,
  HostStatus,
  CohostTestEvent,
  PuddlePageState,
} from './records/cohost.ts';
import type {
  DownloadComplete,
  DownloadProgress,
  GameDiag,
  GameDownloadRequest,
  GameUpdateInfo,
  OpenGiftWindowRequest,
  LaunchBlocked,
  LaunchGameRequest,
  PlaygroundGameToOpen,
  RunningStatus,
  LegacyRunningGameStatus,
} from './records/games.ts';
import type {
  CommunityChatNotification,
  CommunityChatNotificationClick,
  CloudLocalChange,
  GoogleSignInResult,
  GoogleSignInStartResult,
  LauncherUpdateStatus,
  StudioAndAppPrefs,
  SessionAuth,
  SettingKey,
  AccountSettingRow,
  AccountSettingsMergeResult,
  WeeklyStreakReminder,
  UpdateCheckResult,
  UpdateDownloadResult,
} from './records/launcher.ts';
import type {
  ChatEvent,
  ConnectionStatus,
  FollowEvent,
  GiftEvent,
  HandleClaim,
  LikeEvent,
  LivePresence,
  CurrentLivePresence,
  ViewersEvent,
} from './records/live.ts';
import type {
  CommunityListingResult,
  CommunityListingRequest,
  ClaudeSetupOutcome,
  PlaygroundToolCall,
  McpPanelState,
  McpRendererCall,
  McpRendererResult,
  PlaygroundToolResult,
} from './records/playground.ts';
import type {
  SpanScrambleRoundWon,
  DuelTowerDestroyed,
  DuelTowerRescueGiftSent,
  DuelTowerRescueOfferExpired,
  DuelTowerRescueResult,
  ChalkChaosSchoolPrincipalState,
  RoundCountdownState,
} from './records/gameMessages.ts';
import type {
  PlaybackVolume,
  SoundConfig,
  SoundPlayRequest,
  SoundRule,
  UnvalidatedSounds,
  VolumeInPercent,
} from './records/sounds.ts';
import type {
  AssetLibraryEntry,
  DroppedElement,
  CaptureWindowVisibility,
  InGameOverlayStatus,
  InGameOverlayRequest,
  InGameOverlayStartReply,
  LaunchStudioRequest,
  SceneKey,
  LayoutSaveRequest,
  LinkStartReply,
  LinkStartRequest,
  LinkStatus,
  OpenOverlayRequest,
  OverlayStatus,
  RelayStatus,
  SceneElement,
  SceneUpdate,
  StudioOverlaysReply,
  TestGiftRequest,
} from './records/studio.ts';

// The messages between the pages and the main process. There are three kinds:
// - `MessagesToMain`: one-way messages from a page to the main process
// - `RequestsToMain`: requests of a page, to which the main process responds
// - `MessagesFromMain`: one-way messages from the main process to pages or games
//
// The names of the channels and the fields of their arguments must not change: pages of older releases still
// use them.

/**
 * Messages between a game and its widgets. The main process receives them and passes them on to the others.
 */
export interface GameAndWidgetMessages {
  /** Adds simulated likes to the lightning meter. */
  'lightning:simulate': [likeCount?: unknown];
  /** Sets how many likes the lightning meter needs. */
  'lightning:setThreshold': [likesPerStrike: unknown];
  /** The value of a power-up. */
  'powerup:setValue': [powerUpValue: unknown];
  /** The number on a badge in the game's inventory. */
  'inventory:setBadge': [badgeNumber: unknown];
  /** The value of the game's meter. */
  'meter:update': [meterValue: unknown];
  /** The state of the principal, a character of the game. */
  'principal:state': [state: ChalkChaosSchoolPrincipalState];
  /** The game's tower has reached its goal. Pages ignore the payload. */
  'tower:goal': [ignoredPayload?: unknown];
  /** The tower has fallen below its goal again. Pages ignore the payload. */
  'tower:goalLost': [ignoredPayload?: unknown];
  /**
   * The round timer has started or stopped. While it runs, the win counters don't count the tower's goal as a
   * win: the timer decides.
   */
  'tower:timer': [timer: RoundCountdownState];
  /** The game has been won. The win counters add one. */
  'tower:win': [empty: Record<string, unknown>];
  /** The game must begin with a new tower. */
  'tower:reset': [empty: Record<string, unknown>];
  /** One of two towers was destroyed. Viewers can now restore it with a gift. */
  'duel:nuked': [destroyedTower: DuelTowerDestroyed];
  /** A viewer has sent that gift: the game must restore the tower. */
  'duel:save': [rescue: DuelTowerRescueGiftSent];
  /** The game's response to `duel:save`. */
  'duel:saved': [result: DuelTowerRescueResult];
  /** The tower can no longer be restored, for instance because the round has ended. */
  'duel:saveOff': [expiredRescueOffer: DuelTowerRescueOfferExpired];
  /** A team has won a round. */
  'bridge:win': [win: SpanScrambleRoundWon];
  /** The pictures of the gifts that fire the game's built-in actions. */
  'bindings:gift-images': [message: GiftImagesMessage];
  /** The volume of all overlays, set in Studio. */
  'audio:sfxVolume': [volume: PlaybackVolume];
}

/** The arguments of one-way messages from a page to the main process, by channel. */
export interface MessagesToMain extends GameAndWidgetMessages {
  // ---- Windows, notifications and other general messages
  /** Does nothing. */
  ping: [];
  /** Shows a desktop notification for a chat message. A click on it opens the chat. */
  'chat:notify': [notice: CommunityChatNotification];
  /** Shows a desktop notification that reminds the streamer of their weekly streak. */
  'streak:notify': [notice: WeeklyStreakReminder];
  /** Minimizes the sender's window. */
  'minimize-window': [];
  /** Maximizes the sender's window, or restores its size. */
  'maximize-window': [];
  /** Closes the sender's window. */
  'close-window': [];
  /** Quits the launcher. If a game sends it, only the game quits. */
  'app:quit': [];
  /** Opens the URL in the browser. */
  'open-external': [url: string];
  /** Does nothing. */
  'stop-gift-ui': [];
  /** Does nothing. */
  'downloads:clear-game-update': [gameId: string];
  /** The account's access token. Null after the streamer has signed out. */
  'live:auth': [accessToken: string | null];
  /** Lightning strikes in the game. */
  'lightning:strike': [];
  /** Uses an item of the game's inventory. */
  'inventory:use': [item: unknown];

  // ---- Settings, the account and updates
  /** Changes the launcher's language, for instance to "pt-BR". */
  'i18n:set-locale': [tag: string];
  /** Saves the preferences of the running game. */
  'gameprefs:set': [preferences: Record<string, unknown>];
  /** Changes some preferences of the launcher page or of Studio. They are synced with the account. */
  'prefs:change': [key: keyof StudioAndAppPrefs, changedPrefs: Record<string, unknown>];
  /** Requests `sounds:config`. */
  'sounds:request': [];
  /** Runs the installer of the downloaded update, after its checksum was verified. */
  'launcher:install-update': [];
  /** Whether the launcher checks for updates by itself. Sent when the page starts, and at each change. */
  'launcher:auto-update': [isEnabled: boolean];

  // ---- The live stream, gifts and actions
  /** Connects to the TikTok LIVE stream of this user. */
  'tiktok:connect': [username: string];
  /** Disconnects from the stream. */
  'tiktok:disconnect': [];
  /** The gift ids that stand for the same gift. */
  'gifts:families': [families: GiftFamilies];
  /** All gifts that the page knows, with their pictures and prices. */
  'gifts:known': [gifts: readonly GiftCatalogEntry[]];
  /** The gifts that fire the games' actions before the streamer has changed anything. */
  'gifts:defaults': [defaults: GiftDefaults];
  /** A widget requests an action of the game. */
  'wheel:fire': [request: WidgetFireRequest];
  /** Runs an action as a test. */
  'actions:test': [request: ActionTestRequest];
  /** A Playground game reports its actions. Null when it has closed. */
  'dynactions:set': [actionSet: DynamicActionSet | null];

  // ---- Games and the store
  'games:download': [request: GameDownloadRequest];
  'launch-game': [request: LaunchGameRequest];
  /** Closes the running game. */
  'stop-game': [];
  /** Opens the game's gift window. */
  'launch-gift-ui': [request: OpenGiftWindowRequest];
  /** A game reports an error. */
  'game:diag': [errorReport: GameDiag];

  // ---- Studio
  /** Opens Studio, or shows the requested page if Studio is already open. */
  'launch-studio': [request: LaunchStudioRequest];
  /** Opens the capture window with the scene of a game, or shows that scene in the open capture window. */
  'studio:open-overlay': [request: OpenOverlayRequest];
  /** Removes the scene from the capture window, and hides the window off the screen. */
  'studio:destroy-overlay': [];
  /** Shows the capture window on the screen, so that the streamer can select it in the streaming software. */
  'studio:reposition-overlay': [];
  /** Hides the capture window off the screen. The streaming software still records it there. */
  'studio:tuck-overlay': [];
  /** Sends a test gift to all overlays. */
  'studio:test-gift': [gift: TestGiftRequest];
  /**
   * The streamer has changed a scene in Studio. Shows the change on the scene's surface, for instance in the
   * capture window.
   */
  'studio:update-overlay-layout': [scene: SceneUpdate | unknown[]];
  /**
   * Saves what a widget in the capture window has counted, for when the window opens again. Null if the
   * widget starts from 0.
   */
  'studio:keep-totals': [elementId: string, totals: unknown];
  'studio:save-overlay-layout': [request: LayoutSaveRequest];
  'studio:reset-overlay-layout': [request: SceneKey];
  /** Switches off the link, i.e. the address that streaming software opens as a web source. */
  'studio:link-stop': [];
  /** Switches off the in-game overlay. */
  'studio:ingame-stop': [];
  /** Plays a sound once on all overlay surfaces. */
  'sounds:test': [soundId: string, volume?: VolumeInPercent];

  // ---- The co-host
  /**
   * Sent repeatedly while the co-host's page is open, so that the connection to the co-host service stays
   * open.
   */
  'puddle:page-alive': [];
  /** A page that shows the co-host has opened. */
  'host:hello': [openedPage: CohostPageOpened];
  /** A page has played a line of the co-host to its end. */
  'host:done': [spokenLine: CohostFinishedSpeaking];

  // ---- AI assistants and the Playground game
  /** The launcher page's response to `mcp:renderer-call`. */
  'mcp:renderer-result': [result: McpRendererResult];
  /** The Playground game's response to `mcp:call`. */
  'mcp:result': [result: PlaygroundToolResult];
  /**
   * The Playground editor is open, and AI assistants can control it. `page` is a random id: if it changes,
   * the page has reloaded.
   */
  'mcp:ready': [value?: { page?: string }];

  // ---- The coach
  /** The streamer has followed or dismissed a hint of the coach. */
  'coach:answer': [answer: CoachHintResponse];
  /** Whether the coach may show hints. */
  'coach:set-cues': [isEnabled: boolean];
}

/** The arguments and the result of requests from a page to the main process, by channel. */
export interface RequestsToMain {
  // ---- Windows, notifications and other general messages
  'app:get-version': { args: []; result: string };
  /** Whether the launcher starts when the streamer signs in to Windows. */
  'settings:get-launch-on-startup': { args: []; result: boolean };
  /** Returns the setting as it is now. */
  'settings:set-launch-on-startup': { args: [isEnabled: boolean]; result: boolean };
  /** Always returns {}. */
  'bindings:get-images': { args: [gameId: string]; result: Record<string, unknown> };
  /** Always returns []. */
  'downloads:get-pending': { args: []; result: unknown[] };
  /** Returns the account's access token. Null while signed out. */
  'game:session-token': { args: []; result: string | null };

  // ---- Settings, the account and updates
  'bindings:get': { args: [gameId: string]; result: GiftBindings };
  /**
   * Saves the bindings. Returns false if they are invalid. With `previousBindings`, the bindings before the
   * streamer's edit, only the differences between the two are saved.
   */
  'bindings:set': {
    args: [gameId: string, bindings: GiftBindings, previousBindings?: GiftBindings];
    result: boolean;
  };
  /**
   * Restores the default bindings. `shownBindings`: the bindings that the page shows. If it is given,
   * bindings that were changed elsewhere in the meantime are kept.
   */
  'bindings:reset': { args: [gameId: string, shownBindings?: GiftBindings]; result: boolean };
  'gameprefs:get-for': { args: [gameId: string]; result: Record<string, unknown> };
  /**
   * Saves the preferences and returns them. Returns null, and saves nothing, if they are invalid or too
   * large.
   */
  'gameprefs:set-for': {
    args: [gameId: string, preferences: Record<string, unknown>];
    result: Record<string, unknown> | null;
  };
  'sounds:get': { args: []; result: UnvalidatedSounds };
  /**
   * Saves the sound rules. With `previousRules`, the rules before the streamer's edit, only the differences
   * between the two are saved.
   */
  'sounds:set-rules': { args: [rules: SoundRule[], previousRules?: SoundRule[]]; result: boolean };
  /** Returns false if the sound doesn't exist. */
  'sounds:delete': { args: [soundId: string]; result: boolean };
  /** Returns false if the sound doesn't exist. */
  'sounds:rename': { args: [soundId: string, name: string]; result: boolean };
  /** Returns a file URL. Null if the sound doesn't exist. */
  'sounds:url': { args: [soundId: string]; result: string | null };
  /** Returns the last `settings:stuck`, for pages that open later. */
  'settings:get-stuck': { args: []; result: boolean };
  /** Returns the whole settings document. */
  'cloud:get-local': {
    args: [key: CloudLocalChange['key']];
    result: Record<string, unknown> | null;
  };
  /** Replaces the whole settings document. */
  'cloud:apply': {
    args: [key: CloudLocalChange['key'], content: Record<string, unknown>];
    result: boolean;
  };
  /**
   * Switches to the settings of the account that has just signed in. `prefs`: the preferences that the page
   * has saved. Returns the account's preferences. When the response arrives, the switch is complete.
   */
  'cloud:open': { args: [userId: string, prefs: StudioAndAppPrefs]; result: StudioAndAppPrefs | null };
  /**
   * Merges the account's rows with this computer's settings, and returns what must be uploaded. If `rows` is
   * null, merges nothing, and only returns what has changed on this computer.
   */
  'cloud:meet': {
    args: [userId: string, keys: readonly SettingKey[], rows: AccountSettingRow[] | null];
    result: AccountSettingsMergeResult;
  };
  /** The page has uploaded settings to the account. */
  'cloud:uploaded': { args: [userId: string, key: SettingKey, updatedAt: string]; result: void };
  'gameactions:get': { args: [gameId: string]; result: GameActionsRecord };
  /**
   * Saves the streamer's actions of a game. With `previousRecord`, the record before the streamer's edit,
   * only the differences between the two are saved.
   */
  'gameactions:set': {
    args: [gameId: string, record: GameActionsRecord, previousRecord?: GameActionsRecord];
    result: boolean;
  };
  'gameactions:reset': { args: [gameId: string]; result: boolean };
  'launcher:check-for-update': { args: []; result: UpdateCheckResult };
  'launcher:download-update': { args: []; result: UpdateDownloadResult };
  /** Starts a local server, which the browser opens after the sign-in with Google. */
  'auth:google-start': { args: []; result: GoogleSignInStartResult };

  // ---- The live stream, gifts and actions
  'live:presence-now': { args: []; result: CurrentLivePresence };
  /** Returns the last `tiktok:status`, for pages that open later. */
  'tiktok:get-status': { args: []; result: ConnectionStatus };
  'gifts:get-captured': { args: []; result: TikTokGiftCatalog };
  'dynactions:get': { args: []; result: DynamicActionSet | null };

  // ---- Games and the store
  'games:installed': { args: []; result: string[] };
  'games:is-installed': { args: [gameId: string]; result: boolean };
  /** Returns null if the version is unknown. */
  'games:version': { args: [gameId: string]; result: string | null };
  'settings:get-install-dir': { args: []; result: string };
  /** Opens the games folder in the file manager. */
  'settings:open-install-dir': { args: []; result: void };
  /**
   * Deletes files that are left from downloads of games and updates. Returns false if some could not be
   * deleted.
   */
  'settings:clear-cache': { args: []; result: boolean };
  /** Returns the games that can be installed or updated. The first argument is no longer used. */
  'games:check-updates': { args: [supabaseUrl: unknown, auth?: SessionAuth]; result: GameUpdateInfo[] };
  /**
   * Returns null if there is no newer version, and undefined if the store can't be reached. The second
   * argument is no longer used.
   */
  'games:check-one': {
    args: [gameId: string, supabaseUrl: unknown, auth?: SessionAuth];
    result: GameUpdateInfo | null | undefined;
  };
  'games:uninstall': { args: [gameId: string]; result: boolean };
  'get-running-status': { args: []; result: LegacyRunningGameStatus };

  // ---- Studio
  'studio:overlay-status': { args: []; result: OverlayStatus };
  /**
   * Returns null if the saved scene could not be read. An empty scene would be wrong then: Studio would save
   * it over the streamer's.
   */
  'studio:get-overlays': { args: [scene: string | SceneKey]; result: StudioOverlaysReply | null };
  'studio:get-asset-library': { args: []; result: AssetLibraryEntry[] };
  'studio:link-start': { args: [request: LinkStartRequest]; result: LinkStartReply };
  'studio:link-status': { args: []; result: LinkStatus };
  /** Switches on the in-game overlay. */
  'studio:ingame-start': { args: [request: InGameOverlayRequest]; result: InGameOverlayStartReply };
  'studio:ingame-status': { args: [request: InGameOverlayRequest]; result: InGameOverlayStatus };

  // ---- The co-host
  'puddle:get': { args: []; result: PuddlePageState | null };
  /** Changes these settings of the co-host and keeps the others. */
  'puddle:set': { args: [settings: Record<string, unknown>]; result: PuddlePageState | null };
  /** Opens or closes the co-host's own window. */
  'puddle:window': { args: [open: boolean]; result: PuddlePageState | null };
  /** Lets the co-host respond to a made-up event. Refused while the streamer is live. */
  'puddle:test': { args: [request: CohostTestEvent]; result: HostAck };
  /** Lets the co-host respond to the events of a made-up stream. Refused while the streamer is live. */
  'puddle:rehearse': { args: []; result: HostAck };
  'puddle:test-cancel': { args: []; result: HostAck };

  // ---- AI assistants and the Playground game
  'playground:community': { args: [request: CommunityListingRequest]; result: CommunityListingResult };
  /** Returns null if this launcher has no server for AI assistants. */
  'mcp:get-state': { args: []; result: McpPanelState | null };
  'mcp:set-enabled': { args: [isEnabled: boolean]; result: boolean };
  'mcp:install-claude': { args: []; result: ClaudeSetupOutcome };
  'mcp:rotate-token': { args: []; result: boolean };
}

/** The arguments of one-way messages from the main process to pages or to the running game, by channel. */
export interface MessagesFromMain extends GameAndWidgetMessages {
  // ---- Windows, notifications and other general messages
  /** The streamer has clicked a desktop notification. */
  'chat:notify-click': [click: CommunityChatNotificationClick];
  'streak:notify-click': [];
  /** Requests a new access token: the page sends `live:auth`. */
  'live:token-refresh': [];
  /** True while the launcher page is invisible. The page then stops its animations. */
  'launcher:behind': [isPageHidden: boolean];
  'lightning:strike': [];
  'inventory:use': [item: unknown];

  // ---- Settings, the account and updates
  /** True while settings can't be saved, for instance because the disk is full. */
  'settings:stuck': [isSavingFailing: boolean];
  /** The launcher's language has changed. Sent to the running game. */
  'i18n:locale': [languageForGame: LanguageCode];
  /** The launcher's language has changed. Sent to the capture window. */
  'studio:locale': [languageForCaptureWindow: LanguageCode];
  'bindings:updated': [bindings: GameBindings];
  'gameprefs:updated': [preferences: Record<string, unknown>];
  /** The streamer has changed synced settings on this computer. */
  'cloud:local-changed': [change: CloudLocalChange];
  'actions:updated': [record: GameActionsRecord];
  'launcher:update-status': [status: LauncherUpdateStatus];
  'auth:google-code': [result: GoogleSignInResult];

  // ---- The live stream, gifts and actions
  'tiktok:status': [status: ConnectionStatus];
  'tiktok:gift': [gift: GiftEvent];
  'tiktok:like': [like: LikeEvent];
  'tiktok:follow': [follow: FollowEvent];
  'tiktok:viewers': [viewers: ViewersEvent];
  'tiktok:chat': [chat: ChatEvent];
  /** A message for the widgets in the host page's frames. */
  'studio:forward': [channel: string, payload: unknown];
  'lightning:mode': [mode: LightningMeterSettings];
  'live:presence': [presence: LivePresence];
  'live:claim': [claim: HandleClaim];
  'gifts:catalog': [catalog: TikTokGiftCatalog];
  /** The reply to `wheel:fire`, with which all widgets request actions, not only the wheel. */
  'widget:fired': [reply: WidgetFireReply];
  /** The game must run an action: for a widget, for a counted trigger such as likes, or as a test. */
  'actions:test-fire': [fire: ActionFire];
  /** Whether the game has run an action that a widget requested. */
  'studio:widget-fire': [outcome: WidgetActionResult];
  /** The actions of the running Playground game. Null if none is running. */
  'dynactions:changed': [actionSet: DynamicActionSet | null];

  // ---- Games and the store
  'games:download-progress': [progress: DownloadProgress];
  'games:download-complete': [outcome: DownloadComplete];
  'game:running-status': [status: RunningStatus];
  'game:launch-blocked': [blocked: LaunchBlocked];
  /** The game has closed by itself. */
  'game:crashed': [gameId: string];
  'playground:open': [playgroundGame: PlaygroundGameToOpen];

  // ---- Studio
  /** The bindings of a game were changed by another page. */
  'studio:bindings-changed': [change: BindingsChanged];
  'studio:layout-updated': [layout: SceneElement[]];
  /**
   * Studio must load these settings again, because they have changed elsewhere: syncing has replaced them by
   * newer ones of the account, or action boards in the scene show other gifts. `entryIds`: the changed
   * entries, such as the keys of scenes. "copy" in the channel's name means the account's version of the
   * settings.
   */
  'studio:copy-applied': [key: SettingKey, entryIds: readonly string[]];
  /**
   * The latest totals of the widgets in the capture window, by element. When the window opens again in the
   * same evening, its widgets continue from these totals.
   */
  'studio:totals': [totalsByElementId: Record<string, unknown>];
  /** The id of the current evening. Leaderboards start from 0 when it changes. */
  'studio:evening': [eveningId: string];
  /** The page must load the scene of this game. */
  'studio:set-game': [gameId: string];
  /** The new status of the capture window. Only sent when the window was closed. */
  'studio:overlay-status': [status: OverlayStatus];
  'studio:link-relay-status': [status: RelayStatus];
  /** The elements that the hosted link can't show. */
  'studio:link-dropped': [dropped: DroppedElement[]];
  'studio:ingame-status': [status: InGameOverlayStatus];
  /** True while another window covers Studio. */
  'studio:behind': [isStudioCovered: boolean];
  'overlay:framing': [framing: CaptureWindowVisibility];
  /** The sound rules of the running game. */
  'sounds:config': [config: SoundConfig];
  /** Plays a sound at once, without the rules' cool-downs: for a test, or because an action runs. */
  'sounds:play': [request: SoundPlayRequest];

  // ---- The co-host
  'puddle:state': [state: PuddlePageState];
  'puddle:status': [status: HostStatus];
  /** Every message of the co-host service, for the page that shows the co-host's state. */
  'puddle:host': [event: 'host:line' | 'host:state' | 'host:testResult', payload: unknown];
  /** A line that the co-host says. Sent only to the surface that the streamer has chosen. */
  'host:line': [line: HostLine];
  /** The state of the co-host. Sent only to the surface that the streamer has chosen. */
  'host:state': [state: HostState];

  // ---- AI assistants and the Playground game
  'mcp:state': [state: McpPanelState];
  /**
   * The server for AI assistants requests something from the launcher page, for instance to launch a game.
   */
  'mcp:renderer-call': [call: McpRendererCall];
  /** An AI assistant has called a tool that the Playground game runs. */
  'mcp:call': [call: PlaygroundToolCall];

  // ---- The coach
  /** A hint from the coach. */
  'coach:cue': [cue: EncoreCue];

  // Never sent, although the bridge offers these channels
  'gift-ui:running-status': [];
  'downloads:pending-updates': [];
}

export type SendChannel = keyof MessagesToMain;
export type InvokeChannel = keyof RequestsToMain;
export type EventChannel = keyof MessagesFromMain;
export type Channel = SendChannel | InvokeChannel | EventChannel;
export type InvokeResult<C extends InvokeChannel> = RequestsToMain[C]['result'];

/**
 * The pages that may send a message on these channels. All other channels can be used by every page that has
 * the bridge.
 */
export const ALLOWED_SENDERS = {
  'chat:notify': ['main window'],
  'streak:notify': ['main window'],
  'gifts:families': ['main window', 'Studio window'],
  'gifts:known': ['main window', 'Studio window'],
  'gifts:defaults': ['main window', 'Studio window'],
  'dynactions:set': ['running Playground game'],
  'mcp:result': ['running Playground game'],
  'mcp:ready': ['running Playground game'],
  'mcp:get-state': ['main window'],
  'mcp:set-enabled': ['main window'],
  'mcp:install-claude': ['main window'],
  'mcp:rotate-token': ['main window'],
  'mcp:renderer-result': ['main window'],
  'prefs:change': ['main window', 'Studio window'],
  'cloud:open': ['main window'],
  'cloud:meet': ['main window'],
  'cloud:uploaded': ['main window'],
  'puddle:get': ['main window', 'Studio window'],
  'puddle:set': ['main window', 'Studio window'],
  'puddle:window': ['main window', 'Studio window'],
  'puddle:page-alive': ['main window', 'Studio window'],
  'puddle:test': ['main window', 'Studio window'],
  'puddle:rehearse': ['main window', 'Studio window'],
  'puddle:test-cancel': ['main window', 'Studio window'],
} as const satisfies Partial<Record<Channel, readonly PageRole[]>>;

export type PageRole = 'Studio window' | 'main window' | 'running Playground game';

/** The messages that a child process, such as the game's, forwards from its pages to the launcher. */
export const childRelayChannels = [
  'tiktok:connect',
  'tiktok:disconnect',
  'inventory:use',
  'inventory:setBadge',
  'lightning:strike',
  'lightning:simulate',
  'lightning:setThreshold',
  'powerup:setValue',
  'meter:update',
  'principal:state',
  'tower:goal',
  'tower:goalLost',
  'tower:win',
  'tower:timer',
  'tower:reset',
  'bridge:win',
  'duel:nuked',
  'duel:save',
  'duel:saved',
  'duel:saveOff',
  'sounds:request',
  'wheel:fire',
  'game:diag',
  'gameprefs:set',
  'host:hello',
  'host:done',
] as const satisfies readonly SendChannel[];

/** Further messages that only the game's process forwards to the launcher. */
export const gameOnlyRelayChannels = [
  'dynactions:set',
  'mcp:result',
  'mcp:ready',
] as const satisfies readonly SendChannel[];

/**
 * The messages that the pages of widgets may send to the launcher. These pages can't connect to a stream or
 * disconnect from it.
 */
export const emitAllowlist = childRelayChannels.filter(
  (channel) => channel !== 'tiktok:connect' && channel !== 'tiktok:disconnect',
);

/** Messages between a game and its widgets that are also sent to the hosted link. */
export const hostedRelayChannels = [
  'tower:goal',
  'tower:goalLost',
  'tower:timer',
  'tower:win',
  'tower:reset',
  'bridge:win',
  'duel:nuked',
  'duel:save',
  'duel:saved',
  'duel:saveOff',
  'audio:sfxVolume',
  'bindings:gift-images',
] as const satisfies readonly EventChannel[];

/** The last message of each of these channels is also sent to every page that opens later. */
export const channelsReplayedToNewPages = [
  'audio:sfxVolume',
  'bindings:gift-images',
  'sounds:config',
] as const satisfies readonly EventChannel[];

import type {
  ActionFire,
  ActionTestRequest,
  BindingsChanged,
  DynamicActionSet,
  GameActionsRecord,
  WidgetFireNotice,
  WidgetFireReply,
  WidgetFireRequest,
} from './records/actions.ts';
import type {
  CapturedGifts,
  GameBindings,
  GiftBindings,
  GiftDefaults,
  GiftFamilies,
  GiftImagesMessage,
  LightningMode,
} from './records/bindings.ts';
import type {
  CoachAnswer,
  EncoreCue,
  HostAck,
  HostDone,
  HostHello,
  HostLine,
  HostState,
  HostStatus,
  HostTestRequest,
  PuddlePageState,
} from './records/cohost.ts';
import type {
  DownloadComplete,
  DownloadProgress,
  GameDiag,
  GameDownloadRequest,
  GameUpdateInfo,
  GiftUiRequest,
  LaunchBlocked,
  LaunchGameRequest,
  PlaygroundOpen,
  RunningStatus,
  RunningStatusAnswer,
} from './records/games.ts';
import type {
  ChatNotice,
  ChatNoticeClick,
  CloudLocalChange,
  GoogleCode,
  GoogleStartAnswer,
  LauncherUpdateStatus,
  SessionAuth,
  StreakNotice,
  UpdateCheckAnswer,
  UpdateDownloadAnswer,
} from './records/launcher.ts';
import type {
  ChatEvent,
  ConnectionStatus,
  FollowEvent,
  GiftEvent,
  HandleClaim,
  LikeEvent,
  LivePresence,
  LivePresenceNow,
  ViewersEvent,
} from './records/live.ts';
import type {
  CommunityListingAnswer,
  CommunityListingRequest,
  McpRendererCall,
  McpRendererResult,
} from './records/playground.ts';
import type {
  BridgeWin,
  DuelNuked,
  DuelSave,
  DuelSaveOff,
  DuelSaved,
  PrincipalState,
  TowerTimer,
} from './records/relays.ts';
import type { SoundConfig, SoundPlayRequest, SoundRule, SoundsState } from './records/sounds.ts';
import type {
  AssetLibraryEntry,
  DroppedElement,
  Framing,
  InGameOverlayStatus,
  InGameRequest,
  InGameStartReply,
  LaunchStudioRequest,
  LayoutKey,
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

/** One-way messages from a page to the main process, with their arguments. */
export interface Sends {
  // Process, windows and small services
  /** Nothing happens */
  ping: [];
  /** {title, body, channel, id}: shows a chat notification */
  'chat:notify': [notice: ChatNotice];
  /** {title, body}: shows a streak notification */
  'streak:notify': [notice: StreakNotice];
  /** Minimises the sender's window */
  'minimize-window': [];
  /** Maximises the sender's window or restores it */
  'maximize-window': [];
  /** Closes the sender's window */
  'close-window': [];
  /** The launcher quits */
  'app:quit': [];
  /** A URL text, opened in the system browser */
  'open-external': [url: string];
  /** Nothing happens */
  'stop-gift-ui': [];
  /** A game id; nothing happens */
  'downloads:clear-game-update': [gameId: string];
  /** The access token, or null after sign-out */
  'live:auth': [token: string | null];
  'lightning:strike': [];
  /** The item the page uses */
  'inventory:use': [item: unknown];

  // Language, stores and launcher services
  /** A language tag */
  'i18n:set-locale': [tag: string];
  /** Preferences object of the running game */
  'gameprefs:set': [preferences: Record<string, unknown>];
  /** The compiled sound rules are pushed again */
  'sounds:request': [];
  /** Runs the verified installer */
  'launcher:install-update': [];

  // Live events, gifts and widget fires
  /** The streamer's TikTok user name */
  'tiktok:connect': [username: string];
  /** Ends the live session */
  'tiktok:disconnect': [];
  'gifts:families': [families: GiftFamilies];
  /** Default gift per game and action */
  'gifts:defaults': [defaults: GiftDefaults];
  'wheel:fire': [request: WidgetFireRequest];
  'actions:test': [request: ActionTestRequest];
  /** DynamicActionSet or null */
  'dynactions:set': [set: DynamicActionSet | null];

  // Game relays
  /** Simulated likes for the lightning meter */
  'lightning:simulate': [value?: unknown];
  /** A new threshold for the lightning meter */
  'lightning:setThreshold': [value: unknown];
  /** A power-up value of the game */
  'powerup:setValue': [value: unknown];
  /** A badge value of the game's inventory */
  'inventory:setBadge': [value: unknown];
  /** The game's meter */
  'meter:update': [value: unknown];
  /** The state of the game's principal */
  'principal:state': [state: PrincipalState];
  /** The tower reached its goal; no page reads a payload */
  'tower:goal': [value?: unknown];
  /** The goal was lost again; no page reads a payload */
  'tower:goalLost': [value?: unknown];
  /** Tells the win counters that a round timer owns this goal's win */
  'tower:timer': [timer: TowerTimer];
  /** The game books a win; the win counters count it */
  'tower:win': [empty: Record<string, unknown>];
  /** The game rebuilds the tower from zero */
  'tower:reset': [empty: Record<string, unknown>];
  /** A tower was nuked and its rescue is offered */
  'duel:nuked': [nuked: DuelNuked];
  /** A viewer's gift asks the game to restore that side's tower */
  'duel:save': [save: DuelSave];
  /** The game's answer to a rescue */
  'duel:saved': [saved: DuelSaved];
  /** Withdraws the offer, for example because the round ended */
  'duel:saveOff': [off: DuelSaveOff];
  /** One round won by a team; one message per round */
  'bridge:win': [win: BridgeWin];
  /** The pictures of the gifts that fire the game's built-in actions */
  'bindings:gift-images': [message: GiftImagesMessage];
  /** Studio's master overlay volume */
  'audio:sfxVolume': [volume: number];

  // Games and the store
  /** {gameId, supabaseUrl, targetVersion, auth} */
  'games:download': [request: GameDownloadRequest];
  'launch-game': [request: LaunchGameRequest];
  /** Closes the running game */
  'stop-game': [];
  /** {gameId}: opens that game's gift window */
  'launch-gift-ui': [request: GiftUiRequest];
  'game:diag': [diag: GameDiag];

  // Studio
  /** Opens the Studio window or routes the open one (handleLaunchStudio) */
  'launch-studio': [request: LaunchStudioRequest];
  /** Opens or retargets the capture window (handleOpenOverlay) */
  'studio:open-overlay': [request: OpenOverlayRequest];
  /** When alive: studio:set-game "" to the window and tuck it; captureGameId = null */
  'studio:destroy-overlay': [];
  /** Reposition the window; relay overlay:framing {on: true} */
  'studio:reposition-overlay': [];
  /** Tuck the window; relay overlay:framing {on: false} */
  'studio:tuck-overlay': [];
  /** A test gift to every overlay surface */
  'studio:test-gift': [gift: TestGiftRequest];
  /** Hands the live scene to the surface of its mode */
  'studio:update-overlay-layout': [scene: SceneUpdate | unknown[]];
  /** Replaces the scene of its layout key */
  'studio:save-overlay-layout': [request: LayoutSaveRequest];
  /** Deletes the scene of its layout key */
  'studio:reset-overlay-layout': [request: LayoutKey];
  /** Stops linkServer and the hosted relay */
  'studio:link-stop': [];
  /** Switches the overlay off */
  'studio:ingame-stop': [];
  /** Sends one SoundPlayRequest on sounds:play to the capture surfaces */
  'sounds:test': [soundId: string];

  // AI co-host
  /** The client's keepAlive */
  'puddle:page-alive': [];
  /** The client's hello, from every sender */
  'host:hello': [hello: HostHello];
  /** The client's done with the id, from every sender */
  'host:done': [done: HostDone];

  // Playground bridge
  /** McpRendererResult */
  'mcp:renderer-result': [result: McpRendererResult];
  /** The answer to one mcp:call */
  'mcp:result': [result: unknown];
  /** The Playground editor is open and ready for AI control */
  'mcp:ready': [value?: unknown];

  // Streamer progress and rewards
  /** AnswerCue with the id as text (empty when missing) and accepted true only when exactly true */
  'coach:answer': [answer: CoachAnswer];
  /** SetCues with true only when exactly true */
  'coach:set-cues': [on: boolean];
}

/** Requests from a page that get exactly one answer. */
export interface Invokes {
  // Process, windows and small services
  /** Answers the launcher's version text */
  'app:get-version': { args: []; answer: string };
  /** Answers true when the launcher starts at login */
  'settings:get-launch-on-startup': { args: []; answer: boolean };
  /** On/off → the value now set */
  'settings:set-launch-on-startup': { args: [on: boolean]; answer: boolean };
  /** Game id → always an empty object */
  'bindings:get-images': { args: [gameId: string]; answer: Record<string, unknown> };
  /** Answers always an empty list */
  'downloads:get-pending': { args: []; answer: unknown[] };
  /** Answers sessionToken or null */
  'game:session-token': { args: []; answer: string | null };

  // Language, stores and launcher services
  /** Game id → that game's GiftBindings */
  'bindings:get': { args: [gameId: string]; answer: GiftBindings };
  /** Game id, GiftBindings → true, or false when invalid */
  'bindings:set': { args: [gameId: string, bindings: GiftBindings]; answer: boolean };
  /** Game id → true, or false without an id */
  'bindings:reset': { args: [gameId: string]; answer: boolean };
  /** Game id → preferences object */
  'gameprefs:get-for': { args: [gameId: string]; answer: Record<string, unknown> };
  /** Game id, preferences object → the object, or null when invalid */
  'gameprefs:set-for': {
    args: [gameId: string, preferences: Record<string, unknown>];
    answer: Record<string, unknown> | null;
  };
  /** Answers SoundsState */
  'sounds:get': { args: []; answer: SoundsState };
  /** List of SoundRule → true, or false when not a list */
  'sounds:set-rules': { args: [rules: SoundRule[]]; answer: boolean };
  /** Sound id → true, or false when no such sound exists */
  'sounds:delete': { args: [soundId: string]; answer: boolean };
  /** Sound id, name → true, or false when no such sound exists */
  'sounds:rename': { args: [soundId: string, name: string]; answer: boolean };
  /** Sound id → file URL, or null */
  'sounds:url': { args: [soundId: string]; answer: string | null };
  /** Store key → the store's whole content, or null */
  'cloud:get-local': {
    args: [key: 'gift-bindings' | 'game-actions' | 'overlay-layouts' | 'sound-effects' | 'game-prefs'];
    answer: Record<string, unknown> | null;
  };
  /** Store key, content → true, or false when refused */
  'cloud:apply': {
    args: [
      key: 'gift-bindings' | 'game-actions' | 'overlay-layouts' | 'sound-effects' | 'game-prefs',
      content: Record<string, unknown>,
    ];
    answer: boolean;
  };
  /** Game id → GameActionsRecord */
  'gameactions:get': { args: [gameId: string]; answer: GameActionsRecord };
  /** Game id, GameActionsRecord → true, or false without an id */
  'gameactions:set': { args: [gameId: string, record: GameActionsRecord]; answer: boolean };
  /** Game id → true, or false without an id */
  'gameactions:reset': { args: [gameId: string]; answer: boolean };
  /** Answers {ok, version} or {ok: false, reason} */
  'launcher:check-for-update': { args: []; answer: UpdateCheckAnswer };
  /** Answers {ok} or {ok: false, reason} */
  'launcher:download-update': { args: []; answer: UpdateDownloadAnswer };
  /** Answers {port} of the sign-in catcher, or {error} */
  'auth:google-start': { args: []; answer: GoogleStartAnswer };

  // Live events, gifts and widget fires
  /** Answers {live, username, startedAt} */
  'live:presence-now': { args: []; answer: LivePresenceNow };
  /** Answers the captured gift catalogue */
  'gifts:get-captured': { args: []; answer: CapturedGifts };
  /** Answers the current DynamicActionSet or null */
  'dynactions:get': { args: []; answer: DynamicActionSet | null };

  // Games and the store
  /** Answers ids of the installed games */
  'games:installed': { args: []; answer: string[] };
  /** Game id → true or false */
  'games:is-installed': { args: [gameId: string]; answer: boolean };
  /** Game id → installed version text */
  'games:version': { args: [gameId: string]; answer: string | null };
  /** Answers the games folder */
  'settings:get-install-dir': { args: []; answer: string };
  /** Opens the games folder in the file manager */
  'settings:open-install-dir': { args: []; answer: void };
  /** (ignored, auth) → one entry per game with local and remote versions */
  'games:check-updates': { args: [supabaseUrl: unknown, auth?: SessionAuth]; answer: GameUpdateInfo[] };
  /** (game id, ignored, auth) → that game's entry or null */
  'games:check-one': {
    args: [gameId: string, supabaseUrl: unknown, auth?: SessionAuth];
    answer: GameUpdateInfo | null;
  };
  /** Game id → true when removed */
  'games:uninstall': { args: [gameId: string]; answer: boolean };
  /** Answers RunningStatus with giftUi false */
  'get-running-status': { args: []; answer: RunningStatusAnswer };

  // Studio
  /** {open: alive and captureGameId not null, gameId: captureGameId} */
  'studio:overlay-status': { args: []; answer: OverlayStatus };
  'studio:get-overlays': { args: [scene: string | LayoutKey]; answer: StudioOverlaysReply };
  /** Main, request, no payload) → list of AssetLibraryEntry (getAssetLibrary). */
  'studio:get-asset-library': { args: []; answer: AssetLibraryEntry[] };
  'studio:link-start': { args: [request: LinkStartRequest]; answer: LinkStartReply };
  'studio:link-status': { args: []; answer: LinkStatus };
  /** Switches the overlay on; answers {ok, ...InGameOverlayStatus of that game} */
  'studio:ingame-start': { args: [request: InGameRequest]; answer: InGameStartReply };
  /** InGameOverlayStatus of that game; sent on every change */
  'studio:ingame-status': { args: [request: InGameRequest]; answer: InGameOverlayStatus };

  // AI co-host
  /** GetPuddleState */
  'puddle:get': { args: []; answer: PuddlePageState | null };
  /** HandlePuddleSet */
  'puddle:set': { args: [settings: Record<string, unknown>]; answer: PuddlePageState | null };
  /** True and isHostAvailable → openPuddleWindow; true while not available → nothing; any other value → closePuddleWindow; then getPuddleState */
  'puddle:window': { args: [open: boolean]; answer: PuddlePageState | null };
  /** While the LIVE status is "connected": {ok false, reason "live"}; else keepAlive, then the client's test (a HostAck) */
  'puddle:test': { args: [request: HostTestRequest]; answer: HostAck };
  /** As puddle:test, with the client's rehearse */
  'puddle:rehearse': { args: []; answer: HostAck };
  /** The client's cancelTests */
  'puddle:test-cancel': { args: []; answer: HostAck };

  // Playground bridge
  /** The community games list, asked from the realtime server */
  'playground:community': { args: [request: CommunityListingRequest]; answer: CommunityListingAnswer };
  /** Answers McpPanelState */
  'mcp:get-state': { args: []; answer: Record<string, unknown> };
  /** Boolean: server on or off */
  'mcp:set-enabled': { args: [on: boolean]; answer: unknown };
  /** Answers ClaudeSetupOutcome */
  'mcp:install-claude': { args: []; answer: 'opened' | 'notInstalled' | 'openFailed' | 'noBundle' };
  'mcp:rotate-token': { args: []; answer: unknown };
}

/** One-way messages from the main process to pages or to the running game. */
export interface Events {
  // Process, windows and small services
  /** {channel, id} of the clicked notification */
  'chat:notify-click': [click: ChatNoticeClick];
  'streak:notify-click': [];
  /** Offered by the bridge, never sent */
  'gift-ui:running-status': [];
  /** Offered by the bridge, never sent */
  'downloads:pending-updates': [];
  /** Asks the page for a fresh token */
  'live:token-refresh': [];
  'lightning:strike': [];
  'inventory:use': [item: unknown];

  // Language, stores and launcher services
  /** The new UI language code */
  'i18n:locale': [locale: 'en' | 'id' | 'ca' | 'de' | 'es' | 'fr' | 'it' | 'pt' | 'tr' | 'ru' | 'ja' | 'zh'];
  /** The new UI language code */
  'studio:locale': [
    locale: 'en' | 'id' | 'ca' | 'de' | 'es' | 'fr' | 'it' | 'pt' | 'tr' | 'ru' | 'ja' | 'zh',
  ];
  /** GameBindings of the running game */
  'bindings:updated': [bindings: GameBindings];
  /** Preferences object */
  'gameprefs:updated': [preferences: Record<string, unknown>];
  'cloud:local-changed': [change: CloudLocalChange];
  /** The game's GameActionsRecord */
  'actions:updated': [record: GameActionsRecord];
  'launcher:update-status': [status: LauncherUpdateStatus];
  /** {code, error} */
  'auth:google-code': [result: GoogleCode];

  // Live events, gifts and widget fires
  'tiktok:status': [status: ConnectionStatus];
  'tiktok:gift': [gift: GiftEvent];
  'tiktok:like': [like: LikeEvent];
  'tiktok:follow': [follow: FollowEvent];
  'tiktok:viewers': [viewers: ViewersEvent];
  'tiktok:chat': [chat: ChatEvent];
  /** (channel, payload) of a message for the widget pages */
  'studio:forward': [channel: string, payload: unknown];
  /** {managed, likes} for the lightning action */
  'lightning:mode': [mode: LightningMode];
  'live:presence': [presence: LivePresence];
  'live:claim': [claim: HandleClaim];
  /** The captured gift catalogue */
  'gifts:catalog': [catalog: CapturedGifts];
  'widget:fired': [reply: WidgetFireReply];
  'actions:test-fire': [fire: ActionFire];
  /** Outcome of a widget fire */
  'studio:widget-fire': [outcome: WidgetFireNotice];
  /** DynamicActionSet or null */
  'dynactions:changed': [set: DynamicActionSet | null];

  // Game relays
  'lightning:simulate': [value?: unknown];
  'lightning:setThreshold': [value: unknown];
  'powerup:setValue': [value: unknown];
  'inventory:setBadge': [value: unknown];
  'meter:update': [value: unknown];
  'principal:state': [state: PrincipalState];
  'tower:goal': [value?: unknown];
  'tower:goalLost': [value?: unknown];
  'tower:timer': [timer: TowerTimer];
  'tower:win': [empty: Record<string, unknown>];
  'tower:reset': [empty: Record<string, unknown>];
  'duel:nuked': [nuked: DuelNuked];
  'duel:save': [save: DuelSave];
  'duel:saved': [saved: DuelSaved];
  'duel:saveOff': [off: DuelSaveOff];
  'bridge:win': [win: BridgeWin];
  'bindings:gift-images': [message: GiftImagesMessage];
  'audio:sfxVolume': [volume: number];

  // Games and the store
  'games:download-progress': [progress: DownloadProgress];
  'games:download-complete': [outcome: DownloadComplete];
  'game:running-status': [status: RunningStatus];
  'game:launch-blocked': [blocked: LaunchBlocked];
  /** {id, channel} of the Playground document to open */
  'playground:open': [document: PlaygroundOpen];

  // Gift actions and sound alerts
  /** {gameId}: the stored bindings of that game changed outside the page */
  'studio:bindings-changed': [change: BindingsChanged];

  // Studio
  /** The window-mode scene */
  'studio:layout-updated': [layout: SceneElement[]];
  /** The page loads that game's scene */
  'studio:set-game': [gameId: string];
  /** The hosted relay's state, on every change */
  'studio:link-relay-status': [status: RelayStatus];
  /** What the hosted link leaves out */
  'studio:link-dropped': [dropped: DroppedElement[]];
  'studio:ingame-status': [status: InGameOverlayStatus];
  /** Whether the capture window is shown for framing; sent when it is repositioned or tucked */
  'overlay:framing': [framing: Framing];
  /** The compiled sound rules for the sound engine pages */
  'sounds:config': [config: SoundConfig];
  /** A sound test: played at once, outside every cooldown and counter */
  'sounds:play': [request: SoundPlayRequest];

  // AI co-host
  /** The co-host state, after every change */
  'puddle:state': [state: PuddlePageState];
  /** The co-host service client's status, when it changed */
  'puddle:status': [status: HostStatus];
  /** A copy of every message of the co-host service */
  'puddle:host': [event: 'host:line' | 'host:state' | 'host:testResult', payload: unknown];
  /** One spoken line, to the surface of the chosen mode */
  'host:line': [line: HostLine];
  /** Whether the co-host is on, and which one, to the surface of the chosen mode */
  'host:state': [state: HostState];

  // Playground bridge
  /** McpPanelState after every change */
  'mcp:state': [state: Record<string, unknown>];
  /** McpRendererCall */
  'mcp:renderer-call': [call: McpRendererCall];
  /** One tool call for the Playground game */
  'mcp:call': [call: unknown];

  // Streamer progress and rewards
  /** The launcher page's toast */
  'coach:cue': [cue: EncoreCue];
}

export type SendChannel = keyof Sends;
export type InvokeChannel = keyof Invokes;
export type EventChannel = keyof Events;
export type Channel = SendChannel | InvokeChannel | EventChannel;
export type Answer<C extends InvokeChannel> = Invokes[C]['answer'];

/** Offered by the page bridge without a handler: a request on them fails at the caller. */
export const UNHANDLED_CHANNELS = [
  'mcp:get-state',
  'mcp:set-enabled',
  'mcp:install-claude',
  'mcp:rotate-token',
  'mcp:renderer-result',
  'mcp:result',
  'mcp:ready',
] as const;

/** The only pages that a channel listens to. A channel that is not named here listens to every page with the bridge. */
export const CHANNEL_SENDERS = {
  'chat:notify': ['main window'],
  'streak:notify': ['main window'],
  'gifts:families': ['main window', 'Studio window'],
  'gifts:defaults': ['main window', 'Studio window'],
  'dynactions:set': ['running Playground game'],
  'puddle:get': ['main window', 'Studio window'],
  'puddle:set': ['main window', 'Studio window'],
  'puddle:window': ['main window', 'Studio window'],
  'puddle:page-alive': ['main window', 'Studio window'],
  'puddle:test': ['main window', 'Studio window'],
  'puddle:rehearse': ['main window', 'Studio window'],
  'puddle:test-cancel': ['main window', 'Studio window'],
} as const satisfies Partial<Record<Channel, readonly PageRole[]>>;

export type PageRole = 'Studio window' | 'main window' | 'running Playground game';

/** What the pages of a child process send and the child passes up its pipe. */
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

/** Passed up by game children only. */
export const gameOnlyRelayChannels = [
  'dynactions:set',
  'mcp:result',
  'mcp:ready',
] as const satisfies readonly SendChannel[];

/** What link surfaces may send: they never steer the live connection. */
export const emitAllowlist = childRelayChannels.filter(
  (channel) => channel !== 'tiktok:connect' && channel !== 'tiktok:disconnect',
);

/** Game messages that also travel to the hosted link page. */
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

/** Messages whose last value a page that connects later still needs. */
export const stickyChannels = [
  'audio:sfxVolume',
  'bindings:gift-images',
  'sounds:config',
] as const satisfies readonly EventChannel[];

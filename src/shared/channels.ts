import type { LanguageCode } from './languages.ts';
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
  GiftCatalogEntry,
  GiftDefaults,
  GiftFamilies,
  GiftImagesMessage,
  LightningMode,
} from './records/bindings.ts';
import type { CoachAnswer, EncoreCue } from './records/coach.ts';
import type {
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
  PagePrefs,
  SessionAuth,
  SettingKey,
  SettingRow,
  SettingsMeeting,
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
  ClaudeSetupOutcome,
  McpCall,
  McpPanelState,
  McpRendererCall,
  McpRendererResult,
  McpResult,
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
import type { SoundConfig, SoundPlayRequest, SoundRule, StoredSounds } from './records/sounds.ts';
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

/** What a game and its widgets tell each other: sent to the main process, which passes it on. */
export interface GameRelays {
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
}

/** One-way messages from a page to the main process, with their arguments. */
export interface Sends extends GameRelays {
  // Process, windows and small services
  /** Nothing happens */
  ping: [];
  /** Shows a desktop notification; a click on it leads to the chat */
  'chat:notify': [notice: ChatNotice];
  /** Reminds the streamer of the streak on the desktop */
  'streak:notify': [notice: StreakNotice];
  /** Minimises the sender's window */
  'minimize-window': [];
  /** Maximises the sender's window or restores it */
  'maximize-window': [];
  /** Closes the sender's window */
  'close-window': [];
  /** The launcher quits; sent by a game, the game alone ends */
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
  /** A language tag such as pt-BR */
  'i18n:set-locale': [tag: string];
  /** The running game's own preferences */
  'gameprefs:set': [preferences: Record<string, unknown>];
  /** Some preferences of the launcher's pages, for the account's copy */
  'prefs:change': [key: keyof PagePrefs, part: Record<string, unknown>];
  /** The compiled sound rules are pushed again */
  'sounds:request': [];
  /** Runs the verified installer */
  'launcher:install-update': [];
  /** Whether the launcher looks for updates by itself; sent at the page's start and at each change */
  'launcher:auto-update': [on: boolean];

  // Live events, gifts and widget fires
  /** The streamer's TikTok user name */
  'tiktok:connect': [username: string];
  /** Ends the live session */
  'tiktok:disconnect': [];
  'gifts:families': [families: GiftFamilies];
  /** Every gift that the page knows, with its picture and price */
  'gifts:known': [gifts: readonly GiftCatalogEntry[]];
  /** Default gift per game and action */
  'gifts:defaults': [defaults: GiftDefaults];
  'wheel:fire': [request: WidgetFireRequest];
  'actions:test': [request: ActionTestRequest];
  'dynactions:set': [set: DynamicActionSet | null];

  // Games and the store
  'games:download': [request: GameDownloadRequest];
  'launch-game': [request: LaunchGameRequest];
  /** Closes the running game */
  'stop-game': [];
  /** Opens the game's gift window */
  'launch-gift-ui': [request: GiftUiRequest];
  'game:diag': [diag: GameDiag];

  // Studio
  /** Opens the Studio window, or leads the open one to the page asked for */
  'launch-studio': [request: LaunchStudioRequest];
  /** Opens the capture window with a game's overlays, or gives the open one another game */
  'studio:open-overlay': [request: OpenOverlayRequest];
  /** Empties the capture window and moves it off the screen */
  'studio:destroy-overlay': [];
  /** Brings the capture window on screen, so that a streaming program can be framed by it */
  'studio:reposition-overlay': [];
  /** Moves the capture window off the screen, where it is still captured */
  'studio:tuck-overlay': [];
  /** A test gift to every overlay surface */
  'studio:test-gift': [gift: TestGiftRequest];
  /** Hands the scene being edited to the surface that shows it */
  'studio:update-overlay-layout': [scene: SceneUpdate | unknown[]];
  /** What an element of the capture window has counted, for when the window opens again; null once it begins anew */
  'studio:keep-totals': [elementId: string, totals: unknown];
  'studio:save-overlay-layout': [request: LayoutSaveRequest];
  'studio:reset-overlay-layout': [request: LayoutKey];
  /** Stops the overlay link, hosted or not */
  'studio:link-stop': [];
  /** Switches the overlay off */
  'studio:ingame-stop': [];
  /** Plays a sound once on every capture surface, at its rule's volume in percent */
  'sounds:test': [soundId: string, volume?: number];

  // AI co-host
  /** Sent while the co-host's panel is open: it keeps the line to the service */
  'puddle:page-alive': [];
  /** A surface is ready to show the co-host */
  'host:hello': [hello: HostHello];
  /** A surface has played a line to its end */
  'host:done': [done: HostDone];

  // Playground bridge
  'mcp:renderer-result': [result: McpRendererResult];
  /** The answer to one `mcp:call` */
  'mcp:result': [result: McpResult];
  /** The Playground editor is open and ready for AI control. `page`: made up by the page anew each time it loads. */
  'mcp:ready': [value?: { page?: string }];

  // Streamer progress and rewards
  'coach:answer': [answer: CoachAnswer];
  'coach:set-cues': [on: boolean];
}

/** Requests from a page that get exactly one answer. */
export interface Invokes {
  // Process, windows and small services
  'app:get-version': { args: []; answer: string };
  /** Whether the launcher starts at login */
  'settings:get-launch-on-startup': { args: []; answer: boolean };
  /** Answers the value now set */
  'settings:set-launch-on-startup': { args: [on: boolean]; answer: boolean };
  /** Always empty */
  'bindings:get-images': { args: [gameId: string]; answer: Record<string, unknown> };
  /** Always empty */
  'downloads:get-pending': { args: []; answer: unknown[] };
  /** The account's access token; null while signed out */
  'game:session-token': { args: []; answer: string | null };

  // Language, stores and launcher services
  'bindings:get': { args: [gameId: string]; answer: GiftBindings };
  /** False for what is no map of bindings. With the former ones, only what differs from them changes */
  'bindings:set': {
    args: [gameId: string, bindings: GiftBindings, former?: GiftBindings];
    answer: boolean;
  };
  /** With the former ones, only these are reset */
  'bindings:reset': { args: [gameId: string, former?: GiftBindings]; answer: boolean };
  'gameprefs:get-for': { args: [gameId: string]; answer: Record<string, unknown> };
  /** Null when refused */
  'gameprefs:set-for': {
    args: [gameId: string, preferences: Record<string, unknown>];
    answer: Record<string, unknown> | null;
  };
  'sounds:get': { args: []; answer: StoredSounds };
  /** With the former ones, only what differs from them changes */
  'sounds:set-rules': { args: [rules: SoundRule[], former?: SoundRule[]]; answer: boolean };
  /** False when there is no such sound */
  'sounds:delete': { args: [soundId: string]; answer: boolean };
  /** False when there is no such sound */
  'sounds:rename': { args: [soundId: string, name: string]; answer: boolean };
  /** A file address; null when there is no such sound */
  'sounds:url': { args: [soundId: string]; answer: string | null };
  /** What `settings:stuck` told last, for a page that comes later */
  'settings:get-stuck': { args: []; answer: boolean };
  /** A store's whole content */
  'cloud:get-local': {
    args: [key: CloudLocalChange['key']];
    answer: Record<string, unknown> | null;
  };
  /** Replaces a store's whole content */
  'cloud:apply': {
    args: [key: CloudLocalChange['key'], content: Record<string, unknown>];
    answer: boolean;
  };
  /** An account has signed in: from the answer on, all settings here are its own. `prefs`: as the page has kept them */
  'cloud:open': { args: [userId: string, prefs: PagePrefs]; answer: PagePrefs | null };
  /** Brings the account's rows and this computer's settings together; without rows only tells what is new here */
  'cloud:meet': {
    args: [userId: string, keys: readonly SettingKey[], rows: SettingRow[] | null];
    answer: SettingsMeeting;
  };
  /** The account has taken an upload */
  'cloud:uploaded': { args: [userId: string, key: SettingKey, updatedAt: string]; answer: void };
  'gameactions:get': { args: [gameId: string]; answer: GameActionsRecord };
  /** With the former record, only what differs from it changes */
  'gameactions:set': {
    args: [gameId: string, record: GameActionsRecord, former?: GameActionsRecord];
    answer: boolean;
  };
  'gameactions:reset': { args: [gameId: string]; answer: boolean };
  'launcher:check-for-update': { args: []; answer: UpdateCheckAnswer };
  'launcher:download-update': { args: []; answer: UpdateDownloadAnswer };
  /** Opens the door through which the browser brings the sign-in back */
  'auth:google-start': { args: []; answer: GoogleStartAnswer };

  // Live events, gifts and widget fires
  'live:presence-now': { args: []; answer: LivePresenceNow };
  /** What `tiktok:status` told last, for a page that comes later */
  'tiktok:get-status': { args: []; answer: ConnectionStatus };
  'gifts:get-captured': { args: []; answer: CapturedGifts };
  'dynactions:get': { args: []; answer: DynamicActionSet | null };

  // Games and the store
  'games:installed': { args: []; answer: string[] };
  'games:is-installed': { args: [gameId: string]; answer: boolean };
  /** Null when no version was noted */
  'games:version': { args: [gameId: string]; answer: string | null };
  'settings:get-install-dir': { args: []; answer: string };
  /** Shows the games folder in the file manager */
  'settings:open-install-dir': { args: []; answer: void };
  /** Removes what downloads of games and launchers have left behind; false when some of it could not go */
  'settings:clear-cache': { args: []; answer: boolean };
  /** The games that can be installed or updated; the first argument is ignored */
  'games:check-updates': { args: [supabaseUrl: unknown, auth?: SessionAuth]; answer: GameUpdateInfo[] };
  /** Null if there is no newer version, undefined if the store can't be reached. The second argument is ignored */
  'games:check-one': {
    args: [gameId: string, supabaseUrl: unknown, auth?: SessionAuth];
    answer: GameUpdateInfo | null | undefined;
  };
  'games:uninstall': { args: [gameId: string]; answer: boolean };
  'get-running-status': { args: []; answer: RunningStatusAnswer };

  // Studio
  'studio:overlay-status': { args: []; answer: OverlayStatus };
  /** Null when it could not be read: an empty scene in its place would be saved over the streamer's own */
  'studio:get-overlays': { args: [scene: string | LayoutKey]; answer: StudioOverlaysReply | null };
  'studio:get-asset-library': { args: []; answer: AssetLibraryEntry[] };
  'studio:link-start': { args: [request: LinkStartRequest]; answer: LinkStartReply };
  'studio:link-status': { args: []; answer: LinkStatus };
  /** Shows the overlays inside the running game */
  'studio:ingame-start': { args: [request: InGameRequest]; answer: InGameStartReply };
  'studio:ingame-status': { args: [request: InGameRequest]; answer: InGameOverlayStatus };

  // AI co-host
  'puddle:get': { args: []; answer: PuddlePageState | null };
  /** Changes some settings and keeps the others */
  'puddle:set': { args: [settings: Record<string, unknown>]; answer: PuddlePageState | null };
  /** Opens or closes the co-host's own window */
  'puddle:window': { args: [open: boolean]; answer: PuddlePageState | null };
  /** Lets the co-host answer a made-up event; refused while live */
  'puddle:test': { args: [request: HostTestRequest]; answer: HostAck };
  /** Lets the co-host answer a made-up stream; refused while live */
  'puddle:rehearse': { args: []; answer: HostAck };
  'puddle:test-cancel': { args: []; answer: HostAck };

  // Playground bridge
  'playground:community': { args: [request: CommunityListingRequest]; answer: CommunityListingAnswer };
  /** Null where there is no server for assistants */
  'mcp:get-state': { args: []; answer: McpPanelState | null };
  'mcp:set-enabled': { args: [on: boolean]; answer: boolean };
  'mcp:install-claude': { args: []; answer: ClaudeSetupOutcome };
  'mcp:rotate-token': { args: []; answer: boolean };
}

/** One-way messages from the main process to pages or to the running game. */
export interface Events extends GameRelays {
  // Process, windows and small services
  'chat:notify-click': [click: ChatNoticeClick];
  'streak:notify-click': [];
  /** Offered by the bridge, never sent */
  'gift-ui:running-status': [];
  /** Offered by the bridge, never sent */
  'downloads:pending-updates': [];
  /** Asks the page for a fresh token */
  'live:token-refresh': [];
  /** Nobody sees the launcher's window now */
  'launcher:behind': [isBehind: boolean];
  'lightning:strike': [];
  'inventory:use': [item: unknown];

  // Language, stores and launcher services
  /** Whether the disk keeps refusing what the streamer changes */
  'settings:stuck': [isStuck: boolean];
  'i18n:locale': [locale: LanguageCode];
  'studio:locale': [locale: LanguageCode];
  'bindings:updated': [bindings: GameBindings];
  'gameprefs:updated': [preferences: Record<string, unknown>];
  'cloud:local-changed': [change: CloudLocalChange];
  'actions:updated': [record: GameActionsRecord];
  'launcher:update-status': [status: LauncherUpdateStatus];
  'auth:google-code': [result: GoogleCode];

  // Live events, gifts and widget fires
  'tiktok:status': [status: ConnectionStatus];
  'tiktok:gift': [gift: GiftEvent];
  'tiktok:like': [like: LikeEvent];
  'tiktok:follow': [follow: FollowEvent];
  'tiktok:viewers': [viewers: ViewersEvent];
  'tiktok:chat': [chat: ChatEvent];
  /** A message for the widget pages inside */
  'studio:forward': [channel: string, payload: unknown];
  'lightning:mode': [mode: LightningMode];
  'live:presence': [presence: LivePresence];
  'live:claim': [claim: HandleClaim];
  'gifts:catalog': [catalog: CapturedGifts];
  'widget:fired': [reply: WidgetFireReply];
  'actions:test-fire': [fire: ActionFire];
  /** What came of a widget that fired an action */
  'studio:widget-fire': [outcome: WidgetFireNotice];
  'dynactions:changed': [set: DynamicActionSet | null];

  // Games and the store
  'games:download-progress': [progress: DownloadProgress];
  'games:download-complete': [outcome: DownloadComplete];
  'game:running-status': [status: RunningStatus];
  'game:launch-blocked': [blocked: LaunchBlocked];
  /** It ended though nobody had closed it */
  'game:crashed': [gameId: string];
  'playground:open': [document: PlaygroundOpen];

  // Gift actions and sound alerts
  /** The bindings of a game changed outside the page */
  'studio:bindings-changed': [change: BindingsChanged];

  // Studio
  'studio:layout-updated': [layout: SceneElement[]];
  /** The account's newer copy has taken the place of this computer's, in these entries of the file */
  'studio:copy-applied': [key: SettingKey, ids: readonly string[]];
  /** What the elements of the capture window had counted in this stream when it was last open */
  'studio:totals': [copies: Record<string, unknown>];
  /** Names the evening whose viewers the boards count */
  'studio:evening': [name: string];
  /** The page loads that game's scene */
  'studio:set-game': [gameId: string];
  /** The streamer has closed the capture window by hand */
  'studio:overlay-status': [status: OverlayStatus];
  'studio:link-relay-status': [status: RelayStatus];
  /** What the hosted link leaves out */
  'studio:link-dropped': [dropped: DroppedElement[]];
  'studio:ingame-status': [status: InGameOverlayStatus];
  /** Another window lies over Studio, or no longer */
  'studio:behind': [isBehind: boolean];
  'overlay:framing': [framing: Framing];
  /** The compiled sound rules */
  'sounds:config': [config: SoundConfig];
  /** A sound that plays at once, outside every cooldown and counter: a test, or that of an action as it is fired */
  'sounds:play': [request: SoundPlayRequest];

  // AI co-host
  'puddle:state': [state: PuddlePageState];
  'puddle:status': [status: HostStatus];
  /** A copy of every message of the co-host service */
  'puddle:host': [event: 'host:line' | 'host:state' | 'host:testResult', payload: unknown];
  /** One spoken line, to the surface of the chosen mode */
  'host:line': [line: HostLine];
  /** Whether the co-host is on, and which one, to the surface of the chosen mode */
  'host:state': [state: HostState];

  // Playground bridge
  'mcp:state': [state: McpPanelState];
  'mcp:renderer-call': [call: McpRendererCall];
  /** One tool call for the Playground game */
  'mcp:call': [call: McpCall];

  // Streamer progress and rewards
  'coach:cue': [cue: EncoreCue];
}

export type SendChannel = keyof Sends;
export type InvokeChannel = keyof Invokes;
export type EventChannel = keyof Events;
export type Channel = SendChannel | InvokeChannel | EventChannel;
export type Answer<C extends InvokeChannel> = Invokes[C]['answer'];

/** The only pages that a channel listens to. A channel that is not named here listens to every page with the bridge. */
export const CHANNEL_SENDERS = {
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

/**
 * The kind of surface on which a scene is shown: the capture window, a web source, or the in-game overlay.
 */
export type CaptureMode = 'window' | 'link' | 'game';

/** The area on which a scene's elements are placed, in pixels. */
export interface SceneCanvas {
  /** Default 800. */
  width: number;
  /** Default 600. */
  height: number;
  /** The color behind the scene. Default "transparent". */
  background: string;
}

/** A widget in a scene, with its position and size in pixels of the canvas. */
export interface SceneElement {
  id: string;
  name?: string;
  url: string;
  x: number;
  y: number;
  width: number;
  height: number;
  /**
   * The size for which the widget's page was designed. The page is scaled from this size to `width` and
   * `height`.
   */
  nativeWidth?: number;
  nativeHeight?: number;
  /** False if the streamer has hidden the element. */
  enabled?: boolean;
}

/** The id of a widget that is part of a game's package: the game's id, ":" and the overlay's id. */
type GameOverlayId = string;

/** A `SceneElement` as it is saved. */
export interface OverlayLayoutItem {
  id: string;
  name?: string;
  /** Missing if the page is part of a game's package. The launcher finds such a page by `id`. */
  url?: string;
  /** Position and size, in pixels of the canvas. */
  x: number;
  y: number;
  width: number;
  height: number;
  enabled: boolean;
  /** Only set if the page is part of a game's package and was added from the library. */
  overlay?: GameOverlayId;
  nativeWidth?: number;
  nativeHeight?: number;
  /** The size of the scene's canvas. Only in scenes of the in-game overlay. */
  cw?: CanvasSize['width'];
  ch?: CanvasSize['height'];
}

export interface CanvasSize {
  width: number;
  height: number;
}

export interface LayoutSaveRequest {
  gameId: string;
  mode: CaptureMode;
  /**
   * The size of the canvas. Each saved element contains it as `cw` and `ch`. Not saved for the capture
   * window, whose canvas always has the same size.
   */
  canvas?: CanvasSize;
  layout: SceneElement[];
}

/** Identifies a scene: each game has one for each kind of surface. */
export interface SceneKey {
  gameId: string;
  mode: CaptureMode;
}

/** The scene that the streamer is editing. The surface shows each change immediately. */
export interface SceneUpdate {
  /** The game to which the scene belongs. */
  gameId?: string;
  mode: CaptureMode;
  canvas?: SceneCanvas;
  layout: SceneElement[];
}

/** Opens Studio, or shows this page of it if it is already open. */
export interface LaunchStudioRequest {
  token?: string;
  /** The game that is selected in Studio. Default "". */
  gameId?: string;
  /** Other values are ignored. */
  page?: 'overlay' | 'actions' | 'sounds' | 'live';
  /** Opens the gift picker. */
  open?: 'gifts';
}

export interface OpenOverlayRequest {
  gameId: string;
}

export interface OverlayStatus {
  /** The capture window is open and shows a game's scene. */
  open: boolean;
  gameId: string | null;
}

/** An overlay that belongs to a game, with its default position. */
export interface GameOverlay {
  id: string;
  name: string;
  url: string;
  width: number;
  height: number;
  x?: number;
  y?: number;
  enabled?: boolean;
}

/** A game's overlays and its saved scene. `saved` is null if the streamer hasn't arranged the scene yet. */
export interface StudioOverlaysReply {
  overlays: GameOverlay[];
  saved: OverlayLayoutItem[] | null;
  /** The launcher's language. */
  locale: string;
}

/** Something that the streamer can add to a scene: a general widget, or an overlay of a game. */
export interface AssetLibraryEntry {
  /** `general:<kind>` for a general widget, `<game id>:<overlay id>` for an overlay of a game. */
  assetId: string;
  name: string;
  /** Only for general widgets: the description. */
  desc?: string;
  section: 'general' | 'game';
  url: string;
  /** The path of the thumbnail, such as "overlays/thumbs/goal.png". */
  thumb: string;
  width: number;
  height: number;
  /** Only for overlays of games: all games that have this overlay. */
  gameIds?: string[];
  /** Only for overlays of games: the titles of all these games. */
  gameLabels?: string[];
  /** Only for overlays of games: the first game that has this overlay. */
  gameId?: string;
  /** Only for overlays of games: the first game's title. */
  gameLabel?: string;
  /** Only for general widgets. */
  kind?: string;
  /** Only for general widgets. */
  group?: 'goals' | 'viewers' | 'alerts' | 'stats' | 'play' | 'text';
  /** Only for general widgets: the color of their settings dialog. */
  accent?: string;
}

/** The address that the streamer pastes into a web source of the streaming software. */
type WebSourceUrl = string;

/** Switches on the link that web sources open. */
export interface LinkStartRequest {
  /** True for the hosted link, on the web. Otherwise the local link, on this computer. */
  hosted?: boolean;
  /** Width and height are at least 160. */
  canvas?: SceneCanvas;
  /** The account's access token. Only needed for the hosted link. */
  token?: string;
}

export interface LinkStartReply {
  ok: boolean;
  /** With `ok`: the first of `urls`. */
  url?: WebSourceUrl;
  /** With `ok`: all addresses of the link. A computer may have several in its network. */
  urls?: WebSourceUrl[];
  /** With `ok`: whether it is the hosted link. */
  hosted?: boolean;
  /** Without `ok`: a message for the streamer. */
  error?: string;
}

/**
 * Why the hosted link can't show an element:
 * - payload: Its page is part of a game's package.
 * - too-long: Its URL is too long.
 * - cohost: The co-host can't be heard through the hosted link.
 */
type HostedLinkObstacle = 'payload' | 'too-long' | 'cohost';

/** An element of the scene that the hosted link can't show. */
export interface DroppedElement {
  id: string;
  name: string;
  /** An English message for the streamer. */
  reason: string;
  kind: HostedLinkObstacle;
}

/** The state of the link, i.e. of the address that streaming software opens as a web source. */
export interface LinkStatus {
  running: boolean;
  url: WebSourceUrl;
  urls: WebSourceUrl[];
  hosted: boolean;
  canvas: SceneCanvas;
  /** The game whose scene the link shows. Null while the link is off. */
  gameId: string | null;
  /** The port of the local link. 0 while the hosted link is used. */
  port: number;
  /** The elements that the hosted link can't show. */
  dropped: DroppedElement[];
}

/** The state of the hosted link's connection to the web. */
export interface RelayStatus {
  state: 'offline' | 'connecting' | 'live' | 'error';
  /** The hosted link's address, while live or reconnecting. */
  url?: WebSourceUrl;
  /** A message for the streamer. */
  error?: string;
}

/** A gift that all overlays show as a test. */
export interface TestGiftRequest {
  /** At least 1. */
  giftId: number;
  /** At least 0. */
  coins: number;
  name?: string;
  image?: string;
}

export interface InGameOverlayRequest {
  gameId?: string;
}

/** The state of the in-game overlay, the scene that is drawn inside the game's window. */
export interface InGameOverlayStatus {
  gameRunning: boolean;
  gameId: string | null;
  /**
   * The game whose scene the running game shows: its own, or `custom` if it has none. Null if no game is
   * running.
   */
  sceneGame: string | null;
  /** The streamer has switched the overlay on. */
  on: boolean;
  /** The running game shows the overlay. */
  showing: boolean;
  canvas: CanvasSize;
}

export interface InGameOverlayStartReply extends InGameOverlayStatus {
  ok: boolean;
}

/**
 * Sent when the capture window is shown on the screen, so that the streamer can select it in the streaming
 * software, and when it is hidden again.
 */
export interface CaptureWindowVisibility {
  /** True while the capture window is on the screen. False while it is hidden off the screen. */
  on: IsOnScreen;
}

type IsOnScreen = boolean;

/** A `SceneElement` in the form that the host page gets. The host page shows each widget in a frame. */
export interface SceneElementWithUrl {
  id: string;
  name: string;
  /** The URL of the widget's page on the link's server. It contains the launcher's language. */
  src: WidgetPageUrl;
  /** Position and size, in pixels of the canvas. */
  x: number;
  y: number;
  width: number;
  height: number;
  /** The size for which the page was designed. */
  nativeWidth: number;
  nativeHeight: number;
}

type WidgetPageUrl = string;

/** The id of an evening: all streams of a streamer without a long pause between them. */
type StreamEveningId = string;

type HasHiddenElements = boolean;

/** A scene as the host page gets it. */
export interface ScenePayload {
  canvas: SceneCanvas;
  /** The game to which the scene belongs, if known. */
  gameId?: string;
  /** The visible elements. Later ones are drawn over earlier ones. */
  items: SceneElementWithUrl[];
  /** The scene has further elements, which the streamer has hidden. */
  hasHidden?: HasHiddenElements;
  /** The id of the current evening. Leaderboards start from 0 when it changes. */
  evening?: StreamEveningId;
}

/** A message that the host page passes on to the widgets in its frames. */
export interface ForwardMessage {
  channel: string;
  /** The channel's arguments. Usually only one. */
  args: unknown[];
}

/** Where a scene shows: the capture window, a browser source, or the running game's own window. */
export type CaptureMode = 'window' | 'link' | 'game';

export interface SceneCanvas {
  /** Default 800 */
  width: number;
  /** Default 600 */
  height: number;
  /** A colour the page paints behind the scene; default "transparent" */
  background: string;
}

export interface SceneElement {
  id: string;
  name?: string;
  url: string;
  x: number;
  y: number;
  width: number;
  height: number;
  nativeWidth?: number;
  nativeHeight?: number;
  enabled?: boolean;
}

export interface OverlayLayoutItem {
  id: string;
  /** The box, in pixels of the canvas */
  x: number;
  y: number;
  width: number;
  height: number;
  enabled: boolean;
  name?: string;
  /** Missing for what lies in a game's package: it is found again by its id */
  url?: string;
  /** <game id>:<overlay id> of what lies in a game's package and came from the library */
  overlay?: string;
  nativeWidth?: number;
  nativeHeight?: number;
  /** The canvas that the scene was arranged on, inside a game only */
  cw?: number;
  ch?: number;
}

export interface CanvasSize {
  width: number;
  height: number;
}

export interface LayoutSaveRequest {
  gameId: string;
  mode: CaptureMode;
  /** Stored (as cw and ch of every item) in game mode only */
  canvas?: CanvasSize;
  layout: SceneElement[];
}

export interface LayoutKey {
  gameId: string;
  mode: CaptureMode;
}

/** The scene that is being edited, as its surface shows it at once */
export interface SceneUpdate {
  /** Whose scene it is */
  gameId?: string;
  /** Default "window" */
  mode: CaptureMode;
  canvas?: SceneCanvas;
  layout: SceneElement[];
}

export interface LaunchStudioRequest {
  token?: string;
  /** Default "" */
  gameId?: string;
  /** Anything else is ignored */
  page?: 'overlay' | 'actions' | 'sounds' | 'live';
  /** Opens the gift picker */
  open?: 'gifts';
}

export interface OpenOverlayRequest {
  gameId: string;
}

export interface OverlayStatus {
  /** The capture window is alive and shows a game */
  open: boolean;
  gameId: string | null;
}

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

export interface StudioOverlaysReply {
  overlays: GameOverlay[];
  saved: OverlayLayoutItem[] | null;
  /** The launcher's UI language */
  locale: string;
}

export interface AssetLibraryEntry {
  /** general:<kind>, or <game id>:<overlay id> */
  assetId: string;
  section: 'general' | 'game';
  /** General widgets only */
  kind?: string;
  /** General widgets only */
  group?: 'goals' | 'viewers' | 'alerts' | 'stats' | 'play' | 'text';
  /** General widgets only */
  accent?: string;
  /** General widgets only */
  desc?: string;
  /** Game overlays only */
  gameId?: string;
  /** Game overlays only */
  gameLabel?: string;
  /** Game overlays only */
  gameIds?: string[];
  /** Game overlays only */
  gameLabels?: string[];
  name: string;
  url: string;
  width: number;
  height: number;
  /** overlays/thumbs/<name>.png */
  thumb: string;
}

export interface LinkStartRequest {
  /** Width and height at least 160 */
  canvas?: SceneCanvas;
  hosted?: boolean;
  /** The streamer's access token, needed for the hosted relay */
  token?: string;
}

export interface LinkStartReply {
  ok: boolean;
  /** With ok true */
  url?: string;
  /** With ok true */
  urls?: string[];
  /** With ok true */
  hosted?: boolean;
  /** With ok false */
  error?: string;
}

export interface DroppedElement {
  id: string;
  name: string;
  kind: 'payload' | 'too-long' | 'cohost';
  reason: string;
}

export interface LinkStatus {
  running: boolean;
  hosted: boolean;
  url: string;
  urls: string[];
  /** 0 while the hosted relay is live */
  port: number;
  canvas: SceneCanvas;
  dropped: DroppedElement[];
  /** Whose scene it shows; null while it is off */
  gameId: string | null;
}

export interface RelayStatus {
  state: 'offline' | 'connecting' | 'live' | 'error';
  /** The hosted link while live or reconnecting */
  url?: string;
  /** A sentence for the streamer */
  error?: string;
}

export interface TestGiftRequest {
  /** At least 1 */
  giftId: number;
  /** At least 0 */
  coins: number;
  name?: string;
  image?: string;
}

export interface InGameRequest {
  gameId?: string;
}

export interface InGameOverlayStatus {
  on: boolean;
  gameRunning: boolean;
  gameId: string | null;
  /** Whose scene belongs into the running game: its own, or `custom` while it has none */
  sceneGame: string | null;
  showing: boolean;
  canvas: CanvasSize;
}

export interface InGameStartReply extends InGameOverlayStatus {
  ok: boolean;
}

export interface Framing {
  /** The capture window is on screen for framing (true) or tucked away (false) */
  on: boolean;
}

export interface SceneItem {
  id: string;
  name: string;
  /** As the link's server serves it, in the launcher's language */
  src: string;
  /** The box, in pixels of the canvas */
  x: number;
  y: number;
  width: number;
  height: number;
  /** The size that the page was made for */
  nativeWidth: number;
  nativeHeight: number;
}

export interface ScenePayload {
  canvas: SceneCanvas;
  /** Whose scene it is, where anybody has said so */
  gameId?: string;
  /** The enabled elements, in z-order */
  items: SceneItem[];
  /** There are more, which the streamer has hidden for now */
  hasHidden?: boolean;
  /** Names the evening whose viewers the boards count */
  evening?: string;
}

export interface ForwardMessage {
  channel: string;
  /** The argument list as forwarded, as a rule one payload */
  args: unknown[];
}

import type { LanguageCode } from '../languages.ts';

/** The characters that can be the co-host. */
type CohostCharacter = 'puddle' | 'maya' | 'leo' | 'hana';
/** Where the co-host can appear. "game" is a bubble in the running game's window. */
type CohostLocation = 'widget' | 'window' | 'game';
/** A corner of the game's window: top or bottom, left or right. */
type WindowCorner = 'tl' | 'tr' | 'bl' | 'br';
/** Small, medium or large. */
type BubbleSize = 's' | 'm' | 'l';
/** The URL of the page that shows the co-host. */
type CohostPageUrl = string;
type CohostLineId = string;
/** A shape of the mouth and its time: [seconds from the start, shape]. */
type MouthShapeAtTime = unknown;
type FacialExpression = string;
type Mp3InBase64 = string;

/**
 * The streamer's settings for the co-host, the character that talks to viewers. Channels and stored settings
 * call the co-host `puddle`, after the first character.
 */
export interface PuddleSettings {
  /** Default false. */
  on: boolean;
  /** Which character speaks. Default "puddle". */
  host: CohostCharacter;
  /** The speaking style. Default "hype". */
  persona: 'hype' | 'chill' | 'sassy';
  /** How often the co-host speaks: 1 rarely, 2 normally (default), 3 often. */
  chattiness: 1 | 2 | 3;
  /**
   * Where the co-host appears:
   * - widget: as an element of a scene
   * - window: in its own window
   * - game: as a bubble in the running game's window (default)
   */
  mode: CohostLocation;
  /**
   * The corner of the game's window in which the bubble appears: top or bottom, left or right. Default "br".
   */
  corner: WindowCorner;
  /** The size of the bubble in the game's window. Default "m". */
  size: BubbleSize;
  /** The language that the co-host speaks. "auto" (default) is the launcher's language. */
  lang: 'auto' | LanguageCode;
  /** False if the co-host is silent. Default true. */
  voice: boolean;
  /** The volume of the voice, 0 to 100. Default 90. */
  volume: number;
  /** Show what the co-host says as text. Default true. */
  captions: boolean;
  /** Answers chat messages. Default true. */
  replyToChat: boolean;
  /** Thanks viewers for gifts. Default true. */
  readGifts: boolean;
  /** Welcomes new followers. Default true. */
  follows: WelcomesNewFollowers;
  /** Comments on what happens in the game. Default true. */
  gameMoments: boolean;
  /** Celebrates when viewers send many likes. Default true. */
  likes: CelebratesManyLikes;
  /** Talks about the game while the chat is quiet. Default true. */
  idleTalk: boolean;
  /**
   * The background behind the co-host: a room (default), none, or green for chroma keying. The widget has its
   * own setting.
   */
  look: 'room' | 'clear' | 'green';
  /** The outline of the picture: a rounded rectangle (default) or a circle. */
  shape: 'round' | 'circle';
  /** Ignores chat messages of the streamer. Default false. */
  ignoreOwn: boolean;
  /** Streamer mode: the co-host leads the conversation itself, without the streamer. Default false. */
  streamer: boolean;
}

type WelcomesNewFollowers = boolean;
type CelebratesManyLikes = boolean;

/** On which surfaces a co-host page is open. */
export interface CohostPageOpenFlags {
  widget: boolean;
  window: boolean;
  game: boolean;
}

/** The state of "streamer mode", in which the co-host leads the conversation alone, like a streamer. */
export interface CohostSoloModeState {
  /** Streamer mode is running. */
  on: LeadsConversationAlone;
  /** The account may use streamer mode. */
  allowed: IsAllowedForAccount;
  /** Streamer mode is paused because the launcher is connected to a TikTok LIVE room. */
  held: IsPausedWhileStreamerIsLive;
  /** At most 16 characters. */
  platform?: string;
  /** At most 4. */
  platforms?: string[];
}

type LeadsConversationAlone = boolean;
type IsAllowedForAccount = boolean;
type IsPausedWhileStreamerIsLive = boolean;

/** The state of the co-host service for this account. */
export interface HostState {
  /** The co-host is talking on the streamer's stream. */
  on: boolean;
  /** Why the co-host isn't talking: "off", "not-live", "not-enabled-for-account" and others. */
  reason?: string;
  /** The chosen character. The launcher adds this field. */
  host?: string;
  /**
   * The URL with which the co-host's page would be opened under the current settings. The launcher adds this
   * field for its own windows. A widget in a scene has its own settings.
   */
  address?: CohostPageUrl;
  streamer?: CohostSoloModeState;
}

/** The state of the launcher's connection to the co-host service. */
export interface HostStatus {
  connected: boolean;
  /** The service has refused the account. The launcher tries again after half an hour. */
  refused: boolean;
  /** The last state that the service has sent. */
  state: HostState | null;
  /** Where the co-host is shown now. */
  surfaces: CohostPageOpenFlags;
  /** The launcher is connected, or is trying to connect. */
  open: boolean;
  /** Whether the launcher currently asks the service to let the co-host talk. */
  sentOn: boolean;
}

export interface RunningGame {
  id: string;
  title: string;
}

/** Everything that the co-host's page in the launcher shows. */
export interface PuddlePageState {
  /** The current settings. */
  prefs: PuddleSettings;
  /** The URL of the co-host's page for the preview. */
  previewUrl: string;
  /** The file URL of the preload script for the preview. */
  previewPreloadUrl: string;
  /** The co-host's own window is open. */
  windowOpen: boolean;
  /** The connection to the co-host service. */
  status: HostStatus;
  /** The running game, if there is one. */
  game: RunningGame | null;
  /** Whether this account can use the co-host. False if the check failed. */
  available: boolean;
  /** The launcher is connected to a TikTok LIVE room. */
  live: boolean;
}

export interface ViewerMentionedByCohost {
  name: string;
}

/** The event to which the co-host responds with a line. */
export interface CohostLineTopic {
  /**
   * The kind of event, such as "gift" or "chat". "idle" if nothing happened, "moment" for a moment of the
   * game.
   */
  kind: string;
  user?: ViewerMentionedByCohost;
}

/** One line that the co-host says. */
export interface HostLine {
  /** What the co-host says. */
  text: string;
  /** The spoken line as MP3, in base64. Missing or null if the line is silent. */
  audio?: Mp3InBase64 | null;
  /** The chosen character. The launcher adds this field. */
  host?: CohostCharacter;
  about?: CohostLineTopic;
  id: CohostLineId;
  /**
   * The shapes of the mouth over time, as pairs: [seconds from the start, shape]. The shapes are "A", "E",
   * "I", "O", "U", "M", "F", "L" and "_".
   */
  marks?: MouthShapeAtTime[];
  /** The duration in ms. */
  durMs?: number;
  /** The character's facial expression. */
  emote?: FacialExpression;
  /** The character's movement. "none" for no movement. */
  gesture?: string;
  /** The line is the response to a test. */
  test?: boolean;
}

/** A made-up event with which the streamer tests the co-host. */
export interface CohostTestEvent {
  /** What seems to happen. The service rejects other kinds. */
  kind: ViewerEventKind | GameMoment | UnpromptedRemark;
  /** The name of the made-up viewer. At most 32 characters. Default "TestViewer". */
  name?: string;
  /** For "moment" at most 160 characters, for "chat" at most 200. Must not be empty. */
  text?: string;
  /** The name of the gift. At most 40 characters. Default "Rose". */
  gift?: string;
  /** The price of the gift, 1 to 1,000,000. Default 1. */
  coins?: number;
  /** How many gifts (1 to 99, default 1) or likes (1 to 1,000, default 50). */
  count?: number;
}

type ViewerEventKind = 'chat' | 'gift' | 'like' | 'follow' | 'join' | 'share';
/** Something has happened in the game. */
type GameMoment = 'moment';
/** In streamer mode, the co-host says something by itself. */
type UnpromptedRemark = 'beat';

/** The co-host service's response to a test or a rehearsal. */
export interface HostAck {
  ok: boolean;
  /** After a test: the id of the line with which the co-host will respond. */
  id?: CohostLineId;
  /**
   * After a rehearsal: the made-up events of a whole stream. Each has an id and the fields of
   * `CohostTestEvent`.
   */
  script?: RehearsalEvent[];
  /**
   * Without `ok`: the service's reason, or "offline", "timeout", "bad-reply", "invalid", "live" or "refused".
   */
  reason?: string;
}

type RehearsalEvent = Record<string, unknown>;

/** A page that shows the co-host has opened. */
export interface CohostPageOpened {
  /** Other values count as "widget". */
  surface: CohostLocation;
}

export interface CohostFinishedSpeaking {
  /** The id of the line that has been played to its end. At most 80 characters. */
  id: CohostLineId;
}

/** The co-host's page and position in the game's window. */
export interface HostPlacement {
  url: CohostPageUrl;
  corner: WindowCorner;
  size: BubbleSize;
}

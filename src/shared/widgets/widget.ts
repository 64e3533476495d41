/** What each kind of setting has in common. */
interface CommonSetting {
  /** The label's key below `studio.widgets`, where it isn't `<widget>.<param>` */
  label?: string;
  /** Values for the label's placeholders */
  labelVars?: Readonly<Record<string, number>>;
  /** Shown in Studio's dialog only while another setting has one of these values */
  showIf?: { param: string; in: readonly string[] };
  /** A few letters: half a line of the dialog is enough, beside what belongs to it */
  short?: true;
  /** Read by the page, but written by an editor of its own or by hand: the dialog leaves it out */
  hidden?: true;
}

export interface NumberSetting extends CommonSetting {
  type: 'number';
  def: number;
  min?: number;
  max?: number;
  /** Keeps fractions; otherwise the page rounds */
  decimals?: true;
}

export interface SwitchSetting extends CommonSetting {
  type: 'switch';
  def: boolean;
  /** The only values that mean on; by default 1, on, true and yes */
  on?: readonly string[];
  /** The only values that mean off; then every other is on */
  off?: readonly string[];
  /** Option labels that aren't plain on and off */
  labels?: Readonly<Record<string, string>>;
}

export interface ChoiceSetting<V extends string = string> extends CommonSetting {
  type: 'choice';
  def: V;
  options: readonly V[];
  /** Understood by the page, but not offered by Studio */
  unlisted?: readonly V[];
  /** Option labels that aren't `<widget>.opt<Value>`, and signs that need no words */
  labels?: Readonly<Record<string, string>>;
  signs?: Readonly<Record<string, string>>;
}

export interface TextSetting extends CommonSetting {
  type: 'text';
  def: string;
  /** The overlay text that is its default, in the language of whoever reads it */
  okey?: string;
  /** An emptied text stays empty, instead of returning to the default */
  clearable?: true;
}

export interface ColorSetting extends CommonSetting {
  type: 'color';
  def: string;
  /** The page's accent: a skin may stand in for the default */
  accent?: true;
}

/** The game whose actions the widget fires; "" for none */
export interface GameSetting extends CommonSetting {
  type: 'game';
}

/** An action of that game; "" for none */
export interface ActionSetting extends CommonSetting {
  type: 'action';
}

/** A TikTok gift id; 0 for none */
export interface GiftSetting extends CommonSetting {
  type: 'gift';
  def: number;
}

export type Setting =
  | NumberSetting
  | SwitchSetting
  | ChoiceSetting
  | TextSetting
  | ColorSetting
  | GameSetting
  | ActionSetting
  | GiftSetting;

/** By the name of the query parameter, in the order of Studio's dialog. */
export type Settings = Readonly<Record<string, Setting>>;

type SettingValue<S extends Setting> = S extends NumberSetting | GiftSetting
  ? number
  : S extends SwitchSetting
    ? boolean
    : S extends ChoiceSetting<infer V>
      ? V
      : string;

export type SettingValues<S extends Settings> = { readonly [Param in keyof S]: SettingValue<S[Param]> };

/** One widget kind: what Studio's library and dialog show of it, and what its page reads. */
export interface Widget<S extends Settings = Settings> {
  /** The page's name without `.html` */
  kind: string;
  /** The design size, and the size that the library offers */
  width: number;
  height: number;
  /** The accent of its settings dialog */
  accent: string;
  /** Its place in the asset library; without one, a game brings it along */
  library?: LibraryEntry;
  settings: S;
}

export interface LibraryEntry {
  order: number;
  group: 'goals' | 'viewers' | 'alerts' | 'stats' | 'play' | 'text';
  name: string;
  desc: string;
}

/** Keeps the exact type of the settings, from which the page's values get theirs. */
export const defineWidget = <const S extends Settings>(widget: Widget<S>): Widget<S> => widget;

/** The fields that all kinds of settings have. */
interface CommonSetting {
  /** The text key of the label, below `studio.widgets`. By default, it is `<widget>.<param>`. */
  label?: string;
  /** Values for the placeholders in the label. */
  labelVars?: Readonly<Record<string, number>>;
  /** Studio's dialog only shows this setting while another one, `param`, has one of these values. */
  showIf?: { param: string; in: readonly string[] };
  /** The value is short, so two such settings share a line of the dialog. */
  short?: true;
  /**
   * The dialog doesn't show this setting. A special editor of the widget writes it, or nothing but the URL.
   */
  hidden?: true;
}

export interface NumberSetting extends CommonSetting {
  type: 'number';
  /** The default value. */
  def: number;
  min?: number;
  max?: number;
  /** Accepts fractions. Otherwise, the page rounds the number. */
  decimals?: true;
}

export interface SwitchSetting extends CommonSetting {
  type: 'switch';
  def: boolean;
  /** The values that mean "on". By default, these are 1, on, true and yes. */
  onValues?: readonly string[];
  /** The values that mean "off". All others then mean "on". */
  offValues?: readonly string[];
  /** The text keys of the two options, by "on" and "off", if they aren't simply called On and Off. */
  labels?: Readonly<Record<string, string>>;
}

export interface ChoiceSetting<V extends string = string> extends CommonSetting {
  type: 'choice';
  def: V;
  options: readonly V[];
  /** Values that the page accepts, but Studio doesn't offer. */
  hiddenOptions?: readonly V[];
  /** The text keys of the options. By default, they are `<widget>.opt<Value>`. */
  labels?: Readonly<Record<string, string>>;
  /** For options that are shown as a sign, such as "=", instead of a label. */
  symbols?: Readonly<Record<string, string>>;
}

export interface TextSetting extends CommonSetting {
  type: 'text';
  def: string;
  /**
   * The key of the default text. Viewers see this text in the language of the page, and Studio shows it in
   * the streamer's language.
   */
  okey?: DefaultTextKey;
  /**
   * Whether the text may be empty. Without this, the default text appears if the streamer clears the field.
   */
  clearable?: true;
}

type DefaultTextKey = string;

export interface ColorSetting extends CommonSetting {
  type: 'color';
  def: string;
  /**
   * This is the accent color of the page. Until the streamer chooses a color, a skin may replace the default.
   */
  accent?: IsAccentColorOfPage;
}

type IsAccentColorOfPage = true;

/** The game whose actions the widget can fire; "" for none. */
export interface GamePickerSetting extends CommonSetting {
  type: 'game';
}

/** An action of the game that the widget's `GamePickerSetting` names; "" for none. */
export interface ActionPickerSetting extends CommonSetting {
  type: 'action';
}

/** The id of a TikTok gift; 0 for none. */
export interface GiftPickerSetting extends CommonSetting {
  type: 'gift';
  def: number;
}

export type Setting =
  | NumberSetting
  | SwitchSetting
  | ChoiceSetting
  | TextSetting
  | ColorSetting
  | GamePickerSetting
  | ActionPickerSetting
  | GiftPickerSetting;

/** A widget's settings, by their parameter in the URL. Studio's dialog shows them in this order. */
export type Settings = Readonly<Record<string, Setting>>;

/** The type of a setting's value. */
type SettingValue<S extends Setting> = S extends NumberSetting | GiftPickerSetting
  ? number
  : S extends SwitchSetting
    ? boolean
    : S extends ChoiceSetting<infer V>
      ? V
      : string;

export type SettingValues<S extends Settings> = { readonly [Param in keyof S]: SettingValue<S[Param]> };

/** A kind of widget: its entry in Studio's library, and its settings. */
export interface Widget<S extends Settings = Settings> {
  /** The name of the page, without `.html`. */
  kind: string;
  /** The size for which the widget was designed. New elements have this size. */
  width: number;
  height: number;
  /** The accent color of the settings dialog. */
  accent: string;
  /** The entry in Studio's asset library. Widgets without one are only added by games. */
  library?: WidgetLibraryEntry;
  settings: S;
}

export interface WidgetLibraryEntry {
  /** Entries with a lower number come first. */
  order: number;
  group: 'goals' | 'viewers' | 'alerts' | 'stats' | 'play' | 'text';
  name: string;
  desc: string;
}

/**
 * Returns the widget unchanged. But TypeScript now knows each setting's exact type, and so the type of its
 * value.
 */
export const defineWidget = <const S extends Settings>(widget: Widget<S>): Widget<S> => widget;

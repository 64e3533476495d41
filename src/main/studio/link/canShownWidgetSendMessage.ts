import type { SendChannel } from '../../../shared/channels.ts';
import { asRecord } from '../../../shared/fields.ts';
import type { SceneElement } from '../../../shared/records/studio.ts';
import { widgetKindOf } from '../../../shared/scenes/widgetUrl.ts';
import { widgets } from '../../../shared/widgets/widgets.ts';

/**
 * The channels through which a widget may control a game without an action, each with the kind of this
 * widget.
 */
const WIDGET_KINDS_BY_CHANNEL: ReadonlyMap<string, string> = new Map<SendChannel, string>([
  ['duel:save', 'duel_save'],
  ['tower:timer', 'tower_timer'],
  ['tower:win', 'tower_timer'],
  ['tower:reset', 'tower_timer'],
]);

/**
 * Whether the widget with this URL can have requested this action. The URL contains the widget's game and all
 * actions that it can fire. A request without an action only reports that the widget is open.
 */
function canWidgetRequestAction(url: string, request: unknown): boolean {
  const { gameId, actionId } = asRecord(request);
  const settings = new URL(url).searchParams;
  const isActionKnown = actionId === undefined || [...settings.values()].some((value) => value === actionId);
  return settings.get('wg') === gameId && isActionKnown;
}

interface LinkMessage {
  channel: string;
  args: unknown[];
}

/**
 * Whether a widget of this scene can have sent this message. If not, the message is rejected: anybody who
 * knows the URL of the hosted link can send messages, and must not control the game or change settings.
 */
export function canShownWidgetSendMessage(
  scene: readonly SceneElement[],
  message: LinkMessage,
): message is LinkMessage & { channel: SendChannel } {
  const { channel, args } = message;
  if (channel === 'sounds:request') return true;
  const visibleElements = scene.filter(({ enabled, url }) => enabled !== false && URL.canParse(url));
  if (channel === 'wheel:fire')
    return visibleElements.some(({ url }) => canWidgetRequestAction(url, args[0]));
  const widgetKind = WIDGET_KINDS_BY_CHANNEL.get(channel);
  return (
    widgetKind !== undefined && visibleElements.some(({ url }) => widgetKindOf(url, widgets) === widgetKind)
  );
}

import type { Setting } from '../../../../../shared/widgets/widget.ts';
import { ROSE_GIFT_ID } from '../scene/testGift.ts';
import { TestGiftButton } from '../TestGiftButton.tsx';
import { type EditedWidget, useEditedWidget } from './editedWidget.ts';

/** These widgets count likes or several gifts in a row, or never change. A test gift has no effect on them. */
const KINDS_WITHOUT_GIFTS = new Set([
  'like_meter',
  'like_leaderboard',
  'like_hearts',
  'combo_meter',
  'gift_list',
]);
/** If the setting `source` has one of these values, the widget ignores gifts. */
const NON_GIFT_SOURCES = new Set(['likes', 'follows', 'follower']);

/** Whether the widget reacts to a gift with its current settings. */
function reactsToGifts({ widget: { kind, library, settings }, params }: EditedWidget): boolean {
  if (!library || library.group === 'text' || KINDS_WITHOUT_GIFTS.has(kind)) return false;
  const { source } = settings;
  return source?.type !== 'choice' || !NON_GIFT_SOURCES.has(params.getText('source', source.def));
}

type SettingEntry = [param: string, setting: Setting];

/**
 * A button that sends a test gift to which this widget reacts: the gift that is chosen in its settings, with
 * at least the price that they require.
 */
export function WidgetTestGiftButton() {
  const editedWidget = useEditedWidget();
  if (!reactsToGifts(editedWidget)) return null;
  const { widget, params } = editedWidget;
  const configuredGiftId = Object.entries(widget.settings)
    .map(([param, setting]: SettingEntry) =>
      setting.type === 'gift' ? params.getInteger(param, setting.def) : 0,
    )
    .find((giftId) => giftId > 0);
  const { min } = widget.settings;
  const minCoins = min?.type === 'number' ? params.getInteger('min', min.def) : 0;
  return (
    <TestGiftButton
      giftId={configuredGiftId ?? ROSE_GIFT_ID}
      coins={Math.max(1, minCoins)}
      className="mr-auto"
    />
  );
}

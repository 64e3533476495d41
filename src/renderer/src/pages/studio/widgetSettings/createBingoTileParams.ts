import type { WidgetAction } from '../../../../../shared/widgets/boardCards.ts';
import type { UrlParamChanges } from './widgetParams.ts';

/**
 * Returns settings that fill the tiles of a bingo card with the gifts of a game's actions. The tiles fire no
 * actions themselves, because each gift already fires its action.
 */
export function createBingoTileParams(actions: readonly WidgetAction[], tileCount: number): UrlParamChanges {
  const giftActions = actions.filter(({ giftId }) => giftId !== null);
  const changes: UrlParamChanges = {};
  for (let tileNumber = 1; tileNumber <= tileCount; tileNumber++) {
    const action = giftActions[(tileNumber - 1) % giftActions.length];
    if (!action) break;
    changes[`g${tileNumber}`] = String(action.giftId);
    changes[`t${tileNumber}`] = action.label;
    changes[`i${tileNumber}`] = action.imageUrl || null;
    changes[`s${tileNumber}`] = action.sticker;
    changes[`a${tileNumber}`] = null;
  }
  return changes;
}

import type { SceneElement } from '../../../../../shared/records/studio.ts';
import { setUrlParams } from '../../../../../shared/scenes/widgetUrl.ts';
import { MAX_BOARD_CARDS, teamCodeOf, type WidgetAction } from '../../../../../shared/widgets/boardCards.ts';
import { loadOverlayCatalogs } from '../../../data/overlayTexts.ts';
import { createOverlayTranslator } from '../../../data/overlayTranslator.ts';
import { getLocale } from '../../../i18n/index.ts';
import { getLibraryEntries } from '../library/widgetLibrary.ts';
import { getActionBoardTeamName, SAMPLE_CARD_TEAM_URL_PARAMS } from '../scene/applyActionBoardLayout.ts';
import { createActionBoardUrl } from '../scene/newElement.ts';
import { createPairId } from '../scene/createPairId.ts';
import { commitScene, getScene } from '../scene/scene.ts';
import { selectElement } from '../scene/selection.ts';
import { getGameIdOfOpenScene, setPresetPickerOpen } from '../studioNavigation.ts';
import { loadWidgetActions } from '../widgetActions.ts';
import {
  type ActionBoardCardCounts,
  type ActionBoardPreset,
  placeBoardsOnCanvas,
} from './actionBoardPresets.ts';

/** Without a game, an action board shows three sample cards. */
const SAMPLE_CARD_COUNTS: ActionBoardCardCounts = { total: 3, a: 1, b: 2 };

function countCards(actions: readonly WidgetAction[]): ActionBoardCardCounts {
  if (actions.length === 0) return SAMPLE_CARD_COUNTS;
  const secondTeamCount = actions.filter((action) => teamCodeOf(action) === '1').length;
  return { total: actions.length, a: actions.length - secondTeamCount, b: secondTeamCount };
}

/**
 * Adds the action boards of a preset on top of the scene, and fills them with the actions of the scene's
 * game.
 */
export async function addActionBoardPreset(preset: ActionBoardPreset) {
  setPresetPickerOpen(false);
  const { gameId: sceneGame, mode } = getScene();
  const gameId = getGameIdOfOpenScene();
  const [entries, allActions] = await Promise.all([
    getLibraryEntries(),
    loadWidgetActions(gameId),
    loadOverlayCatalogs(),
  ]);
  const entry = entries.find(({ kind }) => kind === 'action_board');
  const { elements, canvas, isLoaded, ...currentScene } = getScene();
  // The streamer may have opened another scene in the meantime.
  if (!entry || !isLoaded || currentScene.gameId !== sceneGame || currentScene.mode !== mode) return;
  const actions = allActions.slice(0, MAX_BOARD_CARDS);
  const url = createActionBoardUrl(entry.url, {
    gameId,
    actions,
    translateOverlayText: createOverlayTranslator(getLocale()),
  });
  const pairId = createPairId();
  const teamBoardParams = { pair: pairId, ...(actions.length === 0 && SAMPLE_CARD_TEAM_URL_PARAMS) };
  const id = `lib_action_board_${Date.now().toString(36)}`;
  const boards = placeBoardsOnCanvas(preset, canvas, countCards(actions)).map(
    ({ team, boardSettings, ...box }, index): SceneElement => ({
      id: index === 0 ? id : `${id}_b${pairId}`,
      name: team ? `${entry.name} · ${getActionBoardTeamName(url, team)}` : entry.name,
      url: setUrlParams(url, { ...boardSettings, ...(team && teamBoardParams) }),
      ...box,
      nativeWidth: box.width,
      nativeHeight: box.height,
      enabled: true,
    }),
  );
  commitScene([...elements, ...boards]);
  selectElement(id);
}

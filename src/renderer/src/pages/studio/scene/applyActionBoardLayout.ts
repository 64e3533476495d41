import type { CanvasSize, SceneElement } from '../../../../../shared/records/studio.ts';
import { baseElementName, setElementParams } from '../../../../../shared/scenes/elements.ts';
import { setUrlParams, urlParam } from '../../../../../shared/scenes/widgetUrl.ts';

export interface ActionBoardLayoutChange {
  /** How the board arranges its cards, such as "column" or "grid". "teams" splits the board into two. */
  layout: string;
  /** Other settings of the board that change together with the layout. Null removes a setting. */
  otherSettings?: Readonly<Record<string, string | null>>;
}

/** The name of the team to which one half of the board belongs. */
export const getActionBoardTeamName = (actionBoardUrl: string, team: 'a' | 'b'): string =>
  team === 'a' ? urlParam(actionBoardUrl, 'teamA') || 'GOOD' : urlParam(actionBoardUrl, 'teamB') || 'BAD';

/** The value of a card's setting `c` for the second team, whose gifts hurt the streamer. */
const BAD_TEAM = '1';
/**
 * The teams of the first two sample cards, which a board shows until the streamer fills it. The third sample
 * card belongs to the first team.
 */
export const SAMPLE_CARD_TEAM_URL_PARAMS = { c1: BAD_TEAM, c2: BAD_TEAM } as const;

/**
 * Splits an action board into two elements, one for each team. They are placed at the left and the right
 * edge, so that the game is visible between them. The setting `pair` has the same value in both and connects
 * them.
 */
function splitActionBoard(
  actionBoard: SceneElement,
  canvas: Readonly<CanvasSize>,
  pairId: string,
): readonly [SceneElement, SceneElement] {
  const gap = Math.max(8, Math.round(canvas.width * 0.02));
  const width = Math.max(40, Math.min(actionBoard.width, Math.floor((canvas.width - 3 * gap) / 2)));
  const height = Math.max(40, Math.round((actionBoard.height * width) / Math.max(1, actionBoard.width)));
  const y = Math.max(0, Math.round((canvas.height - height) / 2));
  const hasSampleCards = ['t1', 'c1'].every((param) => urlParam(actionBoard.url, param) === null);
  const createTeamHalf = (team: 'a' | 'b', x: number): SceneElement => ({
    ...actionBoard,
    name: `${baseElementName(actionBoard.name ?? '')} · ${getActionBoardTeamName(actionBoard.url, team)}`,
    url: setUrlParams(actionBoard.url, {
      ...(hasSampleCards && SAMPLE_CARD_TEAM_URL_PARAMS),
      layout: 'teams',
      only: team,
      pair: pairId,
    }),
    x,
    y,
    width,
    height,
  });
  return [
    createTeamHalf('a', gap),
    { ...createTeamHalf('b', canvas.width - gap - width), id: `${actionBoard.id}_b${pairId}` },
  ];
}

/**
 * Changes the layout of an action board. The layout `teams` splits the board into two elements, one for each
 * team. Any other layout joins the two into one element again: the one with this `id`, and the other is
 * removed.
 */
export function applyActionBoardLayout(
  elements: readonly SceneElement[],
  id: string,
  { layout, otherSettings = {} }: ActionBoardLayoutChange,
  canvas: Readonly<CanvasSize>,
  newPairId: string,
): readonly SceneElement[] {
  const index = elements.findIndex((element) => element.id === id);
  const changedElements = setElementParams(elements, index, otherSettings);
  const actionBoard = changedElements[index];
  if (!actionBoard) return elements;
  const pairId = urlParam(actionBoard.url, 'pair');
  if (layout === 'teams' && !pairId) {
    const [leftHalf, rightHalf] = splitActionBoard(actionBoard, canvas, newPairId);
    return [...changedElements.with(index, leftHalf), rightHalf];
  }
  if (layout === 'teams' || !pairId) return setElementParams(changedElements, index, { layout });
  const joinedActionBoard: SceneElement = {
    ...actionBoard,
    name: baseElementName(actionBoard.name ?? ''),
    url: setUrlParams(actionBoard.url, { layout, only: null, pair: null }),
  };
  return changedElements
    .with(index, joinedActionBoard)
    .filter((element) => element === joinedActionBoard || urlParam(element.url, 'pair') !== pairId);
}

import type { CanvasSize, SceneElement } from '../../../../../shared/records/studio.ts';
import { baseElementName, setElementParams } from '../../../../../shared/scenes/elements.ts';
import { setUrlParams, urlParam } from '../../../../../shared/scenes/widgetUrl.ts';

export interface BoardLayoutChange {
  layout: string;
  /** Other settings of the board that change together with the layout. Null removes a setting. */
  otherParams?: Readonly<Record<string, string | null>>;
}

/** The name of the team to which one half of the board belongs. */
export const getBoardTeamName = (boardUrl: string, team: 'a' | 'b'): string =>
  team === 'a' ? urlParam(boardUrl, 'teamA') || 'GOOD' : urlParam(boardUrl, 'teamB') || 'BAD';

/**
 * The teams of the sample cards, which a board shows until the streamer fills it. "1" means the second team,
 * whose gifts hurt the streamer. The third sample card belongs to the first team.
 */
export const SAMPLE_CARD_TEAMS = { c1: '1', c2: '1' } as const;

/**
 * Splits an action board into two elements, one for each team. They are placed at the left and the right
 * edge, so that the game is visible between them. The setting `pair` has the same value in both and connects
 * them.
 */
function splitBoard(
  board: SceneElement,
  canvas: Readonly<CanvasSize>,
  pairId: string,
): readonly [SceneElement, SceneElement] {
  const gap = Math.max(8, Math.round(canvas.width * 0.02));
  const width = Math.max(40, Math.min(board.width, Math.floor((canvas.width - 3 * gap) / 2)));
  const height = Math.max(40, Math.round((board.height * width) / Math.max(1, board.width)));
  const y = Math.max(0, Math.round((canvas.height - height) / 2));
  const isUnfilled = ['t1', 'c1'].every((param) => urlParam(board.url, param) === null);
  const createHalf = (team: 'a' | 'b', x: number): SceneElement => ({
    ...board,
    name: `${baseElementName(board.name ?? '')} · ${getBoardTeamName(board.url, team)}`,
    url: setUrlParams(board.url, {
      ...(isUnfilled && SAMPLE_CARD_TEAMS),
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
    createHalf('a', gap),
    { ...createHalf('b', canvas.width - gap - width), id: `${board.id}_b${pairId}` },
  ];
}

/**
 * Changes the layout of an action board. The layout `teams` splits the board into two elements, one for each
 * team. Any other layout joins the two into one element again: the one with this `id`, and the other is
 * removed.
 */
export function applyBoardLayout(
  elements: readonly SceneElement[],
  id: string,
  { layout, otherParams = {} }: BoardLayoutChange,
  canvas: Readonly<CanvasSize>,
  newPairId: string,
): readonly SceneElement[] {
  const index = elements.findIndex((element) => element.id === id);
  const changedElements = setElementParams(elements, index, otherParams);
  const board = changedElements[index];
  if (!board) return elements;
  const pairId = urlParam(board.url, 'pair');
  if (layout === 'teams' && !pairId) {
    const [leftBoard, rightBoard] = splitBoard(board, canvas, newPairId);
    return [...changedElements.with(index, leftBoard), rightBoard];
  }
  if (layout === 'teams' || !pairId) return setElementParams(changedElements, index, { layout });
  const joinedBoard: SceneElement = {
    ...board,
    name: baseElementName(board.name ?? ''),
    url: setUrlParams(board.url, { layout, only: null, pair: null }),
  };
  return changedElements
    .with(index, joinedBoard)
    .filter((element) => element === joinedBoard || urlParam(element.url, 'pair') !== pairId);
}

import { getStudioNavigation } from '../studioNavigation.ts';
import { deleteElement, findElement, moveElementBy } from './scene.ts';
import { clearSelection, getSelection } from './selection.ts';

/** How far an arrow key moves an element, in canvas pixels. `BIG_STEP` applies while Shift is pressed. */
const SMALL_STEP = 2;
const BIG_STEP = 20;

const ARROW_DIRECTIONS = new Map([
  ['ArrowLeft', [-1, 0]],
  ['ArrowRight', [1, 0]],
  ['ArrowUp', [0, -1]],
  ['ArrowDown', [0, 1]],
] as const);

const isTyping = (target: EventTarget | null) =>
  target instanceof HTMLElement &&
  (target.isContentEditable ||
    target.matches('input, textarea, select, [role="combobox"][aria-expanded="true"]'));

/**
 * Handles keys for the selected element: arrow keys move it, Delete and Backspace delete it, Escape deselects
 * it. The keys are ignored while the streamer is typing or a dialog is open.
 */
export function handleSceneKey(event: KeyboardEvent) {
  const { selectedId, editedId } = getSelection();
  const isDialogOpen = editedId !== null || getStudioNavigation().isPresetPickerOpen;
  if (
    event.defaultPrevented ||
    isDialogOpen ||
    isTyping(event.target) ||
    !selectedId ||
    !findElement(selectedId)
  )
    return;
  const direction = ARROW_DIRECTIONS.get(event.key as 'ArrowUp');
  if (direction) {
    const step = event.shiftKey ? BIG_STEP : SMALL_STEP;
    moveElementBy(selectedId, direction[0] * step, direction[1] * step);
  } else if (event.key === 'Delete' || event.key === 'Backspace') deleteElement(selectedId);
  else if (event.key === 'Escape') clearSelection();
  else return;
  event.preventDefault();
}

export function listenForSceneKeys(): () => void {
  window.addEventListener('keydown', handleSceneKey);
  return () => window.removeEventListener('keydown', handleSceneKey);
}

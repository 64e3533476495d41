import type { CanvasSize, SceneElement } from '../../../../../shared/records/studio.ts';
import { setUrlParams } from '../../../../../shared/scenes/widgetUrl.ts';
import { hypeMeter } from '../../../../../shared/widgets/hypeMeter.ts';
import { applyActionBoardLayout, type ActionBoardLayoutChange } from '../scene/applyActionBoardLayout.ts';
import { createPairId } from '../scene/createPairId.ts';
import { commitScene, getScene } from '../scene/scene.ts';
import { closeSettings } from '../scene/selection.ts';
import type { EditedWidget } from './editedWidget.ts';

/**
 * Changes the layout of an action board. If the board is split into two elements, its settings dialog closes,
 * because the dialog was opened for the whole board.
 */
export function setBoardLayout(id: string, layout: ActionBoardLayoutChange) {
  const { elements, canvas, isLoaded } = getScene();
  if (!isLoaded) return;
  const newElements = applyActionBoardLayout(elements, id, layout, canvas, createPairId());
  commitScene(newElements);
  const hasSplitBoard = newElements.length > elements.length;
  if (hasSplitBoard) closeSettings();
}

/**
 * Makes the hype meter vertical or horizontal. Its center and its scale stay the same, but it takes up at
 * most 90 % of the canvas's width and height.
 */
export function rotateHypeMeter(
  meter: SceneElement,
  orientation: string,
  canvas: Readonly<CanvasSize>,
): SceneElement {
  const isUpright = orientation === 'vertical';
  const nativeWidth = isUpright ? 240 : hypeMeter.width;
  const nativeHeight = isUpright ? 640 : hypeMeter.height;
  const scale = Math.min(
    meter.width / Math.max(1, meter.nativeWidth || meter.width),
    (0.9 * canvas.width) / nativeWidth,
    (0.9 * canvas.height) / nativeHeight,
  );
  const width = Math.round(nativeWidth * scale);
  const height = Math.round(nativeHeight * scale);
  return {
    ...meter,
    url: setUrlParams(meter.url, { orient: orientation }),
    x: Math.round(meter.x + (meter.width - width) / 2),
    y: Math.round(meter.y + (meter.height - height) / 2),
    width,
    height,
    nativeWidth,
    nativeHeight,
  };
}

/**
 * Chooses one of a setting's options. Some options also change other settings, or the size of the element.
 */
export function changeSetting({ element, widget, changeParams }: EditedWidget, param: string, value: string) {
  switch (`${widget.kind} ${param}`) {
    case 'action_board layout':
      return setBoardLayout(element.id, { layout: value });
    case 'action_board look':
      return changeParams({ look: value, plate: value === 'chip' ? 'on' : 'off' });
    case 'hype_meter orient': {
      const { elements, canvas } = getScene();
      return commitScene(
        elements.map((sceneElement) =>
          sceneElement.id === element.id ? rotateHypeMeter(sceneElement, value, canvas) : sceneElement,
        ),
      );
    }
    default:
      changeParams({ [param]: value });
  }
}

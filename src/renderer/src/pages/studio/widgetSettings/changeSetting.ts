import type { CanvasSize, SceneElement } from '../../../../../shared/records/studio.ts';
import { setUrlParams } from '../../../../../shared/scenes/widgetAddress.ts';
import { hypeMeter } from '../../../../../shared/widgets/hypeMeter.ts';
import { arrangeBoard, type BoardLayout } from '../scene/arrangeBoard.ts';
import { newPairId } from '../scene/newPairId.ts';
import { commitScene, getScene } from '../scene/scene.ts';
import { closeSettings } from '../scene/selection.ts';
import type { OpenWidget } from './openWidget.ts';

/** A board that becomes two is no longer the one whose settings lie open. */
export function setBoardLayout(id: string, layout: BoardLayout) {
  const { elements, canvas, isLoaded } = getScene();
  if (!isLoaded) return;
  const arranged = arrangeBoard(elements, id, layout, canvas, newPairId());
  commitScene(arranged);
  if (arranged.length > elements.length) closeSettings();
}

/** The meter keeps its middle and its scale; it never covers more than nine tenths of the canvas. */
export function turnMeter(meter: SceneElement, orient: string, canvas: Readonly<CanvasSize>): SceneElement {
  const isUpright = orient === 'vertical';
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
    url: setUrlParams(meter.url, { orient }),
    x: Math.round(meter.x + (meter.width - width) / 2),
    y: Math.round(meter.y + (meter.height - height) / 2),
    width,
    height,
    nativeWidth,
    nativeHeight,
  };
}

/** Some choices change more than their own parameter. */
export function changeSetting({ element, widget, write }: OpenWidget, param: string, value: string) {
  switch (`${widget.kind} ${param}`) {
    case 'action_board layout':
      return setBoardLayout(element.id, { layout: value });
    case 'action_board look':
      return write({ look: value, plate: value === 'chip' ? 'on' : 'off' });
    case 'hype_meter orient': {
      const { elements, canvas } = getScene();
      return commitScene(
        elements.map((one) => (one.id === element.id ? turnMeter(one, value, canvas) : one)),
      );
    }
    default:
      write({ [param]: value });
  }
}

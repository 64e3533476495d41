import { createElement } from 'react';
import { ACTION_DRAWINGS } from './actionDrawings.ts';
import { disc, flattenShapes } from './shapes.tsx';

const drawPlaceholder = () => [disc(12, 12, 8.4, '#6b7280'), disc(12, 12, 5.2, '#9ca3af')];

interface ActionIconArtProps {
  /** The key of the drawing. If there is none, two gray discs are shown. */
  anim?: string;
  /** Sets the size of the drawing. */
  className?: string;
}

export function ActionIconArt({ anim: drawingKey = '', className }: ActionIconArtProps) {
  const draw = (Object.hasOwn(ACTION_DRAWINGS, drawingKey) && ACTION_DRAWINGS[drawingKey]) || drawPlaceholder;
  return createElement(
    'svg',
    { viewBox: '0 0 24 24', fill: 'none', 'aria-hidden': true, className: className || 'size-5' },
    ...flattenShapes(draw()),
  );
}

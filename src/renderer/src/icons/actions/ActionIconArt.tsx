import { createElement } from 'react';
import { ACTION_DRAWINGS } from './actionDrawings.ts';
import { disc, flatten } from './kit.tsx';

const plainDiscs = () => [disc(12, 12, 8.4, '#6b7280'), disc(12, 12, 5.2, '#9ca3af')];

interface ActionIconArtProps {
  /** The drawing's key; one without a drawing shows two plain discs. */
  anim?: string;
  /** Gives the drawing its square box. */
  className?: string;
}

export function ActionIconArt({ anim = '', className }: ActionIconArtProps) {
  const draw = (Object.hasOwn(ACTION_DRAWINGS, anim) && ACTION_DRAWINGS[anim]) || plainDiscs;
  return createElement(
    'svg',
    { viewBox: '0 0 24 24', fill: 'none', 'aria-hidden': true, className: className || 'size-5' },
    ...flatten(draw()),
  );
}

import type { CSSProperties } from 'react';
import { actionBoard } from '../../../../../shared/widgets/actionBoard.ts';
import { classes } from '../../../ui/classes.ts';
import type { ActionBoardPreset } from './actionBoardPresets.ts';

const HELP_COLOR = actionBoard.settings.colorA.def;
const HURT_COLOR = actionBoard.settings.colorB.def;
const NEUTRAL_COLOR = 'rgb(255 255 255 / 0.38)';

interface CardIconProps {
  look: ActionBoardPreset['cardStyle'];
  color: string;
  width: number;
  isMirrored?: boolean;
}

function CardIcon({ look, color, width, isMirrored = false }: CardIconProps) {
  if (look === 'sticker') return <span className="size-[11px] rounded-[3px]" style={{ background: color }} />;
  if (look === 'text') return <span className="h-[3px] rounded-full" style={{ width, background: color }} />;
  return (
    <span
      className={classes('flex h-2 items-center rounded-full bg-black/55 p-0.5', isMirrored && 'justify-end')}
      style={{ width, boxShadow: `inset 0 0 0 1px ${color}` }}
    >
      <span className="size-1 rounded-full" style={{ background: color }} />
    </span>
  );
}

/** The widths of the cards, in pixels. They vary like the names on real cards. */
const CARD_WIDTHS = { sides: [21, 15, 18, 13], alone: [30, 22, 26, 18] };

interface CardColumnProps {
  preset: ActionBoardPreset;
  color: string;
  isMirrored?: boolean;
}

const CardColumn = ({ preset: { cardStyle, previewShape }, color, isMirrored = false }: CardColumnProps) => (
  <span
    className={classes(
      'absolute top-[16%] flex flex-col gap-[3px]',
      isMirrored ? 'right-1 items-end' : 'left-1 items-start',
    )}
  >
    {CARD_WIDTHS[previewShape === 'sides' ? 'sides' : 'alone'].map((width) => (
      <CardIcon
        key={width}
        look={cardStyle}
        color={color}
        width={cardStyle === 'text' ? width + 8 : width}
        isMirrored={isMirrored}
      />
    ))}
  </span>
);

function Cards({ preset }: { preset: ActionBoardPreset }) {
  const { cardStyle, previewShape } = preset;
  switch (previewShape) {
    case 'sides':
      return (
        <>
          <CardColumn preset={preset} color={HELP_COLOR} />
          <CardColumn preset={preset} color={HURT_COLOR} isMirrored />
        </>
      );
    case 'left':
      return <CardColumn preset={preset} color={NEUTRAL_COLOR} />;
    case 'right':
      return <CardColumn preset={preset} color={NEUTRAL_COLOR} isMirrored />;
    case 'bottom':
      return (
        <span className="absolute right-[5px] bottom-[18%] flex gap-[3px]">
          {[1, 2, 3].map((card) => (
            <CardIcon key={card} look={cardStyle} color={NEUTRAL_COLOR} width={11} />
          ))}
          <span className="h-[11px] w-[5px] rounded-[2px] opacity-40" style={{ background: NEUTRAL_COLOR }} />
        </span>
      );
    case 'topCenter':
      return (
        <span className="absolute inset-x-0 top-[16%] flex justify-center">
          <CardIcon look={cardStyle} color={NEUTRAL_COLOR} width={38} />
        </span>
      );
    case 'top':
      return (
        <span className="absolute inset-x-0.5 top-[16%] flex gap-[3px] overflow-hidden *:shrink-0">
          {[26, 30, 22, 28].map((width) => (
            <CardIcon key={width} look={cardStyle} color={NEUTRAL_COLOR} width={width} />
          ))}
        </span>
      );
    case 'bottomGrid':
      return (
        <span className="absolute right-[5px] bottom-[18%] grid grid-cols-4 gap-0.5">
          {Array.from({ length: 8 }, (_, tile) => (
            <span
              key={tile}
              className="size-[9px] rounded-[2px] bg-black/50"
              style={{ boxShadow: `inset 0 0 0 1px ${tile % 3 === 0 ? HURT_COLOR : HELP_COLOR}` }}
            />
          ))}
        </span>
      );
  }
}

const getPreviewSize = (aspectRatio: number): CSSProperties =>
  aspectRatio >= 1
    ? { width: 96, height: Math.round(96 / aspectRatio) }
    : { height: 112, width: Math.round(112 * aspectRatio) };

/**
 * A small picture that shows where a preset places its cards. `aspectRatio` is the width of the canvas
 * divided by its height.
 */
export const GiftLayoutPreview = ({
  preset,
  aspectRatio,
}: {
  preset: ActionBoardPreset;
  aspectRatio: number;
}) => (
  <span
    aria-hidden
    className="relative block overflow-hidden rounded-lg border border-white/10 bg-field"
    style={getPreviewSize(aspectRatio)}
  >
    <Cards preset={preset} />
  </span>
);

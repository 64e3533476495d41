import { useState } from 'react';
import { classes } from '../ui/classes.ts';

export type MascotMood = 'wave' | 'fire' | 'trophy' | 'worried' | 'cheer' | 'sleepy' | 'idle';

interface PuddleMascotProps {
  mood: MascotMood;
  /** In pixels. */
  size?: number;
  /** Moves slightly up and down all the time. */
  bob?: boolean;
  /** Plays an animation when it appears. */
  pop?: boolean;
  className?: string;
}

/** The mascot Puddle in the given mood. Renders nothing if the image can't be loaded. */
export function PuddleMascot({
  mood,
  size = 96,
  bob: isBobbing = true,
  pop: popsIn = false,
  className,
}: PuddleMascotProps) {
  const [isMissing, setIsMissing] = useState(false);
  if (isMissing) return null;
  return (
    <span aria-hidden className={classes('inline-block shrink-0', popsIn && 'animate-puddle-pop', className)}>
      <img
        src={`puddle/puddle-${mood}.webp`}
        alt=""
        width={size}
        height={size}
        draggable={false}
        onError={() => setIsMissing(true)}
        className={classes('block max-w-none', isBobbing && 'animate-puddle-bob')}
        style={{ width: size, height: size }}
      />
    </span>
  );
}

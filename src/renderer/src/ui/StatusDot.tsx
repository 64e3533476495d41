import { classes } from './classes.ts';

const TONES = { live: 'bg-live', pending: 'bg-pending', error: 'bg-error' };

export type StatusTone = keyof typeof TONES;

/** A colored dot that shows a state. Without a tone, it is gray. With `pulse`, a ring around it pulses. */
export function StatusDot({
  tone,
  pulse = false,
  className,
}: {
  tone?: StatusTone | (string & {});
  pulse?: boolean;
  className?: string;
}) {
  const colorClass =
    tone !== undefined && Object.hasOwn(TONES, tone) ? TONES[tone as StatusTone] : 'bg-gray-600';
  return (
    <span className={classes('relative inline-flex size-2 shrink-0', className)}>
      {pulse && (
        <span
          aria-hidden
          className={classes('absolute inset-0 animate-pulse-ring rounded-full', colorClass)}
        />
      )}
      <span className={classes('relative size-2 rounded-full', colorClass)} />
    </span>
  );
}

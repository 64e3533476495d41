import { Icon } from '../../icons/Icon.tsx';
import { classes } from '../../ui/classes.ts';

/** The text of a step for new streamers, with a check mark if the step is done. */
export const ChecklistStepLabel = ({ isDone, children }: { isDone: boolean; children: string }) => (
  <>
    {isDone ? (
      <span className="flex size-4.5 shrink-0 items-center justify-center rounded-full bg-live text-black">
        <Icon name="check" strokeWidth={3} className="size-3" />
      </span>
    ) : (
      <span className="size-4.5 shrink-0 rounded-full border-2 border-white/25" />
    )}
    <span
      className={classes(
        'min-w-0 flex-1 text-xs leading-snug font-medium',
        isDone ? 'text-gray-400 line-through' : 'text-gray-100',
      )}
    >
      {children}
    </span>
  </>
);

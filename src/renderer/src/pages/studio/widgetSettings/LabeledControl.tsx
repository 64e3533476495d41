import type { ReactNode } from 'react';
import { classes } from '../../../ui/classes.ts';
import { markEnglishNames } from '../../../ui/markEnglishNames.tsx';
import { SectionLabel } from '../../../ui/SectionLabel.tsx';

interface LabeledControlProps {
  label: string;
  /** Additional text after the label. */
  note?: string;
  /** An explanation below the control. */
  hint?: string;
  className?: string;
  children: ReactNode;
}

/** Shows a label above a control. */
export const LabeledControl = ({ label, note, hint, className, children }: LabeledControlProps) => (
  <div className={classes('flex min-w-0 flex-col gap-1.5', className)}>
    <SectionLabel className="wrap-anywhere text-gray-400!">
      {markEnglishNames(label)}
      {note && (
        <span className="font-sans font-normal tracking-normal text-gray-400 normal-case"> · {note}</span>
      )}
    </SectionLabel>
    {children}
    {hint && <p className="text-[11px] leading-relaxed wrap-anywhere text-gray-400">{hint}</p>}
  </div>
);

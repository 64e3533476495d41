import type { ReactNode } from 'react';

interface FieldLabelProps {
  label: string;
  hint?: ReactNode;
  /** The id of the input field. Leave it out for controls that have an accessible name of their own. */
  htmlFor?: string;
  children: ReactNode;
}

/** A label above a field. */
export function FieldLabel({ label, hint, htmlFor, children }: FieldLabelProps) {
  const Label = htmlFor ? 'label' : 'span';
  return (
    <div className="flex min-w-0 flex-col gap-2">
      <span className="flex items-baseline justify-between gap-3">
        <Label htmlFor={htmlFor} className="text-xs font-semibold text-gray-200">
          {label}
        </Label>
        {hint && <span className="text-[11px] text-gray-400 tabular-nums">{hint}</span>}
      </span>
      {children}
    </div>
  );
}

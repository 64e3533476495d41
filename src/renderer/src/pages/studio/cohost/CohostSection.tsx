import { type ReactNode, useId } from 'react';
import type { IconName } from '../../../icons/Icon.tsx';
import { Card } from '../../../ui/Card.tsx';
import { IconTile } from '../../../ui/IconTile.tsx';
import { Toggle } from '../../../ui/Toggle.tsx';
import { COHOST_ACCENT } from './cohostTexts.ts';

interface CohostSectionProps {
  icon: IconName;
  title: string;
  text?: string;
  /** A control at the right end of the header. */
  headerControl?: ReactNode;
  children?: ReactNode;
}

export const CohostSection = ({ icon, title, text, headerControl, children }: CohostSectionProps) => (
  <Card className="flex flex-col gap-4 p-5">
    <header className="flex items-start gap-3">
      <IconTile icon={icon} accent={COHOST_ACCENT} />
      <div className="min-w-0 flex-1 self-center">
        <h3 className="font-display text-base leading-tight font-bold wrap-anywhere text-white">{title}</h3>
        {text && <p className="mt-1 text-xs leading-relaxed text-pretty text-gray-400">{text}</p>}
      </div>
      {headerControl}
    </header>
    {children}
  </Card>
);

interface LabeledToggleProps {
  label: string;
  isOn: boolean;
  onChange: (isOn: boolean) => void;
  disabled?: boolean;
}

export const LabeledToggle = ({ label, isOn, onChange, disabled = false }: LabeledToggleProps) => (
  <div className="flex items-center justify-between gap-3 text-xs text-gray-200">
    <span className={disabled ? 'text-gray-500' : undefined}>{label}</span>
    <Toggle size="sm" label={label} checked={isOn} onChange={onChange} disabled={disabled} />
  </div>
);

interface LabeledGroupProps {
  label: string;
  children: ReactNode;
}

/** A control with its label above. */
export function LabeledGroup({ label, children }: LabeledGroupProps) {
  const id = useId();
  return (
    <div role="group" aria-labelledby={id} className="flex flex-col items-start gap-2">
      <span id={id} className="text-[11px] font-semibold text-gray-300">
        {label}
      </span>
      {children}
    </div>
  );
}

export const Note = ({ children }: { children: ReactNode }) => (
  <p className="text-[11px] leading-relaxed text-pretty text-gray-400">{children}</p>
);

import type { HTMLAttributes, ReactNode } from 'react';
import { classes } from '../../ui/classes.ts';

/** The background of a section with numbers or a chart. */
export const AnalyticsPanel = ({ className, ...props }: HTMLAttributes<HTMLElement>) => (
  <section
    className={classes('min-w-0 rounded-2xl border border-white/8 bg-zl-panel', className)}
    {...props}
  />
);

interface SectionCardProps {
  title: string;
  subtitle?: string;
  /** Shown to the right of the title. */
  action?: ReactNode;
  children: ReactNode;
}

export const SectionCard = ({ title, subtitle, action, children }: SectionCardProps) => (
  <AnalyticsPanel aria-label={title} className="p-5">
    <header className="mb-4 flex flex-wrap items-start justify-between gap-x-4 gap-y-2">
      <div className="min-w-0">
        <h2 className="font-display text-[15px] leading-tight font-bold text-white">{title}</h2>
        {subtitle && <p className="mt-0.5 text-[11px] text-gray-400">{subtitle}</p>}
      </div>
      {action}
    </header>
    {children}
  </AnalyticsPanel>
);

/** Shown in a section that has nothing to list. */
export const SectionNote = ({ children }: { children: ReactNode }) => (
  <p className="py-6 text-center text-xs text-gray-400">{children}</p>
);

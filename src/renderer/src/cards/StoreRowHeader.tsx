import type { ReactNode } from 'react';

/** The title of a row of cards, with buttons at the right. */
export const StoreRowHeader = ({
  title,
  subtitle,
  right: buttons,
}: {
  title: string;
  subtitle?: string;
  right?: ReactNode;
}) => (
  <header className="mb-3 flex min-h-9 flex-wrap items-center justify-between gap-x-4 gap-y-1">
    <div className="flex min-w-0 flex-1 flex-wrap items-baseline gap-x-3">
      <h2 className="font-display text-lg leading-tight font-bold text-white">{title}</h2>
      {subtitle && <p className="text-xs text-gray-400">{subtitle}</p>}
    </div>
    {buttons && <div className="flex flex-wrap items-center gap-1">{buttons}</div>}
  </header>
);

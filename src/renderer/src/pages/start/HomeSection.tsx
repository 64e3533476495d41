import type { ReactNode } from 'react';
import { StoreRowHeader } from '../../cards/StoreRowHeader.tsx';
import { Icon, type IconName } from '../../icons/Icon.tsx';
import { Button } from '../../ui/Button.tsx';
import { IconTile } from '../../ui/IconTile.tsx';

interface SectionProps {
  title: string;
  note?: string | undefined;
  /** The words of the button that calls `onOpen`. */
  cta?: string;
  onOpen?: () => void;
  isBusy?: boolean;
  children: ReactNode;
}

const Cta = ({ cta, title, onOpen }: Pick<SectionProps, 'cta' | 'title' | 'onOpen'>) =>
  cta &&
  onOpen && (
    <Button size="sm" variant="ghost" onClick={onOpen} aria-label={`${cta} — ${title}`}>
      {cta}
      <Icon name="chevronRight" strokeWidth={2} className="size-3.5 shrink-0" />
    </Button>
  );

export const HomeSection = ({ title, note, isBusy = false, children, ...open }: SectionProps) => (
  <section aria-label={title} aria-busy={isBusy}>
    <StoreRowHeader title={title} subtitle={note} right={<Cta title={title} {...open} />} />
    {children}
  </section>
);

export const HomeCard = ({
  icon,
  title,
  note,
  children,
  ...open
}: Omit<SectionProps, 'isBusy'> & { icon: IconName }) => (
  <section
    aria-label={title}
    className="flex animate-fade-in flex-col gap-4 rounded-2xl border border-white/8 bg-zl-panel p-5"
  >
    <header className="flex flex-wrap items-center gap-x-3 gap-y-1">
      <IconTile icon={icon} size="sm" />
      <div className="min-w-0 flex-1">
        <h2 className="font-display text-[15px] leading-tight font-bold text-white">{title}</h2>
        {note && <p className="text-[11px] text-gray-400">{note}</p>}
      </div>
      <Cta title={title} {...open} />
    </header>
    {children}
  </section>
);

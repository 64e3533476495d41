import type { ReactNode } from 'react';
import { StoreRowHeader } from '../../cards/StoreRowHeader.tsx';
import { Icon } from '../../icons/Icon.tsx';
import { Button } from '../../ui/Button.tsx';

export interface SectionProps {
  title: string;
  note?: string | undefined;
  /** The words of the button that calls `onOpen`. */
  cta?: string;
  onOpen?: () => void;
  isBusy?: boolean;
  children: ReactNode;
}

/** Leads on from a section's or a card's header. */
export const OpenButton = ({ cta, title, onOpen }: Pick<SectionProps, 'cta' | 'title' | 'onOpen'>) =>
  cta &&
  onOpen && (
    <Button size="sm" variant="ghost" onClick={onOpen} aria-label={`${cta} — ${title}`}>
      {cta}
      <Icon name="chevronRight" strokeWidth={2} className="size-3.5 shrink-0" />
    </Button>
  );

export const HomeSection = ({ title, note, isBusy = false, children, ...open }: SectionProps) => (
  <section aria-label={title} aria-busy={isBusy}>
    <StoreRowHeader title={title} subtitle={note} right={<OpenButton title={title} {...open} />} />
    {children}
  </section>
);

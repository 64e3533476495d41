import type { ReactNode } from 'react';
import { StoreRowHeader } from '../../cards/StoreRowHeader.tsx';
import { Icon } from '../../icons/Icon.tsx';
import { Button } from '../../ui/Button.tsx';

export interface HomeSectionProps {
  title: string;
  note?: string | undefined;
  /** The text of the button that calls `onOpen`. */
  openButtonText?: string;
  onOpen?: () => void;
  isLoading?: boolean;
  children: ReactNode;
}

/** The button in the header of a section or card. It opens the page with more about it. */
export const HomeSectionOpenButton = ({
  openButtonText,
  title,
  onOpen,
}: Pick<HomeSectionProps, 'openButtonText' | 'title' | 'onOpen'>) =>
  openButtonText &&
  onOpen && (
    <Button size="sm" variant="ghost" onClick={onOpen} aria-label={`${openButtonText} — ${title}`}>
      {openButtonText}
      <Icon name="chevronRight" strokeWidth={2} className="size-3.5 shrink-0" />
    </Button>
  );

export const HomeSection = ({
  title,
  note,
  isLoading = false,
  children,
  ...buttonProps
}: HomeSectionProps) => (
  <section aria-label={title} aria-busy={isLoading}>
    <StoreRowHeader
      title={title}
      subtitle={note}
      right={<HomeSectionOpenButton title={title} {...buttonProps} />}
    />
    {children}
  </section>
);

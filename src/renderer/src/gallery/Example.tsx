import type { ReactNode } from 'react';
import { Card } from '../ui/Card.tsx';
import { SectionLabel } from '../ui/SectionLabel.tsx';

/** A group of related controls. Its link in the sidebar scrolls to this `id`. */
export const GallerySection = ({
  id,
  title,
  children,
}: {
  id: string;
  title: string;
  children: ReactNode;
}) => (
  <section id={id} aria-label={title} className="scroll-mt-6">
    <h3 className="mb-3 font-display text-base font-semibold text-white">{title}</h3>
    <div className="grid grid-cols-1 gap-4 xl:grid-cols-2">{children}</div>
  </section>
);

export const Example = ({
  label,
  wide = false,
  children,
}: {
  label: string;
  wide?: boolean;
  children: ReactNode;
}) => (
  <Card className={wide ? 'min-w-0 p-5 xl:col-span-2' : 'min-w-0 p-5'}>
    <SectionLabel className="mb-4">{label}</SectionLabel>
    <div className="flex flex-wrap items-center gap-3">{children}</div>
  </Card>
);

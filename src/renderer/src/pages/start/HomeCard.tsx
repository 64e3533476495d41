import { useState } from 'react';
import type { IconName } from '../../icons/Icon.tsx';
import { classes } from '../../ui/classes.ts';
import { IconTile } from '../../ui/IconTile.tsx';
import { OpenButton, type SectionProps } from './HomeSection.tsx';

let arrived = 0;

interface HomeCardProps extends Omit<SectionProps, 'isBusy'> {
  icon: IconName;
  /** It has a row to itself. */
  isWide?: boolean;
}

/** One of `HOME_CARDS`. */
export function HomeCard({ icon, title, note, isWide = false, children, ...open }: HomeCardProps) {
  // Its answer came later than the others': it moves none of them.
  const [order] = useState(() => (arrived += 1));
  return (
    <section
      aria-label={title}
      style={{ order }}
      className={classes(
        '@container flex min-w-0 animate-fade-in flex-col gap-4 rounded-2xl border border-white/8 bg-zl-panel p-5',
        isWide ? 'basis-full' : 'flex-[1_1_260px]',
      )}
    >
      <header className="flex flex-wrap items-center gap-x-3 gap-y-1">
        <IconTile icon={icon} size="sm" />
        <div className="min-w-0 flex-1">
          <h2 className="font-display text-[15px] leading-tight font-bold text-white">{title}</h2>
          {note && <p className="text-[11px] text-gray-400">{note}</p>}
        </div>
        <OpenButton title={title} {...open} />
      </header>
      {children}
    </section>
  );
}

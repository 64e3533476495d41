import type { CSSProperties } from 'react';
import { THEMES } from '../../../shared/cosmetics.ts';
import { Button } from '../ui/Button.tsx';
import { Card } from '../ui/Card.tsx';
import { NavRailItem } from '../ui/NavRailItem.tsx';
import { RailLabel, RailNav } from '../ui/Rail.tsx';
import { SearchField } from '../ui/SearchField.tsx';
import { SectionLabel } from '../ui/SectionLabel.tsx';
import { StatusDot } from '../ui/StatusDot.tsx';
import { TextInput } from '../ui/TextInput.tsx';
import { Toggle } from '../ui/Toggle.tsx';

const DEFAULTS = { stage: '12 12 16', rail: '19 19 24', panel: '23 23 28', inset: '14 14 18' };

const SAMPLE_THEMES = [
  { name: 'no theme', ...DEFAULTS },
  ...[...THEMES].map(([name, theme]) => ({ name, ...theme })),
];

/** The same small page in each theme. */
export const ThemeExamples = () => (
  <section id="themes" aria-label="Launcher themes" className="scroll-mt-6">
    <h3 className="mb-3 font-display text-base font-semibold text-white">Launcher themes</h3>
    <div className="grid grid-cols-2 gap-4 xl:grid-cols-5">
      {SAMPLE_THEMES.map((theme) => (
        <ThemeSample key={theme.name} {...theme} />
      ))}
    </div>
  </section>
);

function ThemeSample({ name, stage, rail, panel, inset }: (typeof SAMPLE_THEMES)[number]) {
  const cssVariables = { '--zl-stage': stage, '--zl-rail': rail, '--zl-panel': panel, '--zl-inset': inset };
  return (
    <div
      data-theme={name}
      style={cssVariables as CSSProperties}
      className="flex flex-col gap-3 rounded-2xl border border-white/10 bg-zl-stage p-3"
    >
      <div className="rounded-xl bg-zl-rail p-2">
        <RailLabel>{name}</RailLabel>
        <RailNav>
          <NavRailItem icon="bolt" accent="#ffc45e" isActive description="What viewers set off">
            Actions
          </NavRailItem>
          <NavRailItem icon="speaker" accent="#b18bff" description="Alerts and cues">
            Sounds
          </NavRailItem>
        </RailNav>
      </div>
      <div className="rounded-lg border border-white/5 bg-zl-inset px-3 py-2 text-xs text-gray-500">
        Sunk field
      </div>
      <Card className="flex flex-col gap-3 p-4">
        <SectionLabel>Caption</SectionLabel>
        <p className="text-xs leading-relaxed text-gray-400">
          Secondary text on a panel, in two lines or more.
        </p>
        <TextInput aria-label={`Field, ${name}`} placeholder="Placeholder" />
        <SearchField aria-label={`Search, ${name}`} placeholder="Search" />
        <div className="flex items-center gap-3">
          <Button variant="primary" size="sm">
            Save
          </Button>
          <Toggle label={`Switch, ${name}`} checked onChange={() => undefined} />
          <StatusDot tone="live" pulse />
        </div>
      </Card>
    </div>
  );
}

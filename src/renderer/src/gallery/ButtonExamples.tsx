import { useState } from 'react';
import { Button } from '../ui/Button.tsx';
import { IconButton } from '../ui/IconButton.tsx';
import { IconTile } from '../ui/IconTile.tsx';
import { StatusDot } from '../ui/StatusDot.tsx';
import { GallerySection, Example } from './Example.tsx';

const VARIANTS = ['primary', 'secondary', 'danger', 'ghost', 'accent'] as const;
const TONES = ['live', 'pending', 'error', 'idle'] as const;
const ACCENTS = ['#7abbff', '#ffc45e', '#b18bff', '#ff5a8a', '#2ee6d6'];

export function ButtonExamples() {
  const [clickCount, setClickCount] = useState(0);
  const countClick = () => setClickCount((count) => count + 1);
  return (
    <GallerySection id="buttons" title="Buttons and marks">
      {(['md', 'sm'] as const).map((size) => (
        <Example key={size} label={`Button, ${size}`}>
          {VARIANTS.map((variant) => (
            <Button key={variant} variant={variant} size={size} accent="#c4f13a" onClick={countClick}>
              {variant}
            </Button>
          ))}
          {VARIANTS.map((variant) => (
            <Button key={variant} variant={variant} size={size} accent="#c4f13a" icon="play" disabled>
              {variant}
            </Button>
          ))}
        </Example>
      ))}
      <Example label="Button with an icon">
        <Button variant="primary" icon="download" onClick={countClick}>
          Get game
        </Button>
        <Button icon="refresh">Check for updates</Button>
        <Button variant="danger" icon="trash" size="sm">
          Uninstall
        </Button>
        <Button variant="accent" accent="#c4f13a" style={{ background: '#ffd166' }}>
          Own face
        </Button>
        <output aria-label="Presses" className="text-xs text-gray-400 tabular-nums">
          {clickCount} presses
        </output>
      </Example>
      <Example label="Icon button">
        <IconButton icon="pencil" label="Edit" />
        <IconButton icon="trash" label="Delete" danger />
        <IconButton icon="eye" label="Shown" active />
        <IconButton icon="copy" label="Copy (unavailable)" disabled />
      </Example>
      <Example label="Status dot">
        {TONES.map((tone) => (
          <span key={tone} className="flex items-center gap-2 pr-3 text-xs text-gray-300">
            <StatusDot tone={tone} />
            <StatusDot tone={tone} pulse />
            {tone}
          </span>
        ))}
      </Example>
      <Example label="Icon tile">
        <IconTile icon="gift" />
        <IconTile icon="gift" size="sm" />
        {ACCENTS.map((accent) => (
          <IconTile key={accent} icon="bolt" accent={accent} />
        ))}
        <IconTile size="sm" icon="bolt" accent="#ff8a3d" />
        <IconTile>
          <span className="text-xs font-bold">7</span>
        </IconTile>
      </Example>
    </GallerySection>
  );
}

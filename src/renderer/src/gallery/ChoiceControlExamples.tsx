import { useState } from 'react';
import { LANGUAGES, LANGUAGE_CODES, type LanguageCode } from '../../../shared/languages.ts';
import { Flag } from '../icons/Flag.tsx';
import { NumberStepper } from '../ui/NumberStepper.tsx';
import { RangeSlider } from '../ui/RangeSlider.tsx';
import { SegmentedControl } from '../ui/SegmentedControl.tsx';
import { Select } from '../ui/Select.tsx';
import { Toggle } from '../ui/Toggle.tsx';
import { GallerySection, Example } from './Example.tsx';

const TABS = [
  { value: 'discover', label: 'Discover' },
  { value: 'browse', label: 'Browse all games' },
  { value: 'community', label: 'Community' },
];

const LANGUAGE_OPTIONS = LANGUAGE_CODES.map((code) => ({
  value: code,
  label: LANGUAGES[code].label,
  hint: LANGUAGES[code].english,
  icon: <Flag code={LANGUAGES[code].flag} />,
}));

const SIZES = ['md', 'sm'] as const;

export function ChoiceControlExamples() {
  const [isOn, setIsOn] = useState(true);
  const [tab, setTab] = useState('discover');
  const [volume, setVolume] = useState(65);
  const [coins, setCoins] = useState(100);
  const [offset, setOffset] = useState(0);
  const [chosenValues, setChosenValues] = useState<number[]>([]);
  const [language, setLanguage] = useState<LanguageCode>('en');
  const chooseCoins = (value: number) => {
    setCoins(value);
    setChosenValues((previous) => [...previous, value]);
  };
  return (
    <GallerySection id="choices" title="Choices and numbers">
      <Example label="Toggle">
        {SIZES.map((size) => (
          <Toggle key={size} size={size} label={`Gift alerts, ${size}`} checked={isOn} onChange={setIsOn} />
        ))}
        <Toggle label="Off" checked={!isOn} onChange={(checked) => setIsOn(!checked)} />
        <Toggle label="On, unavailable" checked disabled onChange={setIsOn} />
        <Toggle label="Off, unavailable" checked={false} disabled onChange={setIsOn} />
      </Example>
      <Example label="Segmented control">
        <SegmentedControl value={tab} onChange={setTab} options={TABS} title="Store pages" />
        <SegmentedControl value={tab} onChange={setTab} options={TABS} size="sm" />
        <SegmentedControl value={tab} onChange={setTab} options={TABS} disabled />
      </Example>
      <Example label="Range slider">
        <RangeSlider value={volume} onChange={setVolume} label="Volume" className="max-w-64" />
        <output aria-label="Volume in per cent" className="w-10 text-xs text-gray-300 tabular-nums">
          {volume} %
        </output>
        <RangeSlider value={5} min={5} max={5} onChange={setVolume} label="No range" className="max-w-32" />
      </Example>
      <Example label="Number stepper">
        <NumberStepper value={coins} onChange={chooseCoins} />
        <NumberStepper value={offset} onChange={setOffset} min={-10} max={10} />
        <NumberStepper value={1_000_000} onChange={setOffset} />
        <output aria-label="Committed" className="text-xs text-gray-400 tabular-nums">
          {chosenValues.slice(-4).join(' · ')}
        </output>
      </Example>
      {SIZES.map((size) => (
        <Example key={size} label={`Select, ${size}`}>
          <Select
            size={size}
            label={`Language, ${size}`}
            value={language}
            onChange={setLanguage}
            options={LANGUAGE_OPTIONS}
            className="w-56"
          />
          <Select
            size={size}
            label={`Nothing chosen, ${size}`}
            value="none"
            onChange={setTab}
            options={TABS}
            className="w-36"
          />
        </Example>
      ))}
    </GallerySection>
  );
}

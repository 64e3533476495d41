import { useState } from 'react';
import { Icon, type IconName } from '../icons/Icon.tsx';
import { DropDown } from '../ui/DropDown.tsx';
import { PlaygroundNavEntry, type PlaygroundButtonState } from '../ui/PlaygroundNavEntry.tsx';
import { SidebarNavItem } from '../ui/SidebarNavItem.tsx';
import { TitleBar } from '../ui/TitleBar.tsx';
import { TopBarIconButton } from '../ui/TopBarIconButton.tsx';
import { GallerySection, Example } from './Example.tsx';

const ENTRIES: { icon: IconName; label: string }[] = [
  { icon: 'navHomeMask', label: 'Home' },
  { icon: 'navGames', label: 'Games' },
  { icon: 'navLibrary', label: 'My games' },
  { icon: 'shop', label: 'Shop' },
  { icon: 'community', label: 'Community' },
  { icon: 'navAnalytics', label: 'Analytics of all your streams since you began' },
];

const STATES: PlaygroundButtonState[] = ['open', 'get', 'update', 'opening', 'running', 'down'];

export function NavigationExamples() {
  const [page, setPage] = useState('Home');
  const [launchCount, setLaunchCount] = useState(0);
  return (
    <GallerySection id="navigation" title="Title bar and navigation">
      <Example label="Title bar" wide>
        <div className="w-full overflow-hidden rounded-lg border border-white/10">
          <TitleBar />
        </div>
      </Example>
      <Example label="Sidebar entries">
        <nav className="w-60">
          {ENTRIES.map(({ icon, label }) => (
            <SidebarNavItem
              key={label}
              label={label}
              icon={<Icon name={icon} className="size-[18px]" />}
              badge={
                icon === 'community' && (
                  <span className="rounded-full bg-danger px-1.5 text-[10px] leading-4 font-bold text-white">
                    4
                  </span>
                )
              }
              active={page === label}
              onClick={() => setPage(label)}
            />
          ))}
        </nav>
      </Example>
      <Example label="Drop-down">
        <DropDown
          label="Account"
          buttonClass="focus-ring rounded-lg bg-white/6 px-3 py-2 text-xs"
          renderButton={(isOpen) => (isOpen ? 'Close' : 'Open')}
          className="w-60 p-1.5"
        >
          <button data-closes className="focus-ring w-full rounded-lg p-2 text-left text-sm hover:bg-white/8">
            View profile
          </button>
        </DropDown>
      </Example>
      <Example label="Playground entry">
        <div className="grid w-full grid-cols-2 gap-3">
          {STATES.map((state) => (
            <PlaygroundNavEntry
              key={state}
              state={state}
              onClick={() => setLaunchCount((count) => count + 1)}
            />
          ))}
        </div>
        <output aria-label="Launches" className="text-xs text-gray-400">
          {launchCount} launches
        </output>
      </Example>
      <Example label="Top bar buttons">
        <TopBarIconButton label="Learn" icon="academic" />
        <TopBarIconButton label="Downloads" icon="navDownloads" dot />
        <TopBarIconButton label="Settings" icon="navSettings" active />
        <TopBarIconButton label="Search" icon="search" />
      </Example>
    </GallerySection>
  );
}

import { Icon } from '../icons/Icon.tsx';
import { Button } from '../ui/Button.tsx';
import { EmptyState } from '../ui/EmptyState.tsx';
import { NavRailItem } from '../ui/NavRailItem.tsx';
import { PageHeader } from '../ui/PageHeader.tsx';
import { Rail, RailBody, RailFooter, RailHeader, RailLabel, RailNav, RailSection } from '../ui/Rail.tsx';
import { MainPane } from '../ui/MainPane.tsx';
import { PlaygroundNavEntry } from '../ui/PlaygroundNavEntry.tsx';
import { SegmentedControl } from '../ui/SegmentedControl.tsx';
import { Select } from '../ui/Select.tsx';
import { SidebarNavItem } from '../ui/SidebarNavItem.tsx';
import { GallerySection, Example } from './Example.tsx';

const TEXTS = [
  {
    language: 'en',
    title: 'Everything that your viewers can set off while you are playing',
    subtitle:
      'One long line that no window is wide enough for, so that it ends in an ellipsis somewhere here',
    entry: 'Overlays and widgets for every occasion',
    description: 'Goals, alerts, wheels and leaderboards',
    action: 'Add another one',
  },
  {
    language: 'ru',
    title: 'Панель TikTok LIVE: действия зрителей',
    subtitle: 'Подарки, лайки и подписки управляют игрой в прямом эфире',
    entry: 'Звуковые уведомления',
    description: 'Подарки, подписчики и рейды',
    action: 'Добавить действие',
  },
  {
    language: 'ja',
    title: 'TikTok LIVE 視聴者のアクション',
    subtitle: 'ギフト・いいね・フォローでゲームが動きます',
    entry: 'サウンドアラート',
    description: 'ギフトとフォロワーのお知らせ',
    action: 'アクションを追加',
  },
];

const OPTIONS = [
  { value: 'discover', label: 'Discover' },
  { value: 'notifications', label: 'Counterrevolutionaries' },
];

/**
 * Shows that controls still work in a column that is too narrow for them, with a word that is longer than a
 * line.
 */
const NarrowColumn = () => (
  <Example label="In a narrow column">
    {OPTIONS.map(({ value, label }) => (
      <div key={value} className="flex w-40 flex-col items-start gap-3 self-start">
        <Button variant="primary" icon="download">
          {label} again
        </Button>
        <Button size="sm">{label}</Button>
        <SegmentedControl value={value} onChange={() => undefined} options={OPTIONS} />
        <Select value={value} onChange={() => undefined} options={OPTIONS} className="w-full" />
        <SidebarNavItem label={label} icon={<Icon name="shop" className="size-4" />} badge="4" />
        <PlaygroundNavEntry state="update" />
      </div>
    ))}
  </Example>
);

/** Layout components with very long texts, and in scripts for which the display font has no letters. */
export const TextExamples = () => (
  <GallerySection id="layout" title="Layout and long texts">
    {TEXTS.map(({ language, title, subtitle, entry, description, action }, index) => (
      <div
        key={language}
        lang={language}
        className="flex min-h-80 min-w-0 overflow-hidden rounded-2xl border border-white/10 bg-zl-stage"
      >
        <Rail width={index === 0 ? 'md' : 'sm'}>
          <RailHeader translate="no" className="font-display font-semibold">
            Zanderloop
          </RailHeader>
          <RailBody>
            <RailSection>
              <RailLabel>{description}</RailLabel>
              <RailNav>
                <NavRailItem icon="layers" accent="#7abbff" isActive description={description} badge={0}>
                  {entry}
                </NavRailItem>
                <NavRailItem icon="speaker" accent="#b18bff" description={description}>
                  {entry}
                </NavRailItem>
                <NavRailItem icon="settings">{entry}</NavRailItem>
              </RailNav>
            </RailSection>
          </RailBody>
          <RailFooter className="text-[11px] text-gray-500">1.4.0</RailFooter>
        </Rail>
        <MainPane>
          <PageHeader
            title={title}
            subtitle={subtitle}
            icon="bolt"
            accent="#ffc45e"
            actions={
              <Button size="sm" icon="plus">
                {action}
              </Button>
            }
          />
          <EmptyState title={title} subtitle={subtitle} className="flex-1" />
        </MainPane>
      </div>
    ))}
    <NarrowColumn />
  </GallerySection>
);

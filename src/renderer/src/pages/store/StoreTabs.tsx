import { scrollToTop, selectStoreTab, usePlace, type StoreTab } from '../../app/navigation.ts';
import { usePlaygroundState } from '../../app/gameActions.ts';
import { useTranslator } from '../../i18n/index.ts';
import { SegmentedControl } from '../../ui/SegmentedControl.tsx';

/** The tab that is shown: without the Playground there are no community games. */
export function useStoreTab(): StoreTab {
  const { storeTab } = usePlace();
  const hasCommunity = usePlaygroundState() !== null;
  return storeTab === 'community' && !hasCommunity ? 'discover' : storeTab;
}

export function StoreTabs() {
  const t = useTranslator();
  const tab = useStoreTab();
  const hasCommunity = usePlaygroundState() !== null;
  return (
    <SegmentedControl
      value={tab}
      onChange={(chosen) => {
        selectStoreTab(chosen);
        scrollToTop();
      }}
      options={[
        { value: 'discover', label: t('store.tabs.discover') },
        { value: 'browse', label: t('store.tabs.browse') },
        ...(hasCommunity ? [{ value: 'community' as const, label: t('store.tabs.community') }] : []),
      ]}
    />
  );
}

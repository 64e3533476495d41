import { Activity, useEffect } from 'react';
import { BannerArea } from '../../app/BannerArea.tsx';
import { FloatingCards } from '../../app/FloatingCards.tsx';
import { ComponentList } from '../../app/ComponentList.tsx';
import { useAvailableMenuEntries } from '../../app/useAvailableMenuEntries.ts';
import { loadWallet } from '../../data/account/wallet.ts';
import { keepGiftCatalogUpdated } from '../../data/gifts/giftCatalog.ts';
import { useTranslator } from '../../i18n/index.ts';
import { classes } from '../../ui/classes.ts';
import { MainPane } from '../../ui/MainPane.tsx';
import { PageHeader } from '../../ui/PageHeader.tsx';
import { PageErrorBoundary } from '../../app/PageErrorBoundary.tsx';
import { STUDIO_PAGES, getStudioPageArt } from './studioPages.ts';
import {
  STUDIO_CORNER_CARDS,
  STUDIO_DIALOGS,
  STUDIO_BANNERS,
  STUDIO_TIPS,
} from './studioLayoutComponents.ts';
import { useStudioNavigation, useWaitingChanges } from './studioNavigation.ts';
import { StudioRail } from './StudioRail.tsx';
import { useSceneOutputState } from './sceneOutput.ts';

/**
 * The content of the Studio window. Here the streamer arranges widgets in a scene, and shows the scene on the
 * stream.
 */
export function StudioWindow() {
  const t = useTranslator();
  const pageId = useStudioNavigation(({ page }) => page);
  const isLoaded = useSceneOutputState(({ isLoaded }) => isLoaded);
  // Load the gift catalogue right away, because test gifts and new action boards need its pictures.
  useEffect(keepGiftCatalogUpdated, []);
  // Load the wallet right away, because it contains the streamer's skins. If it loaded later, the skin picker
  // would appear in an open settings dialog and move the fields below.
  useEffect(() => void loadWallet(), []);
  useWaitingChanges();
  const pages = useAvailableMenuEntries(STUDIO_PAGES);
  const currentPage = pages.find(({ id }) => id === pageId) ?? pages[0];
  if (!currentPage) return null;
  const { id, Subtitle, HeaderControls } = currentPage;
  return (
    // Hide Studio until the state of the capture modes has loaded. Until then, all of them look stopped, and
    // a click on "Start" would restart a running one.
    <div className={classes('relative flex min-h-0 flex-1 flex-col', !isLoaded && 'invisible')}>
      <BannerArea banners={STUDIO_BANNERS} />
      <div className="flex min-h-0 flex-1">
        <StudioRail currentPageId={id} />
        <MainPane role="main" tabIndex={-1} className="outline-hidden">
          <PageHeader
            art={getStudioPageArt(id)}
            title={t(`studio.pages.${id}.label`)}
            subtitle={<Subtitle />}
            actions={HeaderControls && <HeaderControls />}
          />
          <div className="relative flex min-h-0 flex-1 flex-col">
            {pages.map((page) => (
              // Hidden pages keep their state, such as typed texts and the scroll position.
              <Activity key={page.id} mode={page === currentPage ? 'visible' : 'hidden'}>
                {/* A click moves the focus here, so that PageDown and End scroll the page. */}
                <div tabIndex={-1} className="min-h-0 flex-1 overflow-y-auto outline-hidden">
                  <PageErrorBoundary>
                    <page.Page />
                  </PageErrorBoundary>
                </div>
              </Activity>
            ))}
            <FloatingCards topCards={STUDIO_TIPS} bottomCards={STUDIO_CORNER_CARDS} />
          </div>
        </MainPane>
      </div>
      <ComponentList components={STUDIO_DIALOGS} />
    </div>
  );
}

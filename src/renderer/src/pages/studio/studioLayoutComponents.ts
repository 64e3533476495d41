import type { ComponentType } from 'react';
import { StudioCoachCue } from '../../app/CoachCueToast.tsx';
import { GameFailureBanners } from '../../app/GameFailureBanners.tsx';
import { UnsavedSettingsBanner } from '../../app/UnsavedSettingsBanner.tsx';
import { FireNotice } from './FireNotice.tsx';
import { GiftLayoutPicker } from './actionBoardPresets/GiftLayoutPicker.tsx';
import { WidgetSettingsModal } from './widgetSettings/WidgetSettingsModal.tsx';

/*
 * The components that can appear around and above Studio's pages. Each one renders nothing until there is
 * something to show. If two Git branches add lines to this file, Git keeps both (see `.gitattributes`).
 */

type Components = Readonly<Record<string, ComponentType>>;

/** Dialogs that cover the whole Studio window. */
export const STUDIO_DIALOGS: Components = {
  WidgetSettingsModal,
  GiftLayoutPicker,
};

/** Tips in the top right corner of the page. Each one is a `CornerCard`. */
export const STUDIO_TIPS: Components = {
  StudioCoachCue,
};

/** Cards and toasts in the bottom right corner of the page. Each one is a `CornerCard`. */
export const STUDIO_CORNER_CARDS: Components = {
  FireNotice,
};

/** Messages below the title bar. Each component renders a `Banner`. */
export const STUDIO_BANNERS: Components = {
  UnsavedSettingsBanner,
  GameFailureBanners,
};

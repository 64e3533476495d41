import type { ComponentType } from 'react';
import { GiftLayoutPicker } from './giftLayouts/GiftLayoutPicker.tsx';
import { WidgetSettingsModal } from './widgetSettings/WidgetSettingsModal.tsx';

/**
 * Dialogs over the whole of Studio: each draws nothing until its store says so. Git keeps the lines that two branches
 * add.
 */
export const STUDIO_DIALOGS: Readonly<Record<string, ComponentType>> = {
  WidgetSettingsModal,
  GiftLayoutPicker,
};
